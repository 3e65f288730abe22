import { type EffectCallback, useEffect } from "react";

// Stands for `expo-router` where a test shows one page without the others: it stays in front.

/** The page gains the focus when it appears. */
export function useFocusEffect(effect: EffectCallback): void {
  useEffect(effect, [effect]);
}
