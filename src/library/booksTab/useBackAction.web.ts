/*
 * Calls `onBack` on Escape while `isActive` is true, and listens on the document only for that
 * time. The effect event reaches the newest `onBack` without attaching the listener again.
 */
import { useEffect, useEffectEvent } from "react";

export function useBackAction(isActive: boolean, onBack: () => void): void {
  const handleBack = useEffectEvent(onBack);

  useEffect(() => {
    if (!isActive) return;
    function handleKey(event: KeyboardEvent) {
      // An open dialog takes the key for itself.
      if (event.key !== "Escape" || document.querySelector("dialog[open]")) return;
      handleBack();
    }
    document.addEventListener("keydown", handleKey);
    return () => document.removeEventListener("keydown", handleKey);
  }, [isActive]);
}
