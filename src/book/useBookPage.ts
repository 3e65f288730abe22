import { useEffect, useState } from "react";
import { useTranslation } from "react-i18next";

import { getErrorMessage } from "@/backend/errors";
import { getBook } from "@/catalog/books";
import { getEdition } from "@/catalog/editions";
import { refreshBookCovers, refreshBookTags } from "@/catalog/imports";
import { useLoad } from "@/ui/hooks";

import { type BookPageData, bookPagePreloads, loadBookPage } from "./pageData";

/** The page's data, how a handler changes them, and the error of the last change. */
export type BookPage = ReturnType<typeof useBookPage>;

type Change = Partial<BookPageData> | ((data: BookPageData) => Partial<BookPageData>);

export function useBookPage(workId: string, editionId?: string) {
  const { t } = useTranslation();
  const { data, error, update } = useLoad(
    () => readPage(workId, editionId, t("book.loadFailed")),
    [workId, editionId],
    { fallback: t("book.loadFailed") },
  );
  // Several changes may run side by side: each one merges into what is there when it is done.
  const patch = (change: Change) =>
    update((last) => ({ ...last, ...(typeof change === "function" ? change(last) : change) }));

  const [writeError, setWriteError] = useState<string | null>(null);
  /** Carries out a change and shows its failure on the page; says whether it went well. */
  async function run(act: () => Promise<void>): Promise<boolean> {
    setWriteError(null);
    try {
      await act();
      return true;
    } catch (failure) {
      setWriteError(getErrorMessage(failure));
      return false;
    }
  }

  const needsTags = data?.book.needsTags ?? false;
  useEffect(() => {
    if (needsTags) refreshBookTags(workId);
  }, [needsTags, workId]);

  const needsCover = !needsTags && (data?.book.needsCoverRefresh ?? false);
  useEffect(() => {
    if (!needsCover) return;
    let isShown = true;
    findCovers(workId, editionId).then(
      (found) => {
        if (isShown && found) update((last) => ({ ...last, ...found }));
      },
      // The page does without a cover, as it did before.
      () => undefined,
    );
    return () => {
      isShown = false;
    };
  }, [needsCover, workId, editionId, update]);

  return {
    workId,
    data,
    loadError: error,
    patch,
    run,
    writeError,
  };
}

async function readPage(
  workId: string,
  editionId: string | undefined,
  failureText: string,
): Promise<BookPageData> {
  const preloaded = bookPagePreloads.take(workId);
  const data = await (preloaded && !editionId
    ? preloaded.catch(() => loadBookPage(workId))
    : loadBookPage(workId, editionId));
  if (data.edition && data.edition.workId !== workId) throw new Error(failureText);
  return data;
}

/** Asks Open Library once more for a book that came without a cover. */
async function findCovers(
  workId: string,
  editionId: string | undefined,
): Promise<Partial<BookPageData> | null> {
  await refreshBookCovers(workId);
  const [book, edition] = await Promise.all([
    getBook(workId),
    editionId ? getEdition(editionId) : null,
  ]);
  if (book.coverUrls.length === 0) return null;
  return edition ? { book, edition } : { book };
}
