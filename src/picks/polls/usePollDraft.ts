import { allowLostAnswer } from "@/backend/calls";
import { type ClubBookChoice, getPickedWorkId } from "@/clubs/books/pickedBook";
import type { PickerBook } from "@/clubs/books/PickerRow";
import { notifyClubPollsChanged } from "@/clubs/changes";
import { useAction, useLoad } from "@/ui/hooks";
import { useForm } from "@/ui/useForm";

import { getClubPickSettings } from "../clubPicks";
import { DEFAULT_POLL_CLOSING, getPollClosingTime, type PollClosing } from "./pollRules";
import { getClubPolls, startClubPoll } from "./polls";

interface BallotBook extends PickerBook {
  workId: string;
}

const SUGGESTED_COUNT = 3;

/** A poll that staff are about to start. It begins with what members want most. */
export function usePollDraft(clubId: string) {
  const start = useLoad(() => readStart(clubId), [clubId]);
  const suggested = start.data?.suggested ?? [];
  const { values, change, clear } = useForm({
    key: `poll ${clubId}`,
    initial: { books: suggested, closing: DEFAULT_POLL_CLOSING },
  });
  const { books, closing } = values;

  const adding = useAction(
    async (choice: ClubBookChoice, { title, authors, coverUrl }: PickerBook) => {
      const workId = await getPickedWorkId(choice);
      if (books.some((book) => book.workId === workId)) return;
      change({ books: [...books, { workId, title, authors, coverUrl }] });
    },
  );
  const starting = useAction(async () => {
    const workIds = books.map(({ workId }) => workId);
    await allowLostAnswer(
      () => startClubPoll(clubId, workIds, getPollClosingTime(closing, new Date())),
      async () => {
        const open = (await getClubPolls(clubId))?.open;
        return `${open?.options.map(({ workId }) => workId)}` === `${workIds}`;
      },
    );
    clear();
    notifyClubPollsChanged();
  });

  return {
    isLoading: !start.data,
    hasOpenPoll: start.data?.hasOpenPoll ?? false,
    books,
    isPrefilled: suggested.length > 0,
    remove: (workId: string) => change({ books: books.filter((book) => book.workId !== workId) }),
    closing,
    setClosing: (next: PollClosing) => change({ closing: next }),
    adding,
    starting,
    isBusy: adding.isBusy || starting.isBusy,
  };
}

/** What can't be read is no hindrance: the backend tests a new poll anyway. */
async function readStart(clubId: string) {
  const [polls, picks] = await Promise.all([
    getClubPolls(clubId).catch(() => null),
    getClubPickSettings(clubId).catch(() => null),
  ]);
  const wishes = picks?.lists.find((list) => list.kind === "voted" && list.is_enabled);
  const suggested = (wishes?.books ?? [])
    .slice(0, SUGGESTED_COUNT)
    .map(({ work_id: workId, cover_url: coverUrl, title, authors }): BallotBook => ({
      workId,
      title,
      authors,
      coverUrl,
    }));
  return { hasOpenPoll: Boolean(polls?.open), suggested };
}
