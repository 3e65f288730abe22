import {
  anyNumberOf,
  type Check,
  type Checked,
  isFlag,
  isText,
  orNull,
  recordWith,
} from "@/backend/checks";

import { invoke, toCoverError } from "./coverRequests";

/** What the items of every list have. */
export const CATALOG_ITEM = { id: isText, created_at: isText };
export interface CatalogItem {
  id: string;
  created_at: string;
}

const isCursor = recordWith({ createdAt: isText, id: isText });
export type CatalogCursor = Checked<typeof isCursor>;

/** One page of a list; the cursor is null exactly when nothing follows. */
export interface CatalogPage<Item extends CatalogItem> {
  items: Item[];
  hasMore: boolean;
  nextCursor: CatalogCursor | null;
}

export function parsePage<Item extends CatalogItem>(
  reply: unknown,
  isItem: Check<Item>,
): CatalogPage<Item> {
  const isPage = recordWith({
    items: anyNumberOf(isItem),
    hasMore: isFlag,
    nextCursor: orNull(isCursor),
  });
  if (!isPage(reply)) throw new Error("Invalid catalog page");

  const { items, hasMore, nextCursor } = reply;
  const last = items.at(-1);
  // Another place would skip items or bring the same ones for ever.
  const isAtEnd = nextCursor?.id === last?.id && nextCursor?.createdAt === last?.created_at;
  const isSound = hasMore ? nextCursor !== null && isAtEnd : nextCursor === null;
  if (!isSound) throw new Error("Invalid catalog page cursor");
  return { items, hasMore, nextCursor };
}

/** Asks for a page of one of the lists. */
export async function getCatalogPage<Item extends CatalogItem>(
  action: string,
  isItem: Check<Item>,
  cursor: CatalogCursor | null,
  limit: number,
  fallback?: string,
): Promise<CatalogPage<Item>> {
  try {
    return parsePage(await invoke({ action, cursor, limit }), isItem);
  } catch (failure) {
    throw toCoverError(failure, undefined, fallback);
  }
}
