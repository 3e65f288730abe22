import i18n from "@/backend/i18n";
import type { SharedReadSummary } from "@/rafts/records";

/** Whose read it is: chats about the same book look alike without it. */
export function sharedReadContext({
  club,
  readerNames,
  memberCount,
}: Pick<SharedReadSummary, "club" | "readerNames" | "memberCount">): string {
  if (club) return club.name;
  const [first, second] = readerNames;
  if (!first) return i18n.t("chat.inbox.raft");
  if (!second) return i18n.t("chat.inbox.raftWith.one", { first });
  // Not everybody who joined need be named, nor everybody who is named have joined.
  const count = Math.max(readerNames.length, memberCount - 1) - 2;
  return count > 0
    ? i18n.t("chat.inbox.raftWith.more", { first, second, count })
    : i18n.t("chat.inbox.raftWith.two", { first, second });
}
