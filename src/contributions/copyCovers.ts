import { FunctionError, invokeFunction } from "@/backend/calls";
import { textError } from "@/backend/errors";
import i18n from "@/backend/i18n";
import type { OwnedCopy, OwnedCopyChanges } from "@/library/copies";

import type { CoverSelection } from "./coverChoice";

/** Which edition a copy is of, and how its cover is chosen. */
interface CopyCoverSetting {
  editionId: string | null;
  coverId: string | null;
  coverSelection: CoverSelection;
}

/** How the cover of a copy on the reader's shelf is chosen, and their own page count for it. */
export interface CopyCoverState extends Omit<CopyCoverSetting, "editionId"> {
  id: string;
  coverUrl: string | null;
  pageCount: number | null;
}

/** One for each of the reader's copies of the work. */
export async function getCopyCoverStates(workId: string): Promise<CopyCoverState[]> {
  const body = { action: "copy-state", workId };
  try {
    return await invokeFunction<CopyCoverState[]>("copy-covers", body);
  } catch (error) {
    const isMissing = error instanceof FunctionError && error.status === 404;
    const text = i18n.t(isMissing ? "book.covers.unavailable" : "book.covers.failed");
    throw new Error(text, { cause: error });
  }
}

/** Writes the whole set: what is left out of the details is cleared. */
export async function saveCopyWithCover(
  workId: string,
  copyId: string,
  setting: CopyCoverSetting,
  details: OwnedCopyChanges & { pageCount: number | null },
  requestKey: string,
): Promise<void> {
  const body = { action: "save-copy", workId, copyId, ...setting, details, requestKey };
  try {
    await invokeFunction("copy-covers", body);
  } catch (error) {
    if (!(error instanceof FunctionError)) throw error;
    throw textError(error, {
      cover_format_mismatch: "book.covers.formatConflict",
      invalid_page_count: "book.corrections.errors.pageCount",
      otherwise: "book.covers.failed",
    });
  }
}

/** What has to happen when a reader says that they don't own a book. */
export type UnownAction = "none" | "remove" | "confirm";

/** One plain copy goes at once. Asks first when details would be lost with it, or several copies. */
export function getUnownAction(
  copies: readonly OwnedCopy[],
  coverStates: readonly CopyCoverState[] | null,
): UnownAction {
  const [copy, ...others] = copies;
  if (!copy) return "none";
  const cover = coverStates?.find(({ id }) => id === copy.id);
  const hasDetails =
    copy.isSigned ||
    copy.pageCount !== null ||
    Boolean(copy.signedNote || copy.editionNote || copy.notes) ||
    (cover !== undefined && cover.coverSelection !== "common");
  return others.length > 0 || hasDetails ? "confirm" : "remove";
}
