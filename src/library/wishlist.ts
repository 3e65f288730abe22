import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";

import { readOwnRow } from "./ownRow";

/** The saved book: whether the reader wants a copy, and of which edition. */
export interface WishlistEntry {
  wantsToOwn: boolean;
  editionId: string | null;
  editionNote: string | null;
}

interface WishlistRow {
  wants_to_own: boolean;
  edition_id: string | null;
  edition_note: string | null;
}

/** Null when the book isn't saved. */
export async function getWishlistEntry(workId: string): Promise<WishlistEntry | null> {
  const columns = "wants_to_own,edition_id,edition_note";
  const row = await readOwnRow<WishlistRow>("wishlist_items", workId, columns);
  return (
    row && {
      wantsToOwn: row.wants_to_own,
      editionId: row.edition_id,
      editionNote: row.edition_note,
    }
  );
}

/** Saves the book, or changes what is kept about a saved one. */
export async function saveWishlistEntry(
  workId: string,
  { wantsToOwn, editionId, editionNote }: WishlistEntry,
): Promise<void> {
  const userId = await requireUserId();
  const item = {
    user_id: userId,
    work_id: workId,
    wants_to_own: wantsToOwn,
    edition_id: wantsToOwn ? editionId : null,
    edition_note: (wantsToOwn && editionNote) || null,
  };
  dataOf(await supabase.from("wishlist_items").upsert(item, { onConflict: "user_id,work_id" }));
}

export async function removeFromWishlist(workId: string): Promise<void> {
  const userId = await requireUserId();
  dataOf(
    await supabase.from("wishlist_items").delete().eq("user_id", userId).eq("work_id", workId),
  );
}
