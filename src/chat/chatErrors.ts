import { getErrorMessage } from "@/backend/errors";
import i18n from "@/backend/i18n";

/** Fragments of refusals, with their texts below "chat.errors". The first one that a message holds counts. */
const KNOWN_REFUSALS = [
  ["sending messages too fast", "tooFast"],
  ["message request is waiting", "requestLimit"],
  ["message_book_unavailable", "bookUnavailable"],
  ["message_reply_unavailable", "replyUnavailable"],
  ["reaction_rate_limited", "reactionsTooFast"],
] as const;

export function chatErrorKey(message: string): (typeof KNOWN_REFUSALS)[number][1] | null {
  const text = message.toLowerCase();
  return KNOWN_REFUSALS.find(([fragment]) => text.includes(fragment))?.[1] ?? null;
}

/** What to tell of a failure in the chat with `name`. */
export function chatErrorText(failure: unknown, name: string): string {
  const key = failure instanceof Error ? chatErrorKey(failure.message) : null;
  return key ? i18n.t(`chat.errors.${key}`, { name }) : getErrorMessage(failure);
}
