import { onChatStateChanged } from "../changes";
import { subscribeToInbox } from "../live";

/**
 * Tells that something happened in the reader's chats, here or elsewhere: once for a burst of it, when all
 * has been quiet for `quietMs`. The beginning counts as news.
 */
export function onChatNews(
  key: "inbox-screen" | "badge",
  quietMs: number,
  listener: () => void,
): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(listener, quietMs);
  };
  wait();
  const unsubscribers = [subscribeToInbox(key, wait), onChatStateChanged(wait)];
  return () => {
    clearTimeout(timer);
    unsubscribers.forEach((unsubscribe) => unsubscribe());
  };
}
