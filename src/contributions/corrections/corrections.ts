/*
 * Sends a reader's suggestions to the backend and reads back those that are open and those sent so
 * far. Sending first prepares the photos, then gives sendCoverEvidence two requests, one to begin
 * the correction and one to finish it. Failures are turned into errors whose message can be shown
 * to the reader.
 */
import {
  anyNumberOf,
  type Checked,
  either,
  isText,
  isWhole,
  mapOf,
  orNull,
  recordWith,
} from "@/backend/checks";
import i18n from "@/backend/i18n";

import { CATALOG_ITEM, type CatalogCursor, getCatalogPage } from "../catalogPages";
import { invoke, toCoverError } from "../coverRequests";
import { prepareEvidence } from "../evidence";
import { type EvidenceUpload, sendCoverEvidence } from "../sendEvidence";
import type { CorrectionPhotoKind, SuggestedValues } from "./correctionRules";

const PAGE_SIZE = 20;

const areOpenCorrections = anyNumberOf(
  recordWith({
    status: isText,
    /** None for one of the book in every edition. */
    editionId: orNull(isText),
  }),
);

/**
 * MyCorrection is derived from this check, so a key changed here changes the type too. A suggested
 * value is a text, a whole number or a list of texts, such as the authors.
 */
const isMyCorrection = recordWith({
  ...CATALOG_ITEM,
  title: isText,
  status: isText,
  /** By the name of the field. */
  suggested: mapOf(either(either(isText, isWhole), anyNumberOf(isText))),
  decisions: orNull(mapOf(isText)),
  reason: orNull(isText),
  work_id: isText,
});
/** A suggestion that the reader has sent, and what became of it. */
export type MyCorrection = Checked<typeof isMyCorrection>;

export interface NewCorrection {
  workId: string;
  copyId: string | null;
  suggested: SuggestedValues;
  note: string | null;
  /**
   * Has to stay the same when a suggestion is sent again, or the repeat counts as another one and
   * is refused.
   */
  requestKey: string;
}

/** The reader's suggestions that aren't decided. */
export async function getOpenCorrections(workId: string) {
  try {
    const reply = await invoke<unknown>({ action: "correction-state", workId });
    // The type given to invoke proves nothing at run time. This message isn't shown to the reader,
    // since the catch below replaces it.
    if (!areOpenCorrections(reply)) throw new Error("Invalid open corrections");
    return reply;
  } catch (failure) {
    // invoke has already put the failure into words. A known text is kept, and anything else
    // becomes the text for loading instead of the general one about covers.
    throw toCoverError(failure, undefined, i18n.t("book.corrections.errors.load"));
  }
}

export function getMyCorrectionsPage(cursor: CatalogCursor | null = null, limit = PAGE_SIZE) {
  const fallback = i18n.t("book.corrections.errors.loadMine");
  return getCatalogPage("corrections-page", isMyCorrection, cursor, limit, fallback);
}

/** Sends a suggestion with the photos that prove it, each as the base64 text of a JPEG file. */
export async function submitCorrection(
  correction: NewCorrection,
  photos: Readonly<Partial<Record<CorrectionPhotoKind, string>>>,
  kinds: readonly CorrectionPhotoKind[],
  signal?: AbortSignal,
): Promise<void> {
  // Photos that can't be used end the send here, before a correction is begun.
  const images = prepareEvidence(photos, kinds);
  if (images === "tooLarge") throw new Error(i18n.t("book.covers.imageTooLarge"));
  if (images === "invalid") throw new Error(i18n.t("book.corrections.errors.send"));

  try {
    await sendCoverEvidence(
      images,
      async (ownSignal) => {
        const begun = await invoke<BegunCorrection>(
          { action: "begin-correction", ...correction },
          ownSignal,
        );
        // The id is repeated as submissionId, the name that covers use for it.
        return { ...begun, submissionId: begun.correctionId };
      },
      (correctionId, ownSignal) => invoke({ action: "finish-correction", correctionId }, ownSignal),
      { signal },
    );
  } catch (failure) {
    // If the caller has stopped the send, the text comes from the reason of its signal and not
    // from the failure.
    throw toCoverError(failure, signal, i18n.t("book.corrections.errors.send"));
  }
}

interface BegunCorrection {
  correctionId: string;
  status: string;
  uploads: EvidenceUpload[];
}
