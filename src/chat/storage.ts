import { deviceStore } from "@/backend/deviceStore";
import { useTranslation } from "@/backend/i18n";
import { formatProgressPercent } from "@/library/progressRules";
import { useFormatLocale } from "@/ui/formatLocale";

/** "full" means that old messages make room for new ones, not that no byte is left. */
export type StorageLevel = "ok" | "nearlyFull" | "full";

const WARNING_PERCENT = 80;
const BYTES_PER_MESSAGE = 400;

/** How much room a chat's messages take, as the backend counts it. */
export interface StorageUse {
  bytes: number;
  limitBytes: number;
  hasRemovedMessages: boolean;
}

export function getStoragePercent({
  bytes,
  limitBytes,
}: Pick<StorageUse, "bytes" | "limitBytes">): number {
  return bytes > 0 && limitBytes > 0 ? Math.min(100, (bytes / limitBytes) * 100) : 0;
}

export function getStorageLevel(use: StorageUse): StorageLevel {
  if (getStoragePercent(use) < WARNING_PERCENT) return "ok";
  return use.hasRemovedMessages ? "full" : "nearlyFull";
}

export function describeStorageSize(bytes: number): { value: number; unit: "kb" | "mb" } {
  const size = Number.isFinite(bytes) ? Math.max(0, bytes) : 0;
  if (size < 1_000_000) {
    return { value: size === 0 ? 0 : Math.max(1, Math.round(size / 1000)), unit: "kb" };
  }
  return { value: Math.round(size / 100_000) / 10, unit: "mb" };
}

/** How many messages of the usual length there is room for. */
export function estimateMessageCount(limitBytes: number): number {
  if (limitBytes <= 0) return 0;
  return Math.max(1000, Math.floor(limitBytes / BYTES_PER_MESSAGE / 1000) * 1000);
}

/** A notice put away comes back once, when the chat is full. */
export function shouldShowStorageNotice(
  level: StorageLevel,
  dismissed: StorageLevel | null,
): boolean {
  if (level === "ok" || dismissed === "full") return false;
  return level === "full" || dismissed !== "nearlyFull";
}

const noticeKey = (userId: string, conversationId: string) =>
  `quillmere.chatStorageNotice.${userId}.${conversationId}`;

export function getDismissedStorageLevel(
  userId: string,
  conversationId: string,
): StorageLevel | null {
  const stored = deviceStore.getItem(noticeKey(userId, conversationId));
  return stored === "nearlyFull" || stored === "full" ? stored : null;
}

export function dismissStorageNotice(
  userId: string,
  conversationId: string,
  level: StorageLevel,
): void {
  deviceStore.setItem(noticeKey(userId, conversationId), level);
}

export function useStorageText() {
  const { t } = useTranslation();
  const locale = useFormatLocale();

  return {
    size(bytes: number): string {
      const { value, unit } = describeStorageSize(bytes);
      const formatted = value.toLocaleString(locale, { maximumFractionDigits: 1 });
      return t(unit === "mb" ? "chat.storage.megabytes" : "chat.storage.kilobytes", {
        value: formatted,
      });
    },
    percent: (use: Pick<StorageUse, "bytes" | "limitBytes">): string =>
      formatProgressPercent(getStoragePercent(use), locale),
    messageCount: (limitBytes: number): string =>
      estimateMessageCount(limitBytes).toLocaleString(locale),
  };
}
