import { nameOrUsername, type Person } from "@/account/person";
import type { SharedReadSummary } from "@/rafts/records";

import { type ConversationKind, type InboxEntry, startDirectChat } from "../conversations";
import { chatTitle } from "../identity";
import { sharedReadContext } from "../inbox/sharedReadContext";

export const SEND_BOOK_MAX_TARGETS = 10;

/** A chat that a book can go to, or a friend with whom there is none yet. */
export interface SendTarget {
  /** The other person of a direct chat: a chat begun meanwhile is still the same target. */
  key: string;
  title: string;
  kind: ConversationKind;
  /** Whose read it is, and of which book, in the chat of one. */
  read: { context: string; workId: string } | null;
  avatarUrl: string | null;
  /** Finds the chat, or begins it. */
  open: () => Promise<string>;
}

export interface SendTargets {
  chats: SendTarget[];
  friends: SendTarget[];
}

/**
 * Nobody stands there twice: a friend with a chat is found among the chats. Those that nobody can write in any
 * more are left out.
 */
export function listSendTargets(
  inbox: readonly InboxEntry[],
  friends: readonly Person[],
  reads: readonly SharedReadSummary[],
): SendTargets {
  const readsByChat = new Map(reads.map((read) => [read.conversationId, read]));
  const known = new Set(inbox.map(({ kind, other }) => (kind === "direct" ? other?.id : null)));
  return {
    chats: inbox
      // Nobody reads the chat with an account that is gone.
      .filter(({ kind, other }) => kind !== "direct" || other)
      .filter(({ id }) => !readsByChat.get(id)?.endedAt)
      .map((chat) => {
        const read = readsByChat.get(chat.id);
        return {
          key: chat.other?.id ?? chat.id,
          title: chatTitle(chat),
          kind: chat.kind,
          read: read ? { context: sharedReadContext(read), workId: read.workId } : null,
          avatarUrl: chat.other?.avatarUrl ?? null,
          open: () => Promise.resolve(chat.id),
        };
      }),
    friends: friends
      .filter(({ id }) => !known.has(id))
      .map((friend) => ({
        key: friend.id,
        title: nameOrUsername(friend),
        kind: "direct",
        read: null,
        avatarUrl: friend.avatarUrl,
        open: () => startDirectChat(friend.id),
      })),
  };
}

/** Takes a target in or out of those chosen; one too many changes nothing. */
export function toggleTarget(
  chosen: readonly SendTarget[],
  target: SendTarget,
): readonly SendTarget[] {
  const others = chosen.filter(({ key }) => key !== target.key);
  if (others.length < chosen.length) return others;
  return chosen.length < SEND_BOOK_MAX_TARGETS ? [...chosen, target] : chosen;
}
