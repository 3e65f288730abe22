import { useEffect, useEffectEvent } from "react";
import { BackHandler } from "react-native";

/** Takes over the phone's back action, or Escape, while a page is in a mode that can be left. */
export function useBackAction(isActive: boolean, onBack: () => void): void {
  const handleBack = useEffectEvent(onBack);

  useEffect(() => {
    if (!isActive) return;
    const subscription = BackHandler.addEventListener("hardwareBackPress", () => {
      handleBack();
      return true;
    });
    return () => subscription.remove();
  }, [isActive]);
}
