import { getBook } from "@/catalog/books";
import { getEdition } from "@/catalog/editions";
import { getCopyCoverStates } from "@/contributions/copyCovers";
import { getCoverChoice, pickBookCoverUrl } from "@/contributions/coverChoice";
import { getMyCopies, type OwnedCopy } from "@/library/copies";
import { getReadingStatus, type ReadingStatus } from "@/library/readingStatus";

export interface ReviewBookData {
  title: string;
  authors: string[];
  coverUrl: string | null;
  status: ReadingStatus;
  /** The newest one. */
  copy: OwnedCopy | null;
  /** Of all copies, the newest first. */
  ownedEditionIds: string[];
  chosenCoverId: string | null;
}

export async function loadReviewBook(workId: string): Promise<ReviewBookData> {
  const [book, status, copies, coverStates, choice] = await Promise.all([
    getBook(workId),
    getReadingStatus(workId),
    getMyCopies(workId),
    // The page can do without the covers of copies.
    getCopyCoverStates(workId).catch(() => []),
    getCoverChoice(workId),
  ]);
  const copy = copies.at(-1) ?? null;
  const edition = copy?.editionId ? await getEdition(copy.editionId).catch(() => null) : null;
  const coverState = coverStates.find(({ id }) => id === copy?.id);
  const editionIds = copies.flatMap(({ editionId }) => editionId ?? []).reverse();

  return {
    title: book.title,
    authors: book.authors,
    coverUrl: pickBookCoverUrl({
      choiceUrl: choice?.url ?? null,
      copyCover: coverState
        ? { selection: coverState.coverSelection, url: coverState.coverUrl }
        : null,
      editionCoverUrl: null,
      ownedEditionCoverUrl: edition?.coverUrl ?? null,
      workCoverUrl: book.coverUrls[0] ?? null,
    }),
    status,
    copy,
    ownedEditionIds: [...new Set(editionIds)],
    chosenCoverId: choice?.coverId ?? null,
  };
}
