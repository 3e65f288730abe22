import type { OwnedCopy, OwnedCopyChanges } from "@/library/copies";

import type { CoverSelection } from "./coverChoice";
import { invoke } from "./coverRequests";

/** Which edition a copy is of, and how its cover is chosen. */
export interface CopyCoverSetting {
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
export function getCopyCoverStates(workId: string): Promise<CopyCoverState[]> {
  return invoke({ action: "copy-state", workId });
}

/** Writes the whole set: what is left out of the details is cleared. */
export async function saveCopyWithCover(
  workId: string,
  copyId: string,
  setting: CopyCoverSetting,
  details: OwnedCopyChanges & { pageCount: number | null },
  requestKey: string,
): Promise<void> {
  const trimmed = {
    ...details,
    signedNote: details.signedNote?.trim(),
    notes: details.notes?.trim(),
  };
  await invoke({ action: "save-copy", workId, copyId, ...setting, details: trimmed, requestKey });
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
