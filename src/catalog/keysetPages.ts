import type { PostgrestSingleResponse } from "@supabase/supabase-js";

import { dataOf } from "@/backend/calls";

/** A page of rows in the order of their ids; the next one begins behind the cursor. */
export interface KeysetPage<Item> {
  items: Item[];
  hasMore: boolean;
  nextCursor: string | null;
}

interface PageQuery<Row> extends PromiseLike<PostgrestSingleResponse<Row[]>> {
  gt: (column: "id", value: string) => PageQuery<Row>;
  order: (column: "id") => PageQuery<Row>;
  limit: (count: number) => PageQuery<Row>;
}

/** Reads one row more than it returns: that row says whether another page follows. */
export async function readKeysetPage<Row extends { id: string }, Item>(
  query: PageQuery<Row>,
  cursor: string | null,
  size: number,
  toItem: (row: Row) => Item,
): Promise<KeysetPage<Item>> {
  const after = cursor ? query.gt("id", cursor) : query;
  const rows = dataOf(await after.order("id").limit(size + 1));
  const page = rows.slice(0, size);
  const hasMore = rows.length > size;
  return {
    items: page.map(toItem),
    hasMore,
    nextCursor: hasMore ? (page.at(-1)?.id ?? null) : null,
  };
}
