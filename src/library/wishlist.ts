import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { Tables } from "@/backend/schema";

import { readOwnRow } from "./ownRow";

/** The saved book: whether the reader wants a copy, and of which edition. */
export interface WishlistEntry {
  wantsToOwn: boolean;
  editionId: string | null;
  editionNote: string | null;
}

/** Saved for later, without a wish for a copy. */
export const PLAIN_WISHLIST_ENTRY: WishlistEntry = {
  wantsToOwn: false,
  editionId: null,
  editionNote: null,
};

/** What to select of a saved book for `toWishlistEntry`. */
export const WISHLIST_COLUMNS = "wants_to_own,edition_id,edition_note";

export function toWishlistEntry(
  row: Pick<Tables<"wishlist_items">, "wants_to_own" | "edition_id" | "edition_note">,
): WishlistEntry {
  return {
    wantsToOwn: row.wants_to_own,
    editionId: row.edition_id,
    editionNote: row.edition_note,
  };
}

/** Null when the book isn't saved. */
export async function getWishlistEntry(workId: string): Promise<WishlistEntry | null> {
  const row = await readOwnRow("wishlist_items", workId, WISHLIST_COLUMNS);
  return row && toWishlistEntry(row);
}

/** Saves the book. An entry from another device stays: it may say which edition the reader wants. */
export async function addToWishlist(workId: string): Promise<void> {
  const item = { user_id: await requireUserId(), work_id: workId };
  const options = { onConflict: "user_id,work_id", ignoreDuplicates: true };
  dataOf(await supabase.from("wishlist_items").upsert(item, options));
}

/**
 * Takes the book off the saved ones. But a tap throws no wish away: when the reader wants a copy, maybe noted on
 * another device, the entry stays and is given back.
 */
export async function removeFromWishlist(workId: string): Promise<WishlistEntry | null> {
  const entry = await getWishlistEntry(workId);
  if (entry?.wantsToOwn) return entry;
  await saveWishlistEntry(workId, null);
  return null;
}

/** Saves the book, or changes what is kept about a saved one. Null takes it off the saved ones. */
export async function saveWishlistEntry(
  workId: string,
  entry: WishlistEntry | null,
): Promise<void> {
  const key = { user_id: await requireUserId(), work_id: workId };
  const items = supabase.from("wishlist_items");
  if (!entry) {
    dataOf(await items.delete().match(key));
    return;
  }
  const { wantsToOwn, editionId, editionNote } = entry;
  const item = {
    ...key,
    wants_to_own: wantsToOwn,
    edition_id: wantsToOwn ? editionId : null,
    edition_note: (wantsToOwn && editionNote) || null,
  };
  dataOf(await items.upsert(item, { onConflict: "user_id,work_id" }));
}
