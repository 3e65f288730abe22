import { onClubLeft } from "@/clubs/changes";
import { onReadingStatus } from "@/library/readingStatus";
import { onReadingScheduleChanged } from "@/library/scheduleEvents";

import { onChatStateChanged } from "../changes";
import { subscribeToInbox } from "../live";

const HEAD_START_MS = 100;

/**
 * Tells that something happened in the reader's chats, here or elsewhere: once for a burst of it, `delayMs`
 * after the first, since lively chats may never pause. The beginning counts as news.
 */
export function onChatNews(delayMs: number, listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    timer ??= setTimeout(() => {
      timer = undefined;
      listener();
    }, delayMs);
  };
  wait();
  let closeChannel = () => {};
  // Opening it takes a moment, for which the first chats would wait.
  const opening = setTimeout(() => {
    closeChannel = subscribeToInbox(wait);
  }, HEAD_START_MS);
  const unsubscribers = [
    onChatStateChanged(wait),
    onClubLeft(wait),
    // Who reads on can see more of what is said about the book.
    onReadingScheduleChanged(wait),
    onReadingStatus(wait),
  ];
  return () => {
    clearTimeout(timer);
    clearTimeout(opening);
    closeChannel();
    unsubscribers.forEach((unsubscribe) => unsubscribe());
  };
}
