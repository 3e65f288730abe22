import { useEffect } from "react";

import { useTranslation } from "@/backend/i18n";
import { isRecord } from "@/backend/readers";
import { refreshBookCovers, refreshBookTags } from "@/catalog/imports";
import { getMyBookLists } from "@/library/bookLists";
import { useBookNotes } from "@/notes/BookNotesRow";
import { useLoad, useStable } from "@/ui/hooks";
import { useToday } from "@/ui/now";

import { type BookPageData, bookPagePreloads, loadBookPage } from "./pageData";

/** The loaded page, for the hooks that its sections share. */
export interface PageState {
  workId: string;
  data: BookPageData;
  /** All of the reader's lists, and their notes about the book: each is missing by itself when it can't be read. */
  lists: ReturnType<typeof useMyLists>;
  journal: ReturnType<typeof useBookNotes>;
  /** Why the page couldn't be read again. */
  error: string | null;
  reload: () => Promise<void>;
  /**
   * To be called after every saved change: shows at once what is known to be different, then reads the
   * page again, since much of it follows from the rest. Never fails: the change itself is saved.
   */
  showSaved: (changes?: Partial<BookPageData>) => Promise<void>;
}

function useMyLists() {
  const { t } = useTranslation();
  return useLoad(getMyBookLists, [], { on: "focus", fallback: t("library.lists.loadFailed") });
}

export function usePageData(workId: string, editionId?: string) {
  const { t } = useTranslation();
  const { data, error, isLoading, reload, update } = useLoad(
    () => readPage(workId, editionId),
    [workId, editionId],
    // It tells how long the book was read today.
    { on: "focus", refresh: useToday(), fallback: t("book.loadFailed") },
  );
  const lists = useMyLists();
  const journal = useBookNotes(workId);
  const showSaved = useStable((changes: Partial<BookPageData> = {}) => {
    update((last) => last && { ...last, ...changes });
    return reload();
  });

  const { needsTags = false, needsCoverRefresh = false } = data?.book ?? {};
  useEffect(() => {
    if (needsTags) refreshBookTags(workId);
  }, [needsTags, workId]);

  const needsCover = needsCoverRefresh && !needsTags;
  useEffect(() => {
    if (!needsCover) return;
    let isShown = true;
    refreshBookCovers(workId).then(
      () => (isShown ? reload() : undefined),
      // The page does without a cover, as it did before.
      () => undefined,
    );
    return () => {
      isShown = false;
    };
  }, [needsCover, workId, reload]);

  return { workId, data, lists, journal, error, isLoading, reload, showSaved };
}

/** Null when there is no such book, or none with this edition. */
async function readPage(workId: string, editionId?: string): Promise<BookPageData | null> {
  const preloaded = bookPagePreloads.take(workId);
  try {
    const data = await (preloaded && !editionId
      ? preloaded.catch(() => loadBookPage(workId))
      : loadBookPage(workId, editionId));
    return data.edition && data.edition.workId !== workId ? null : data;
  } catch (error) {
    if (isNotFound(error)) return null;
    throw error;
  }
}

/** No row has the id, or it is none at all. */
function isNotFound(error: unknown): boolean {
  const cause = error instanceof Error && error.cause;
  return isRecord(cause) && (cause.code === "PGRST116" || cause.code === "22P02");
}
