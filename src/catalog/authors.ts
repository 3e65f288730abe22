import { dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { isUuid } from "@/backend/readers";

import { LISTING_COLUMNS, toWorkListing, type WorkListing } from "./works";

export interface Author {
  id: string;
  name: string;
  openLibraryAuthorId: string | null;
}

export interface AuthorWork extends WorkListing {
  /** Without "/works/". */
  openLibraryWorkId: string | null;
}

const MOST_WORKS = 100;
const AUTHOR_ERRORS = { otherwise: "author.loadFailed" } as const;

async function getAuthor(authorId: string): Promise<Author | null> {
  const author = supabase
    .from("authors")
    .select("id,name,open_library_author_id")
    .eq("id", authorId)
    .maybeSingle();
  const row = dataOf(await author, AUTHOR_ERRORS);
  return row && { id: row.id, name: row.name, openLibraryAuthorId: row.open_library_author_id };
}

/** The author's reviewed works, the oldest first and those without a year last. */
async function getAuthorWorks(authorId: string): Promise<AuthorWork[]> {
  const written = supabase.from("work_authors").select("work_id").eq("author_id", authorId);
  const workIds = dataOf(await written.limit(MOST_WORKS), AUTHOR_ERRORS).map((row) => row.work_id);
  if (workIds.length === 0) return [];

  const reply = await supabase
    .from("works")
    .select(`${LISTING_COLUMNS},open_library_work_id`)
    .in("id", workIds)
    .eq("status", "verified");
  return dataOf(reply, AUTHOR_ERRORS)
    .map((row) => ({ ...toWorkListing(row), openLibraryWorkId: row.open_library_work_id }))
    .sort(
      (one, other) =>
        (one.firstPublishedYear ?? Infinity) - (other.firstPublishedYear ?? Infinity) ||
        one.title.localeCompare(other.title),
    );
}

/** Null at an address that names no author. */
export async function getAuthorWithWorks(authorId: string) {
  if (!isUuid(authorId)) return null;
  const [author, works] = await Promise.all([getAuthor(authorId), getAuthorWorks(authorId)]);
  return author && { author, works };
}

/** How Open Library is asked for everything by an author. */
export function toAuthorQuery(openLibraryAuthorId: string): string {
  return `author_key:${openLibraryAuthorId.replace(/[^A-Za-z0-9]/g, "")}`;
}
