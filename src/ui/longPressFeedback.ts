import { AndroidHaptics, performAndroidHapticsAsync } from "expo-haptics";
import { Platform } from "react-native";

/** The little knock with which Android answers a long press. */
export function longPressFeedback(): void {
  if (Platform.OS !== "android") return;
  // A phone without a motor simply stays quiet.
  performAndroidHapticsAsync(AndroidHaptics.Long_Press).catch(() => undefined);
}
