import { useIsFocused, useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { useCallback, useEffect, useState } from "react";

import { useBrowserBack } from "@/ui/useBrowserLeave";

import type { ClubRole } from "../clubs";
import { type ClubView, getClubBackStep, START_VIEW } from "../clubView";

/** What is open on a club's page, and the way back through it. */
export function useClubView(role: ClubRole | null) {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const [view, setView] = useState(START_VIEW);
  const [leave, setLeave] = useState<(() => void) | null>(null);

  const show = useCallback((changes: Partial<ClubView>) => {
    setView((last) => ({ ...last, ...changes }));
  }, []);
  const closeAll = (next: () => void) => {
    setView(START_VIEW);
    setLeave(() => next);
  };

  const backStep = getClubBackStep(view, role);
  // Who closes this page from another one doesn't ask for a step back.
  const isGuarded = backStep !== null && isFocused;
  usePreventRemove(isGuarded, ({ data: { action } }) => {
    // As when the reader taps the tab in which they are.
    if (action.type === "POP_TO_TOP") closeAll(() => navigation.dispatch(action));
    else if (backStep) show(backStep);
  });
  useBrowserBack(isGuarded, () => backStep && show(backStep));

  // The page can be left only once the guard is down, which takes a drawing.
  useEffect(() => leave?.(), [leave]);

  return { view, show, closeAll };
}
