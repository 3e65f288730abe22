import { supabase } from "@/backend/client";
import { textError } from "@/backend/errors";

/** What a row of search results shows, whichever source it came from. */
export interface SearchListing {
  title: string;
  authors: string[];
  firstPublishYear: number | null;
  editionCount: number;
  coverUrl: string | null;
}

export interface CatalogSearchResult extends SearchListing {
  workId: string;
  /** Without "/works/". */
  openLibraryWorkId: string | null;
  subtitle: string | null;
}

interface ResultRow {
  work_id: string;
  open_library_work_id: string | null;
  title: string;
  subtitle: string | null;
  authors: string[] | null;
  first_published_year: number | null;
  edition_count: number | null;
  cover_url: string | null;
}

const MOST_RESULTS = 10;

/** With what the reader has typed in, too, where nobody else has to find the book. */
export async function searchCatalogBooks(
  query: string,
  signal?: AbortSignal,
  withTyped = false,
): Promise<CatalogSearchResult[]> {
  const trimmed = query.trim();
  if (!trimmed) return [];
  const search = supabase.rpc("search_catalog_books", {
    p_query: trimmed,
    p_limit: MOST_RESULTS,
    p_with_typed: withTyped,
  });
  const { data, error } = await (signal ? search.abortSignal(signal) : search);
  if (error) throw textError(error);
  return data.map(toResult);
}

function toResult(row: ResultRow): CatalogSearchResult {
  return {
    workId: row.work_id,
    openLibraryWorkId: row.open_library_work_id,
    title: row.title,
    subtitle: row.subtitle,
    authors: row.authors ?? [],
    firstPublishYear: row.first_published_year,
    editionCount: row.edition_count ?? 0,
    coverUrl: row.cover_url,
  };
}
