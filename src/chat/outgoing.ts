import type { ChatMessage } from "./messages";
import type { Unsent } from "./unsent";

type Content = Pick<ChatMessage, "sender" | "body" | "replyTo" | "question" | "positionPercent">;

/** A message as it stands in the chat at once, under an id that none of the backend's has. */
export function makeShown(content: Content): ChatMessage {
  const now = new Date();
  const fresh = { createdAt: now.toISOString(), editedAt: null, isDeleted: false, book: null };
  return { id: -now.getTime(), ...fresh, ...content, reactions: [] };
}

export const isOutgoing = ({ id }: ChatMessage): boolean => id < 0;

/** The chat with what is on its way, until that comes back from the backend. */
export function addOutgoing(
  messages: ChatMessage[],
  { outgoing = [], afterId = 0 }: Unsent,
): ChatMessage[] {
  const hasArrived = (shown: ChatMessage) =>
    messages.some(
      ({ id, sender, body }) =>
        id > afterId && sender?.id === shown.sender?.id && body === shown.body,
    );
  // Only the first has been sent.
  const missing = outgoing.filter(({ shown }, index) => index > 0 || !hasArrived(shown));
  return [...missing.map(({ shown }) => shown).reverse(), ...messages];
}
