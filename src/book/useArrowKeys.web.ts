import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";

/** Turns to the next or previous book with the arrow keys, unless they move within a control. */
export function useArrowKeys(go: ((direction: "next" | "previous") => void) | null): void {
  const isFocused = useIsFocused();
  const isOn = isFocused && go !== null;
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
    const inControl = "input, textarea, dialog, [role=radiogroup], [role=slider], [role=tablist]";
    if (event.target instanceof Element && event.target.closest(inControl)) return;
    if (event.key === "ArrowRight") go?.("next");
    else if (event.key === "ArrowLeft") go?.("previous");
  });

  useEffect(() => {
    if (!isOn) return;
    const onKeyDown = (event: KeyboardEvent) => handleKey(event);
    document.addEventListener("keydown", onKeyDown);
    return () => document.removeEventListener("keydown", onKeyDown);
  }, [isOn]);
}
