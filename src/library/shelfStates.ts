import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";

import { type ReadingStatus, toReadingStatus } from "./readingStatus";

/** Where a work stands in the signed-in reader's library. */
export interface ShelfState {
  status: ReadingStatus | null;
  isOwned: boolean;
  isSaved: boolean;
}

/** The one badge for a shelf state, shown through the texts under `discover.shelf`. */
export type ShelfLabel = "reading" | "finished" | "stopped" | "owned" | "saved";

export function getShelfLabel(state: ShelfState | null | undefined): ShelfLabel | null {
  if (!state) return null;
  if (state.status === "reading") return "reading";
  if (state.status === "finished") return "finished";
  if (state.status === "did_not_finish") return "stopped";
  if (state.isOwned) return "owned";
  return state.isSaved ? "saved" : null;
}

/** "/works/OL1W" and "OL1W" name the same work; the catalog keeps the second form. */
export function toCatalogWorkId(openLibraryKey: string): string {
  return openLibraryKey.replace(/^\/works\//, "");
}

/** By work id. Works that aren't in the library are missing. */
export async function getShelfStatesForWorks(
  workIds: readonly string[],
): Promise<Map<string, ShelfState>> {
  if (workIds.length === 0) return new Map();
  const userId = await requireUserId();
  const [books, copies, savedBooks] = await Promise.all([
    supabase
      .from("user_books")
      .select("work_id,status")
      .eq("user_id", userId)
      .in("work_id", workIds),
    supabase.from("owned_copies").select("work_id").eq("user_id", userId).in("work_id", workIds),
    supabase.from("wishlist_items").select("work_id").eq("user_id", userId).in("work_id", workIds),
  ]);
  const statuses = new Map(dataOf(books).map((row) => [row.work_id, toReadingStatus(row.status)]));
  const owned = toWorkIds(dataOf(copies));
  const saved = toWorkIds(dataOf(savedBooks));

  const inLibrary = workIds.filter((id) => statuses.has(id) || owned.has(id) || saved.has(id));
  return new Map(
    inLibrary.map((id) => [
      id,
      { status: statuses.get(id) ?? null, isOwned: owned.has(id), isSaved: saved.has(id) },
    ]),
  );
}

/** The same for works of Open Library, by their key as `toCatalogWorkId` writes it. */
export async function getShelfStates(
  openLibraryKeys: readonly string[],
): Promise<Map<string, ShelfState>> {
  const catalogIds = [...new Set(openLibraryKeys.map(toCatalogWorkId))].filter(Boolean);
  if (catalogIds.length === 0) return new Map();
  const works = dataOf(
    await supabase
      .from("works")
      .select("id,open_library_work_id")
      .in("open_library_work_id", catalogIds),
  );

  const states = await getShelfStatesForWorks(works.map((work) => work.id));
  return new Map(
    works.flatMap(({ id, open_library_work_id: catalogId }) => {
      const state = states.get(id);
      return catalogId && state ? [[catalogId, state] as const] : [];
    }),
  );
}

function toWorkIds(rows: readonly { work_id: string }[]): Set<string> {
  return new Set(rows.map((row) => row.work_id));
}
