import { addOwnedCopy } from "@/library/copies";
import { toBookFormat } from "@/library/formats";
import { addToWishlist } from "@/library/wishlist";

import { addMissingBook } from "../missingBooks";
import type { BatchDestination, BatchItem } from "./batch";
import { importIsbn, toNotFound } from "./importIsbn";

/**
 * Puts one book into the reader's library, and into the catalog first where it is missing there.
 * That takes a while: null when the book is no longer wanted by then.
 */
export async function addBatchItem(
  item: BatchItem,
  destination: BatchDestination,
  isStillWanted: () => Promise<boolean>,
): Promise<string | null> {
  const { workId, editionId } = await findOrCreateWork(item);
  if (!(await isStillWanted())) return null;

  if (destination === "collection") {
    const { copyId: id, format } = item;
    await addOwnedCopy({ id, workId, editionId, format: toBookFormat(format) });
  } else {
    await addToWishlist(workId);
  }
  return workId;
}

async function findOrCreateWork({ isbn, source, workId, editionId }: BatchItem) {
  if (workId) return { workId, editionId };
  const work = await (source === "isbndb" ? addMissingBook : importIsbn)(isbn);
  if (!work) throw toNotFound(isbn);
  return work;
}
