import i18n from "@/backend/i18n";

import { type CatalogCursor, type CatalogItem, getCatalogPage } from "../catalogPages";
import { invoke, toCoverError } from "../coverRequests";
import { prepareEvidence } from "../evidence";
import { type EvidenceUpload, sendCoverEvidence } from "../sendEvidence";
import type { CorrectionPhotoKind, SuggestedValues } from "./correctionRules";

const PAGE_SIZE = 20;

/** A suggestion of the reader's that isn't decided. */
export interface OpenCorrection {
  status: string;
  /** None for one of the book in every edition. */
  editionId: string | null;
}

/** A suggestion that the reader has sent, and what became of it. */
export interface MyCorrection extends CatalogItem {
  title: string;
  status: string;
  suggested: SuggestedValues;
  decisions: Record<string, string> | null;
  reason: string | null;
  work_id: string;
}

export interface NewCorrection {
  workId: string;
  copyId: string | null;
  suggested: SuggestedValues;
  note: string | null;
  requestKey: string;
}

export async function getOpenCorrections(workId: string): Promise<OpenCorrection[]> {
  try {
    const reply = await invoke<unknown>({ action: "correction-state", workId });
    if (!Array.isArray(reply)) throw new Error("Invalid open corrections");
    return reply as OpenCorrection[];
  } catch (failure) {
    throw toCoverError(failure, undefined, i18n.t("book.corrections.errors.load"));
  }
}

export function getMyCorrectionsPage(cursor: CatalogCursor | null = null, limit = PAGE_SIZE) {
  const fallback = i18n.t("book.corrections.errors.loadMine");
  return getCatalogPage<MyCorrection>("corrections-page", cursor, limit, fallback);
}

/** Sends a suggestion with the photos that prove it, each as the base64 text of a JPEG file. */
export async function submitCorrection(
  correction: NewCorrection,
  photos: Readonly<Partial<Record<CorrectionPhotoKind, string>>>,
  kinds: readonly CorrectionPhotoKind[],
  signal?: AbortSignal,
): Promise<void> {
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
        return { ...begun, submissionId: begun.correctionId };
      },
      (correctionId, ownSignal) => invoke({ action: "finish-correction", correctionId }, ownSignal),
      { signal },
    );
  } catch (failure) {
    throw toCoverError(failure, signal, i18n.t("book.corrections.errors.send"));
  }
}

interface BegunCorrection {
  correctionId: string;
  status: string;
  uploads: EvidenceUpload[];
}
