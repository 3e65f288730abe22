import { useState } from "react";

import { allowLostAnswer } from "@/backend/calls";
import { getClubBooks } from "@/clubs/clubs";
import { useAction } from "@/ui/hooks";

import {
  addPollWinner,
  closeClubPoll,
  type ClubPoll,
  deleteClubPoll,
  getClubPolls,
  voteInClubPoll,
} from "./polls";

export interface PollEvents {
  /** A book has come into Up next. */
  onBooksChanged: () => void;
  /** A change was refused: the reader's role may have been another one. */
  onRefused: () => void;
  /** After each change, made or refused. The next one waits until this has ended. */
  onTried: () => Promise<void>;
}

interface PollChange {
  pollId: string;
  send: () => Promise<unknown>;
  /** Asked when no answer came; null when the poll is gone. */
  isMade: (now: ClubPoll | null) => boolean | Promise<boolean>;
  onMade?: () => void;
}

export type PollChanges = ReturnType<typeof usePollChanges>;

/** What a reader does with a club's poll, one thing at a time. Each answers whether it went well. */
export function usePollChanges(clubId: string, events: PollEvents) {
  /** The option for which a vote is on its way. */
  const [sentOptionId, setSentOptionId] = useState<string | null>(null);
  const { run, isBusy, error, clearError } = useAction(async (change: PollChange) => {
    try {
      await allowLostAnswer(change.send, async () => {
        const polls = await getClubPolls(clubId);
        const now = [polls?.open, polls?.recent].find((poll) => poll?.id === change.pollId);
        return change.isMade(now ?? null);
      });
      change.onMade?.();
    } catch (failure) {
      events.onRefused();
      throw failure;
    } finally {
      await events.onTried();
    }
  });

  return {
    isBusy,
    error,
    clearError,
    sentOptionId,

    async vote(pollId: string, optionId: string) {
      setSentOptionId(optionId);
      await run({
        pollId,
        send: () => voteInClubPoll(pollId, optionId),
        isMade: (now) => now?.myOptionId === optionId,
      });
      setSentOptionId(null);
    },
    close: (pollId: string) =>
      run({
        pollId,
        send: () => closeClubPoll(pollId),
        isMade: (now) => now?.isOpen === false,
      }),
    remove: (pollId: string) =>
      run({
        pollId,
        send: () => deleteClubPoll(pollId),
        isMade: (now) => !now,
      }),
    addWinner: (pollId: string, workId: string) =>
      run({
        pollId,
        send: () => addPollWinner(pollId, workId),
        isMade: async (now) => {
          if (!now?.addedClubBookId) return false;
          const books = await getClubBooks(clubId);
          return books.some((book) => book.id === now.addedClubBookId && book.work_id === workId);
        },
        onMade: events.onBooksChanged,
      }),
  };
}
