import type { ChatMessage } from "./messages";

/** The newest page in place of what is loaded of it, and what was loaded before it. */
export function mergeNewestMessages(
  page: readonly ChatMessage[],
  loaded: readonly ChatMessage[],
): ChatMessage[] {
  const oldest = page.at(-1);
  if (!oldest) return [];
  return [...page, ...loaded.filter(({ id }) => id < oldest.id)];
}

/** The loaded messages as they are now. Those that are gone, or hidden, are null and left out. */
export function mergeMessageUpdates(
  loaded: readonly ChatMessage[],
  updates: ReadonlyMap<number, ChatMessage | null>,
): ChatMessage[] {
  return loaded.flatMap((message) => {
    const update = updates.get(message.id);
    return update === undefined ? [message] : (update ?? []);
  });
}
