import { isRecord } from "@/backend/readers";

import { invoke, toCoverError } from "./coverRequests";

export interface CatalogItem {
  id: string;
  created_at: string;
}

export interface CatalogCursor {
  createdAt: string;
  id: string;
}

/** One page of a list; the cursor is null exactly when nothing follows. */
export interface CatalogPage<Item extends CatalogItem> {
  items: Item[];
  hasMore: boolean;
  nextCursor: CatalogCursor | null;
}

/** Checks what a page is made of. The other fields of its items belong to the list. */
export function parsePage<Item extends CatalogItem>(reply: unknown): CatalogPage<Item> {
  if (!isRecord(reply) || !Array.isArray(reply.items) || typeof reply.hasMore !== "boolean") {
    throw new Error("Invalid cover page");
  }
  if (!reply.items.every(isCatalogItem)) throw new Error("Invalid cover page item");

  const items = reply.items as Item[];
  const { hasMore } = reply;
  const nextCursor = parseCursor(reply.nextCursor);
  const last = items.at(-1);
  if (!hasMore && nextCursor) throw new Error("Invalid terminal cover page cursor");
  // Another place would skip items or bring the same ones for ever.
  const isAtEnd = nextCursor?.id === last?.id && nextCursor?.createdAt === last?.created_at;
  if (hasMore && !(nextCursor && isAtEnd)) throw new Error("Invalid cover page cursor");
  return { items, hasMore, nextCursor };
}

function isCatalogItem(item: unknown): item is CatalogItem {
  return isRecord(item) && typeof item.id === "string" && typeof item.created_at === "string";
}

function parseCursor(value: unknown): CatalogCursor | null {
  if (value === null) return null;
  if (isRecord(value) && typeof value.createdAt === "string" && typeof value.id === "string") {
    return { createdAt: value.createdAt, id: value.id };
  }
  throw new Error("Invalid cover page cursor");
}

/** Asks for a page of one of the lists. */
export async function getCatalogPage<Item extends CatalogItem>(
  action: string,
  cursor: CatalogCursor | null,
  limit: number,
  fallback?: string,
): Promise<CatalogPage<Item>> {
  try {
    return parsePage<Item>(await invoke({ action, cursor, limit }));
  } catch (failure) {
    throw toCoverError(failure, undefined, fallback);
  }
}
