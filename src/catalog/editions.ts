import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { TextKey } from "@/backend/i18n";
import type { Tables } from "@/backend/schema";

import { type KeysetPage, readKeysetPage } from "./keysetPages";

export interface Edition {
  id: string;
  workId: string;
  title: string | null;
  name: string | null;
  language: string | null;
  pageCount: number | null;
  source: string;
  status: string;
  publisher: string | null;
  publishedYear: number | null;
  format: string | null;
  isbn13: string | null;
  isbn10: string | null;
  coverUrl: string | null;
}

type EditionRow = Tables<"editions"> & { covers: Pick<Tables<"covers">, "image_url" | "status">[] };

interface ShownCover {
  id: string;
  url: string;
}

/** What to select of an edition for `toEdition`. */
export const EDITION_COLUMNS = "*,covers(image_url,status)";
/** A full page of editions means that more may follow. */
export const EDITION_PAGE_SIZE = 40;
const EDITION_COVER_PAGE_SIZE = 100;
const WORK_COVER_PAGE_SIZE = 48;

/** Books from these sources show before anybody has reviewed them. */
const SHARED_SOURCES = ["isbndb", "library_catalog"];

/** Whether only its proposer sees a book or an edition. */
export const isPrivate = ({ status, source }: { status: string; source: string }): boolean =>
  status !== "verified" && !SHARED_SOURCES.includes(source);

/** Says so to the proposer. */
export const getPrivateNotice = ({ status }: { status: string }): TextKey =>
  status === "declined" ? "book.declinedNotice" : "book.pendingNotice";

export function toEdition(row: EditionRow): Edition {
  return {
    id: row.id,
    workId: row.work_id,
    title: row.title,
    name: row.edition_name,
    language: row.language,
    pageCount: row.page_count,
    source: row.source,
    status: row.status,
    publisher: row.publisher,
    publishedYear: row.published_year,
    format: row.format,
    isbn13: row.isbn_13,
    isbn10: row.isbn_10,
    coverUrl: row.covers.find((cover) => cover.status === "verified")?.image_url ?? null,
  };
}

export async function getEdition(editionId: string): Promise<Edition> {
  const edition = supabase.from("editions").select(EDITION_COLUMNS).eq("id", editionId);
  return toEdition(dataOf(await edition.single()));
}

/** The work's editions that every reader may see, and the reader's own, newest first. */
export async function getEditions(workId: string, page = 0): Promise<Edition[]> {
  const isShared = `and(status.eq.pending,source.in.(${SHARED_SOURCES.join()}))`;
  const isOwn = `submitted_by.eq.${await requireUserId()}`;
  const reply = await supabase
    .from("editions")
    .select(EDITION_COLUMNS)
    .eq("work_id", workId)
    .or(`status.eq.verified,${isShared},${isOwn}`)
    .order("published_year", { ascending: false, nullsFirst: false })
    .order("id")
    .range(page * EDITION_PAGE_SIZE, (page + 1) * EDITION_PAGE_SIZE - 1);
  return dataOf(reply).map(toEdition);
}

export function getEditionCoverPage(
  editionId: string,
  cursor: string | null = null,
): Promise<KeysetPage<ShownCover>> {
  const covers = shownCovers().eq("edition_id", editionId);
  return readKeysetPage(covers, cursor, EDITION_COVER_PAGE_SIZE, toShownCover);
}

/** The covers of the work and of all its editions. */
export function getWorkCoverPage(
  workId: string,
  cursor: string | null = null,
): Promise<KeysetPage<ShownCover>> {
  const covers = shownCovers().eq("work_id", workId);
  return readKeysetPage(covers, cursor, WORK_COVER_PAGE_SIZE, toShownCover);
}

function shownCovers() {
  return supabase
    .from("covers")
    .select("id,image_url")
    .eq("status", "verified")
    .not("image_url", "is", null);
}

function toShownCover({ id, image_url: url }: { id: string; image_url: string | null }) {
  return { id, url: url ?? "" };
}
