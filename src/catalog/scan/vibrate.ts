import { NotificationFeedbackType, notificationAsync } from "expo-haptics";

const KINDS = {
  success: NotificationFeedbackType.Success,
  warning: NotificationFeedbackType.Warning,
};

/** Tells the hand how a scan went. A device without a motor stays quiet. */
export function vibrate(kind: keyof typeof KINDS): void {
  notificationAsync(KINDS[kind]).catch(() => undefined);
}
