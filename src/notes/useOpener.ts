import { useState } from "react";
import type { View } from "react-native";

import { takeFocus } from "@/ui/takeFocus";

/** The ref of a control that takes the focus as it appears. */
export function focusOn(control: View | null): void {
  if (control) takeFocus(control);
}

/**
 * For a control that gives way to the editor it opens: its ref, and what its press runs. Once the editor closes,
 * the keyboard and the screen reader are back where they came from. `isOpen` says that it is open from the start.
 */
export function useOpener(isOpen = false) {
  const [hasOpened, setHasOpened] = useState(isOpen);
  const open = (act: () => void) => {
    setHasOpened(true);
    act();
  };
  return [hasOpened ? focusOn : undefined, open] as const;
}
