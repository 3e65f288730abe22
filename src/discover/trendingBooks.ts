import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { runWithinLimit } from "@/backend/limit";
import { orderGenres } from "@/catalog/genres";
import { getTrendingBooks, type OpenLibrarySearchResult } from "@/catalog/openLibrary";
import { toCatalogWorkId } from "@/library/shelfStates";
import { getMySettings } from "@/people/mySettings";

import type { DiscoverCard } from "./feedRecords";

const TRENDING_LIMIT = 30;
const DEADLINE_MS = 10_000;
const KEPT_FOR_MS = 3_600_000;

let lastAnswer: { books: OpenLibrarySearchResult[]; at: number } | null = null;

/** The list changes once a week; what the reader does with its books is read anew each time. */
async function readBooks(): Promise<OpenLibrarySearchResult[]> {
  if (lastAnswer && Date.now() - lastAnswer.at < KEPT_FOR_MS) return lastAnswer.books;
  const books = await runWithinLimit(DEADLINE_MS, (signal) =>
    getTrendingBooks(TRENDING_LIMIT, signal),
  );
  lastAnswer = { books, at: Date.now() };
  return books;
}

interface WorkRow {
  id: string;
  open_library_work_id: string | null;
  wishlist_items: unknown[];
  not_interested: unknown[];
  user_books: { status: string }[];
  work_genres: { genre_slug: string }[];
}

/** What Open Library's readers look at this week, unless the reader doesn't want trending books. */
export async function getOpenLibraryTrending(): Promise<DiscoverCard[]> {
  const { showTrendingBooks } = await getMySettings();
  if (!showTrendingBooks) return [];
  const books = await readBooks();
  const works = await findWorks(books.map((book) => toCatalogWorkId(book.openLibraryWorkId)));

  return books.flatMap((book): DiscoverCard[] => {
    const work = works.get(toCatalogWorkId(book.openLibraryWorkId));
    if (work?.not_interested.length) return [];
    return [
      {
        key: `ol_trending:${book.openLibraryWorkId}`,
        kind: "ol_trending",
        workId: work?.id ?? null,
        openLibraryWorkId: book.openLibraryWorkId,
        title: book.title,
        authors: book.authors,
        coverUrl: book.coverUrl,
        genres: orderGenres(work?.work_genres.map((row) => row.genre_slug) ?? []),
        actor: null,
        recommends: null,
        body: null,
        reasonTitle: null,
        onWishlist: Boolean(work?.wishlist_items.length),
        isFinished: work?.user_books[0]?.status === "finished",
      },
    ];
  });
}

/** Those that the catalog has, by Open Library's id, with what the reader has done with them. */
async function findWorks(ids: readonly string[]): Promise<Map<string | null, WorkRow>> {
  // They go into a filter, whose own signs must not come from outside.
  const known = ids.filter((id) => /^OL\d+W$/.test(id));
  if (known.length === 0) return new Map();
  const userId = await requireUserId();
  const rows = dataOf(
    await supabase
      .from("works")
      .select(
        "id,open_library_work_id,wishlist_items(user_id),not_interested(user_id),user_books(status),work_genres(genre_slug)",
      )
      .in("open_library_work_id", known)
      .eq("wishlist_items.user_id", userId)
      .eq("not_interested.user_id", userId)
      .eq("user_books.user_id", userId),
  );
  return new Map(rows.map((row) => [row.open_library_work_id, row]));
}
