import { sectionIndexForMessage } from "@/meetings/schedule/places";
import { daysUntil, toIsoDay } from "@/ui/days";

import type { ConversationDetails } from "./conversations";
import { type ChatMessage, REQUEST_MESSAGE_LIMIT } from "./messages";

/** Messages of one person that follow each other this closely stand together. */
export const GROUP_WINDOW_MS = 300_000;

/** How a day is named: by its weekday only while there is no other such day in between. */
export type ChatDay =
  | { kind: "today" | "yesterday" }
  | { kind: "weekday"; date: Date }
  | { kind: "date"; date: Date; isThisYear: boolean };

export type MessageListItem =
  | {
      kind: "message";
      key: string;
      message: ChatMessage;
      isMine: boolean;
      isFirstInGroup: boolean;
      isLastInGroup: boolean;
    }
  | { kind: "section"; key: string; sectionIndex: number }
  | { kind: "day"; key: string; day: ChatDay };

/**
 * The rows of a chat, the newest first, as the inverted list takes them. With the sections of a reading
 * schedule, each in rising order, a row tells where the talk goes on to another section.
 */
export function buildMessageList(
  messages: readonly ChatMessage[],
  myUserId: string | null,
  today: Date,
  sections: readonly { throughPercent: number }[] = [],
): MessageListItem[] {
  const sectionOf = ({ positionPercent }: ChatMessage) =>
    positionPercent === null ? -1 : sectionIndexForMessage(sections, positionPercent);

  return messages.flatMap((message, index) => {
    const newer = messages[index - 1];
    const older = messages[index + 1];
    const rows: MessageListItem[] = [
      {
        kind: "message",
        key: `m-${message.id}`,
        message,
        isMine: message.sender !== null && message.sender.id === myUserId,
        isFirstInGroup: !older || !isSameGroup(message, older),
        isLastInGroup: !newer || !isSameGroup(message, newer),
      },
    ];
    const startsDay = !older || dayKey(older) !== dayKey(message);
    const sectionIndex = sectionOf(message);
    if (sectionIndex >= 0 && (startsDay || sectionOf(older) !== sectionIndex)) {
      rows.push({ kind: "section", key: `s-${message.id}`, sectionIndex });
    }
    if (startsDay) {
      rows.push({ kind: "day", key: dayKey(message), day: chatDay(message.createdAt, today) });
    }
    return rows;
  });
}

function isSameGroup(one: ChatMessage, other: ChatMessage): boolean {
  const distance = Math.abs(Date.parse(one.createdAt) - Date.parse(other.createdAt));
  return (
    one.sender !== null &&
    one.sender.id === other.sender?.id &&
    dayKey(one) === dayKey(other) &&
    distance <= GROUP_WINDOW_MS
  );
}

/** On the reader's own calendar. */
function dayKey({ createdAt }: ChatMessage): string {
  const date = new Date(createdAt);
  return `d-${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`;
}

export function chatDay(moment: string, today: Date): ChatDay {
  const date = new Date(moment);
  const days = daysUntil(toIsoDay(today), toIsoDay(date));
  if (days <= 0) return { kind: "today" };
  if (days === 1) return { kind: "yesterday" };
  if (days < 7) return { kind: "weekday", date };
  return { kind: "date", date, isThisYear: date.getFullYear() === today.getFullYear() };
}

/** How many messages the reader may still send before their request is accepted; null in other chats. */
export function requestMessagesLeft(
  { isAwaitingReply }: Pick<ConversationDetails, "isAwaitingReply">,
  messages: readonly ChatMessage[],
  myUserId: string | null,
): number | null {
  if (!isAwaitingReply) return null;
  const sent = messages.filter(({ sender }) => sender && sender.id === myUserId).length;
  return Math.max(0, REQUEST_MESSAGE_LIMIT - sent);
}
