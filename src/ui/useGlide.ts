import { useEffect, useRef, useState } from "react";
import { AccessibilityInfo, Animated, Platform } from "react-native";

let prefersStillness = false;
void AccessibilityInfo.isReduceMotionEnabled().then((isOn) => (prefersStillness = isOn));
AccessibilityInfo.addEventListener("reduceMotionChanged", (isOn) => (prefersStillness = isOn));

// A phone then moves it by itself, also while the app's code is busy.
const driver = { useNativeDriver: Platform.OS !== "web" };

/** A value for the style of an `Animated.View`, set without drawing the component again. */
export function useAnimatedNumber(initial: number): Animated.Value {
  const [value] = useState(() => new Animated.Value(initial, driver));
  return value;
}

/** Glides to each new `target`. It is there at once for readers who asked their device for less motion. */
export function useGlide(target: number, duration: number): Animated.Value {
  const value = useAnimatedNumber(target);
  const lastTarget = useRef(target);
  useEffect(() => {
    if (target === lastTarget.current) return;
    lastTarget.current = target;
    if (prefersStillness) value.setValue(target);
    else Animated.timing(value, { toValue: target, duration, ...driver }).start();
  }, [value, target, duration]);
  return value;
}
