import type { ChatMessage } from "./messages";

/** No message of the backend's has it. */
const OUTGOING_ID = 0;

/** A message on its way. It stands in the chat at once. */
export interface Outgoing {
  message: ChatMessage;
  /** The newest message when it was sent. */
  afterId: number;
}

type Content = Pick<ChatMessage, "sender" | "body" | "replyTo" | "question" | "positionPercent">;

export function makeOutgoing(content: Content, newest: ChatMessage | undefined): Outgoing {
  const createdAt = new Date().toISOString();
  const fresh = { id: OUTGOING_ID, createdAt, editedAt: null, isDeleted: false, book: null };
  return { message: { ...fresh, ...content, reactions: [] }, afterId: newest?.id ?? 0 };
}

export const isOutgoing = ({ id }: ChatMessage): boolean => id === OUTGOING_ID;

/** The chat with what is on its way, until that comes back from the backend. */
export function addOutgoing(messages: ChatMessage[], outgoing: Outgoing | null): ChatMessage[] {
  if (!outgoing) return messages;
  const { message, afterId } = outgoing;
  const hasArrived = messages.some(
    ({ id, sender, body }) =>
      id > afterId && sender?.id === message.sender?.id && body === message.body,
  );
  return hasArrived ? messages : [message, ...messages];
}
