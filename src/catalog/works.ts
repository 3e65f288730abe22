import { toBatches } from "@/backend/batches";
import { dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";

import { COVER_COLUMNS, type CoverRecord, pickWorkCoverUrl } from "./covers";
import type { GenreSlug } from "./genres";
import { type KeysetPage, readKeysetPage } from "./keysetPages";

/** A work as notes, chats and lists mention it. */
export interface WorkSummary {
  workId: string;
  title: string;
  authors: string[];
  coverUrl: string | null;
}

/** A work in the results of a tag or a genre. */
export interface WorkListing extends WorkSummary {
  firstPublishedYear: number | null;
}

export interface WorkAuthorRow {
  position: number;
  authors: { id: string; name: string } | null;
}

export interface WorkRow {
  id: string;
  title: string;
  first_published_year: number | null;
  work_authors: WorkAuthorRow[];
  covers: CoverRecord[];
}

/** What to select of a work for `toWorkSummary`. */
export const SUMMARY_COLUMNS =
  `id,title,work_authors(position,authors(id,name)),${COVER_COLUMNS}` as const;
/** What to select of a work to list it with `toWorkListing`. */
export const LISTING_COLUMNS = `${SUMMARY_COLUMNS},first_published_year` as const;
const SUMMARY_BATCH = 100;
const TAG_WORK_PAGE_SIZE = 20;

export function listAuthors(rows: readonly WorkAuthorRow[]): { id: string; name: string }[] {
  return [...rows]
    .sort((one, other) => one.position - other.position)
    .flatMap(({ authors }) => (authors?.name ? authors : []));
}

export function toWorkSummary(row: Omit<WorkRow, "first_published_year">): WorkSummary {
  return {
    workId: row.id,
    title: row.title,
    authors: listAuthors(row.work_authors).map((author) => author.name),
    coverUrl: pickWorkCoverUrl(row.covers),
  };
}

export function toWorkListing(row: WorkRow): WorkListing {
  return { ...toWorkSummary(row), firstPublishedYear: row.first_published_year };
}

/** In no order of their own; works that the reader may not see are missing. */
export async function getWorkSummaries(workIds: readonly string[]): Promise<WorkSummary[]> {
  const replies = await Promise.all(
    toBatches([...new Set(workIds)], SUMMARY_BATCH).map((ids) =>
      supabase.from("works").select(SUMMARY_COLUMNS).in("id", ids),
    ),
  );
  return replies.flatMap((reply) => dataOf(reply).map(toWorkSummary));
}

export function getWorksByTag(
  tag: string,
  cursor: string | null = null,
): Promise<KeysetPage<WorkListing>> {
  const works = supabase
    .from("works")
    .select(LISTING_COLUMNS)
    // The client doesn't quote a list's elements, and a tag may hold any character.
    .filter("subjects", "cs", `{"${tag.replace(/["\\]/g, "\\$&")}"}`)
    .eq("status", "verified");
  return readKeysetPage(works, cursor, TAG_WORK_PAGE_SIZE, toWorkListing);
}

export function getWorksByGenre(
  genre: GenreSlug,
  cursor: string | null = null,
): Promise<KeysetPage<WorkListing>> {
  const works = supabase
    .from("works")
    .select(`${LISTING_COLUMNS},work_genres!inner(genre_slug)`)
    .eq("work_genres.genre_slug", genre)
    .eq("status", "verified");
  return readKeysetPage(works, cursor, TAG_WORK_PAGE_SIZE, toWorkListing);
}
