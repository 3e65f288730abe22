import { useState } from "react";
import type { LayoutChangeEvent } from "react-native";

/** A browser doesn't tell a text's lines, but a cut text is higher than what is shown of it. */
export function useTextCut(_text: string, _lines: number) {
  const [isCut, setIsCut] = useState(false);

  function onLayout(event: LayoutChangeEvent) {
    const { target } = event.nativeEvent as unknown as { target: HTMLElement };
    const { scrollHeight, clientHeight } = target;
    setIsCut(scrollHeight > clientHeight + 1);
  }
  return { isCut, measure: { onLayout } };
}
