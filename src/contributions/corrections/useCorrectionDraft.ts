/*
 * Holds what a reader has entered for a suggestion and sets it beside what the catalog says. The
 * entries sit in one form whose key is made from the reader and the work. From them and the loaded
 * editions follow the chosen copy, its edition and the current values. Changes to entries go
 * through change, which also calls onChange, by which the caller can drop an error that no longer
 * fits.
 */
import { useState } from "react";

import { useAuth } from "@/account/AuthProvider";
import type { Book } from "@/catalog/books";
import { type Edition, getEdition } from "@/catalog/editions";
import type { OwnedCopy } from "@/library/copies";
import { useLoad, useStable } from "@/ui/hooks";
import { listBegun, useForm } from "@/ui/useForm";

import type { EvidencePhoto } from "../evidence";
import {
  type CorrectionField,
  type CorrectionPhotoKind,
  type CorrectionTexts,
  type CurrentValues,
  EDITION_FIELDS,
  getCorrectionSteps,
  getFirstStepIndex,
  isEditionField,
  isNoteField,
  toEntryText,
} from "./correctionRules";
import { getOpenCorrections } from "./corrections";

type CorrectedBook = Pick<Book, "title" | "subtitle" | "authors" | "firstPublishedYear">;

/** What is known already of what is wrong. */
export interface CorrectionPrefill {
  copyId: string;
  fields: CorrectionField[];
  draft: CorrectionTexts;
}

export interface CorrectionOptions {
  workId: string;
  book: CorrectedBook;
  copies: readonly OwnedCopy[];
  /**
   * When given, the draft has a key of its own and starts after the steps for picking and typing.
   */
  initial?: CorrectionPrefill;
}

/** What the reader has chosen, typed and photographed. */
interface Entries {
  /** Null for the first that has an edition. */
  copyId: string | null;
  /** In the order in which they were chosen. */
  fields: CorrectionField[];
  /**
   * Can hold texts of fields that are no longer chosen, since taking a field out leaves its text
   * for when it is chosen again.
   */
  texts: CorrectionTexts;
  photos: Partial<Record<CorrectionPhotoKind, EvidencePhoto>>;
  note: string;
}

interface Draft extends Entries {
  stepIndex: number;
}

/** What goes into a suggestion, beside what the catalog says now. */
export function useCorrectionDraft(
  { workId, book, copies, initial }: CorrectionOptions,
  onChange: () => void,
) {
  const readerId = useAuth().session?.user.id;
  // Copies without an edition are left out, as they have nothing to compare an entry with.
  const knownCopies = copies.filter(({ editionId }) => editionId !== null);
  // Settled on the first render and then kept. Worked out anew, the last draft begun could be
  // another one, and the form would change under the reader.
  const [key] = useState(() => {
    const keys = `correction ${readerId} ${workId}`;
    if (initial) return `${keys} ${JSON.stringify(initial)}`;
    // Whoever left the page goes on with what they had begun, wherever that was.
    return listBegun(keys).at(-1) ?? keys;
  });
  const form = useForm({ key, initial: startDraft(initial) });
  const { fields, texts, photos, note } = form.values;
  // The chosen copy may have gone since, or lost its edition.
  const copyId =
    (knownCopies.find(({ id }) => id === form.values.copyId) ?? knownCopies[0])?.id ?? null;

  // Two copies of one edition ask for it once, and sorting makes the list the same in whatever
  // order the copies come. The empty text is only for the type, as copies without an edition are
  // gone already.
  const editionIds = [...new Set(knownCopies.map(({ editionId }) => editionId ?? ""))].sort();
  const loaded = useLoad(async () => {
    // Both parts are needed: if the open corrections or a single edition can't be read, the whole
    // load fails.
    const [open, editions] = await Promise.all([
      getOpenCorrections(workId),
      Promise.all(editionIds.map(getEdition)),
    ]);
    return { open, editions };
  }, [workId, editionIds]);

  // Null until the editions have loaded, so until then the values of the edition are null too.
  function findEdition(ofCopyId: string | null): Edition | null {
    const copy = knownCopies.find(({ id }) => id === ofCopyId);
    return loaded.data?.editions.find(({ id }) => id === copy?.editionId) ?? null;
  }
  const edition = findEdition(copyId);
  const current = getCurrentValues(book, edition);

  const change = useStable((changes: Partial<Entries>) => {
    form.change(changes);
    onChange();
  });

  function chooseCopy(next: string): void {
    // Texts that still equal the old edition's values are swapped for the new one's. If 320 pages
    // were filled in and the other edition has 336, the text becomes 336, while a typed 325 stays.
    // The format is left out because toggleField doesn't fill it in.
    const nextEdition = findEdition(next);
    const nextCurrent = getCurrentValues(book, nextEdition);
    // What was only filled in from the other edition says nothing about this one.
    const filledIn = EDITION_FIELDS.filter(
      (field) => field !== "format" && texts[field] === toEntryText(current[field]),
    ).map((field) => [field, toEntryText(nextCurrent[field])]);
    // Fields of the edition are dropped when the new one isn't reviewed, since submit would refuse
    // them.
    change({
      copyId: next,
      fields: isReviewed(nextEdition) ? fields : fields.filter((field) => !isEditionField(field)),
      texts: { ...texts, ...(Object.fromEntries(filledIn) as CorrectionTexts) },
    });
  }

  function toggleField(field: CorrectionField): void {
    if (fields.includes(field)) return change({ fields: fields.filter((one) => one !== field) });
    // The field starts with what the catalog says, so that the reader only has to mend it. A text
    // entered before is kept, and a format has to be chosen.
    const isFilledIn = !isNoteField(field) && field !== "format" && !texts[field];
    change({
      fields: [...fields, field],
      texts: isFilledIn ? { ...texts, [field]: toEntryText(current[field]) } : texts,
    });
  }

  // The copyId below replaces the one in the form, which may name a copy that is gone. isWaiting
  // is undefined before the load, and a pending correction without an edition counts for whichever
  // copy is chosen.
  return {
    ...form.values,
    requestKey: form.id,
    copyId,
    loaded,
    knownCopies,
    findEdition,
    edition,
    isEditionReviewed: isReviewed(edition),
    current,
    isWaiting: loaded.data?.open.some(
      ({ status, editionId }) =>
        status === "pending" && (editionId === null || editionId === edition?.id),
    ),
    isDirty: fields.length > 0 || note.trim() !== "" || Object.keys(photos).length > 0,
    change,
    chooseCopy,
    toggleField,
    // Goes to the form directly, so a move between steps doesn't call onChange as a changed entry
    // does.
    setStepIndex: (stepIndex: number) => form.change({ stepIndex }),
    forget: form.clear,
  };
}

function startDraft(initial: CorrectionPrefill | undefined): Draft {
  const fields = initial?.fields ?? [];
  return {
    copyId: initial?.copyId ?? null,
    fields,
    texts: initial?.draft ?? {},
    photos: {},
    note: "",
    stepIndex: getFirstStepIndex(getCorrectionSteps(fields), initial !== undefined),
  };
}

/**
 * Having no edition counts as not reviewed.
 */
const isReviewed = (edition: Edition | null) => edition?.status === "verified";

/**
 * Null means either that the catalog lacks the value or that there is no edition to take it from.
 */
function getCurrentValues(book: CorrectedBook, edition: Edition | null): CurrentValues {
  return {
    page_count: edition?.pageCount ?? null,
    publisher: edition?.publisher ?? null,
    published_year: edition?.publishedYear ?? null,
    edition_title: edition?.title ?? null,
    format: edition?.format ?? null,
    title: book.title,
    subtitle: book.subtitle,
    authors: book.authors,
    first_published_year: book.firstPublishedYear,
  };
}
