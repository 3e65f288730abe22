import { useEffect, useRef } from "react";

import {
  currentSectionIndex,
  groupQuestions,
  type PostingChoice,
  postingChoices,
  type QuestionGroup,
  questionsSummary,
} from "@/meetings/schedule/places";
import {
  type DiscussionQuestion,
  getDiscussionQuestions,
  getSharedReadQuestionCounts,
} from "@/meetings/schedule/questions";
import type { ScheduleSection } from "@/meetings/schedule/sections";
import { getSharedReadSections } from "@/rafts/sharedReads";
import { useLoad } from "@/ui/hooks";

import type { ConversationDetails } from "../conversations";
import type { ConversationSync } from "../conversationSync";
import {
  getSharedReadLocks,
  getSharedReadSectionLocks,
  type SectionLock,
  type SharedReadLocks,
} from "../locks";

interface Questions {
  questions: DiscussionQuestion[];
  counts: ReadonlyMap<string, number>;
}

/** What the chat of a shared read knows of its book; null in any other chat, and until it is read. */
export interface Reading {
  sections: ScheduleSection[];
  locks: SharedReadLocks;
  sectionLocks: SectionLock[];
  place: number;
  currentIndex: number;
  /** What a new message can be about, the reader's own place first. None once the read has ended. */
  choices: PostingChoice[];
  groups: QuestionGroup[];
  summary: ReturnType<typeof questionsSummary>;
  /** Reads again what is hidden, and whether the read goes on. */
  reload: () => Promise<void>;
}

const NO_QUESTIONS: Questions = { questions: [], counts: new Map() };

async function readQuestions(sharedReadId: string, sectionIds: string[]): Promise<Questions> {
  const [questions, counts] = await Promise.all([
    getDiscussionQuestions(sectionIds),
    getSharedReadQuestionCounts(sharedReadId),
  ]);
  return { questions, counts };
}

/** Failures are quiet here: the talk goes on with what was known before. */
export function useReading(
  details: ConversationDetails,
  newestMessageId: number,
  sync: ConversationSync,
): Reading | null {
  const isSharedRead = details.kind === "shared_read";
  const { data: locked, reload } = useLoad(
    async () => {
      if (!isSharedRead) return null;
      const [locks, sectionLocks] = await Promise.all([
        getSharedReadLocks(details.id),
        getSharedReadSectionLocks(details.id),
      ]);
      return locks && { locks, sectionLocks };
    },
    [details.id],
    // Once nobody can write any more, the read may have ended.
    { on: "focus", refresh: isSharedRead ? `${newestMessageId} ${details.canSend}` : "" },
  );
  const locks = locked?.locks;
  const readId = locks?.sharedReadId;
  const place = locks?.myPosition ?? 0;
  const reading = { on: "focus", refresh: String(place) } as const;
  const { data: sections = [] } = useLoad(
    async () => (readId ? getSharedReadSections(readId) : []),
    [readId],
    reading,
  );
  const sectionIds = sections.map(({ id }) => id);
  const { data: talk = NO_QUESTIONS } = useLoad(
    async () => (readId && sections.length > 0 ? readQuestions(readId, sectionIds) : NO_QUESTIONS),
    [readId, sectionIds],
    reading,
  );

  // Who has read on sees what others have written there.
  const lastPlace = useRef<number | null>(null);
  useEffect(() => {
    if (!locks) return;
    if (lastPlace.current !== null && locks.myPosition > lastPlace.current) void sync.refreshAll();
    lastPlace.current = locks.myPosition;
  }, [locks, sync]);

  if (!locked) return null;
  const { isEnded, nextMessagePlace } = locked.locks;
  const groups = groupQuestions(sections, talk.questions, talk.counts, place);
  return {
    ...locked,
    sections,
    place,
    currentIndex: currentSectionIndex(sections, place),
    choices: isEnded ? [] : postingChoices(sections, nextMessagePlace, place),
    groups,
    summary: questionsSummary(groups),
    reload,
  };
}
