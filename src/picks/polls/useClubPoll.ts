import { useEffect, useRef } from "react";

import { notifyClubPollsChanged, onClubPollsChanged } from "@/clubs/changes";
import { useLoad, useStable } from "@/ui/hooks";

import { getClubPolls } from "./polls";

/** No timer can wait longer than 24 days. */
const LONGEST_WAIT_MS = 24 * 24 * 60 * 60 * 1000;
/** The backend's clock decides when a poll is over, and this device's may be ahead of it. */
const SHORTEST_WAIT_MS = 5000;

export type ClubPollState = ReturnType<typeof useClubPoll>;

/** The poll that a club's members see: the open one, else the last. It is read again when it ends. */
export function useClubPoll(clubId: string, isVisitor: boolean) {
  const { data, error, reload } = useLoad(
    async () => (isVisitor ? null : getClubPolls(clubId)),
    [clubId, isVisitor],
    { on: "focus" },
  );
  const poll = data?.open ?? data?.recent ?? null;

  const lastRead = useRef<Promise<void>>(undefined);
  useEffect(
    () =>
      onClubPollsChanged(() => {
        lastRead.current = reload();
      }),
    [reload],
  );

  useEffect(() => {
    if (!poll?.isOpen) return;
    const rest = Date.parse(poll.closesAt) - Date.now();
    const wait = Math.min(Math.max(rest, SHORTEST_WAIT_MS), LONGEST_WAIT_MS);
    const timer = setTimeout(() => void reload(), wait);
    return () => clearTimeout(timer);
  }, [poll, reload]);

  return {
    poll,
    /** Whether there is one, or why that can't be told. */
    isKnown: data !== undefined || error !== null,
    error,
    reload,
    /** Tells everybody who shows polls; ends when the change shows here. */
    tellChange: useStable(async () => {
      notifyClubPollsChanged();
      await lastRead.current;
    }),
  };
}
