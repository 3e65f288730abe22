import { useState } from "react";

import type { Person } from "@/account/person";
import i18n from "@/backend/i18n";
import { foldText } from "@/backend/text";
import { clubAvatarUrl, getMyClubs } from "@/clubs/clubs";
import { useOwnPage } from "@/navigation/navigation";
import { searchPeople } from "@/people/profiles";
import { getConnections } from "@/people/relationships";
import { useAction, useDebounced, useLoad } from "@/ui/hooks";

import { notifyChatStateChanged } from "../changes";

export type ChatOpening = ReturnType<typeof useChatOpening>;

/** Finds or begins a chat, which then takes the place of this page. One at a time. */
export function useChatOpening() {
  const page = useOwnPage();
  const [key, setKey] = useState<string | null>(null);
  function show(conversationId: string) {
    notifyChatStateChanged();
    page.replace({ pathname: "/chat/[conversationId]", params: { conversationId } });
  }
  const opening = useAction(async (rowKey: string, find: () => Promise<string | null>) => {
    setKey(rowKey);
    const conversationId = await find();
    if (!conversationId) throw new Error(i18n.t("chat.conversation.notFound"));
    show(conversationId);
  });
  return {
    show,
    open: (rowKey: string, find: () => Promise<string | null>) => void opening.run(rowKey, find),
    isBusy: opening.isBusy,
    /** The row that it was begun from. */
    busyKey: opening.isBusy ? key : null,
    error: opening.error,
    clearError: opening.clearError,
  };
}

/**
 * Whom the reader can write to: friends and clubs, or whoever the text of the field finds. A group is made
 * of friends alone, who needn't be asked for.
 */
export function useRecipients(userId: string, text: string, isGroup: boolean) {
  const query = text.replace(/^@/, "").trim();
  const searchText = isGroup ? "" : query;
  const askedQuery = useDebounced(searchText, 300);
  const friends = useLoad(() => getConnections(userId, "friends"), [userId]);
  const clubs = useLoad(getMyClubs, [userId]);
  const search = useLoad(async () => (askedQuery ? searchPeople(askedQuery) : []), [askedQuery], {
    fallback: i18n.t("chat.newMessage.searchFailed"),
  });
  const found = searchText === askedQuery ? search : { data: undefined, error: null };
  const needle = foldText(query);
  const isMatch = (name: string | null) => name !== null && foldText(name).includes(needle);

  return {
    query,
    /** Who is no friend gets a request. Nobody is called that before the friends are known. */
    isFriend: (person: Person) => friends.data?.some(({ id }) => id === person.id) ?? true,
    /** Undefined until they are known. */
    people: searchText
      ? found.data?.filter(({ id }) => id !== userId)
      : friends.data?.filter(
          ({ displayName, username }) => isMatch(displayName) || isMatch(username),
        ),
    error: searchText ? found.error : friends.error,
    retry: () => void (searchText ? search : friends).reload(),
    clubs: (clubs.data ?? [])
      .filter(({ name }) => isMatch(name))
      .map(({ id, name, avatar_path }) => ({ id, name, photoUrl: clubAvatarUrl(avatar_path) })),
  };
}

export type Recipients = ReturnType<typeof useRecipients>;
