import { useEffect, useRef, useState } from "react";

import {
  getShelfLabel,
  getShelfStates,
  getShelfStatesForWorks,
  toCatalogWorkId,
} from "@/library/shelfStates";

import { cleanIsbn, toIsbn13 } from "../isbn";
import { findCatalogBookByIsbn, lookUpMissingBook } from "../missingBooks";
import { lookUpIsbn } from "../openLibrary";
import {
  lookUpAfterRejection,
  lookUpScannedIsbn,
  type ScanLookupServices,
  type ScanLookupStep,
  type ScanResult,
} from "./scanLookup";

type Lookup =
  | { status: "loading"; isbn: string; step?: ScanLookupStep }
  | { status: "done"; isbn: string; result: ScanResult }
  | { status: "error"; isbn: string; error: unknown };

export type ScanLookupState = { status: "empty" | "incomplete" | "invalid" } | Lookup;

/** Typing goes on for a moment after an ISBN is complete. */
const TYPING_PAUSE_MS = 300;

const services: ScanLookupServices = {
  findCatalogBook: findCatalogBookByIsbn,
  lookUpOpenLibrary: lookUpIsbn,
  lookUpMissingBook,
  async shelfForWork(workId) {
    return getShelfLabel((await getShelfStatesForWorks([workId])).get(workId));
  },
  async shelfForOpenLibraryWork(workKey) {
    return getShelfLabel((await getShelfStates([workKey])).get(toCatalogWorkId(workKey)));
  },
};

/** Looks up the ISBN in the text, once the text is one. */
export function useScanLookup(text: string) {
  const cleaned = cleanIsbn(text);
  const isbn = toIsbn13(cleaned);
  const [lookup, setLookup] = useState<Lookup | null>(null);
  const [attempt, setAttempt] = useState(0);
  const running = useRef<AbortController>(null);

  /** Starts a look-up in place of the one before, whose late answer is then dropped. */
  function begin(lookedUp: string) {
    running.current?.abort();
    const { signal } = (running.current = new AbortController());
    const show = (next: Lookup) => {
      if (!signal.aborted) setLookup(next);
    };
    return {
      signal,
      showStep: (step: ScanLookupStep) => show({ status: "loading", isbn: lookedUp, step }),
      showResult: (result: Promise<ScanResult>) =>
        result.then(
          (found) => show({ status: "done", isbn: lookedUp, result: found }),
          (error: unknown) => show({ status: "error", isbn: lookedUp, error }),
        ),
    };
  }

  useEffect(() => {
    if (!isbn) return;
    const timer = setTimeout(() => {
      const { signal, showStep, showResult } = begin(isbn);
      void showResult(lookUpScannedIsbn(isbn, services, signal, showStep));
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      running.current?.abort();
    };
  }, [isbn, attempt]);

  return {
    state: getState(cleaned, isbn, lookup),
    retry() {
      setLookup(null);
      setAttempt((last) => last + 1);
    },
    /** Open Library's match isn't the reader's book. */
    rejectOpenLibrary() {
      if (lookup?.status !== "done" || lookup.isbn !== isbn) return;
      if (lookup.result.kind !== "open_library") return;
      const { openLibraryEditionId } = lookup.result.preview;
      const { showStep, showResult } = begin(isbn);
      void showResult(lookUpAfterRejection(isbn, openLibraryEditionId, services, showStep));
    },
  };
}

function getState(cleaned: string, isbn: string | null, lookup: Lookup | null): ScanLookupState {
  if (!cleaned) return { status: "empty" };
  if (isbn) return lookup?.isbn === isbn ? lookup : { status: "loading", isbn };
  // Ten characters may still become an ISBN-13, which begins with 97.
  const isComplete = cleaned.length === 10 && !cleaned.startsWith("97");
  return { status: isComplete || cleaned.length >= 13 ? "invalid" : "incomplete" };
}
