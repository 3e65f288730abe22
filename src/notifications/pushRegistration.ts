import { deviceStore } from "@/backend/deviceStore";

import { registerPushDevice, unregisterPushDevice } from "./notificationService";
import {
  canUseNotifications,
  getNotificationPermission,
  getPushToken,
  type NotificationPermission,
  requestNotificationPermission,
} from "./platform";
import { joinVisit } from "./visit";

const TOKEN_KEY = "quillmere.push-token";
const PROMPT_KEY = "quillmere.notifications-prompt";

const PUSH_TOKEN = /^Expo(nent)?PushToken\[[A-Za-z0-9_-]{1,190}\]$/;

/** The last registration. The backend may have it though its answer never came. */
let lastTry: { token: string; end: Promise<void> } | null = null;

export function isPushToken(value: unknown): value is string {
  return typeof value === "string" && PUSH_TOKEN.test(value);
}

/** Has this phone hear what others tell the signed-in reader, where the phone allows that. */
export async function syncPushRegistration(): Promise<void> {
  const isStillHere = joinVisit();
  if (!canUseNotifications || (await getNotificationPermission()) !== "granted") return;
  const token = await getPushToken();
  if (!isPushToken(token) || !isStillHere()) return;

  lastTry = { token, end: registerPushDevice(token, "android") };
  await lastTry.end;
  if (isStillHere()) deviceStore.setItem(TOKEN_KEY, token);
}

/** Asks the reader; with their leave, this phone is registered too. */
export async function turnOnNotifications(): Promise<NotificationPermission> {
  const permission = await requestNotificationPermission();
  if (permission === "granted") await syncPushRegistration().catch(() => undefined);
  return permission;
}

/** For a reader who leaves: the phone hears nothing of theirs any more. */
export async function unregisterThisPhone(): Promise<void> {
  // One that is still on its way would otherwise arrive last.
  await lastTry?.end.catch(() => undefined);
  const token = lastTry?.token ?? deviceStore.getItem(TOKEN_KEY);
  if (!token) return;
  await unregisterPushDevice(token);
  lastTry = null;
  deviceStore.removeItem(TOKEN_KEY);
}

/** Whether the reader has answered the card that offers notifications. */
export function isNotificationsPromptDismissed(): boolean {
  return deviceStore.getItem(PROMPT_KEY) === "dismissed";
}

export function dismissNotificationsPrompt(): void {
  deviceStore.setItem(PROMPT_KEY, "dismissed");
}
