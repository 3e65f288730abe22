import { nameOrUsername } from "@/account/person";
import i18n from "@/backend/i18n";

import type { Conversation } from "./conversations";

/** The other person's photo, or the club's. */
export function chatPhoto(
  { kind, other }: Pick<Conversation, "kind" | "other">,
  clubPhotoUrl: string | null,
): string | null {
  return kind === "direct" ? (other?.avatarUrl ?? null) : clubPhotoUrl;
}

/** What a chat is called. One of two people carries the other one's name. */
export function chatTitle({
  kind,
  name,
  other,
}: Pick<Conversation, "kind" | "name" | "other">): string {
  if (kind === "direct") {
    return other ? nameOrUsername(other) : i18n.t("chat.conversation.deletedAccount");
  }
  if (name) return name;
  if (kind === "shared_read") return i18n.t("chat.inbox.buddyRead");
  return i18n.t(kind === "club" ? "chat.inbox.clubChat" : "chat.inbox.groupChat");
}
