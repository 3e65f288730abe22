import { useState } from "react";

import { addUpdate, logReadingProgress } from "@/library/progress";
import { getProgressTotal, type ProgressUnit, type ProgressUpdate } from "@/library/progressRules";
import { useUnsavedChanges } from "@/ui/drafts";
import { useAction } from "@/ui/hooks";
import { useSendOnce } from "@/ui/useSendOnce";

import { useKeptForm } from "../useKeptForm";
import type { PageState } from "../usePageData";
import {
  getProgressUnit,
  type ProgressForm,
  readProgressForm,
  toProgressInput,
  toTotalInput,
} from "./progressForm";

interface ProgressOptions {
  /** Of the reader's copy, else of the edition that the page shows. */
  knownPages: number | null;
  /** The read that a status just chosen begins has to be there first. */
  whenStatusSaved: () => Promise<unknown> | undefined;
}

/** How far the reader is with the book that they are reading, and the form in which they say so. */
export function useProgress(
  { workId, data, showSaved }: PageState,
  { knownPages, whenStatusSaved }: ProgressOptions,
) {
  const progress = data.progress ?? null;
  const total = getProgressTotal(progress, knownPages);
  const loggedUnit = progress ? getProgressUnit(progress) : "page";
  const [isEditing, setIsEditing] = useState(false);
  const [wasEdited, setWasEdited] = useState(false);
  const [unit, setUnit] = useState<ProgressUnit>("page");
  const [hasReachedEnd, setHasReachedEnd] = useState(false);

  const form = useKeptForm<Omit<ProgressForm, "unit">>({
    value: progress && unit === loggedUnit ? toProgressInput(progress) : "",
    total: toTotalInput(unit, progress, total.totalPages),
  });
  useUnsavedChanges(isEditing && form.isDirty);

  function close() {
    setIsEditing(false);
    setHasReachedEnd(false);
    form.clear();
  }

  const logOnce = useSendOnce((id, update: ProgressUpdate) =>
    logReadingProgress(workId, update, id),
  );
  const saving = useAction(async () => {
    const typed = readProgressForm({ unit, ...form.values });
    await whenStatusSaved();
    try {
      await logOnce(typed);
    } catch (error) {
      // The read may have ended on another device.
      void showSaved();
      throw error;
    }
    close();
    setHasReachedEnd(typed.isAtEnd);
    void showSaved({ progress: progress && addUpdate(progress, typed) });
  });

  return {
    progress,
    total,
    isEditing,
    /** The form has been open on this page. */
    wasEdited,
    unit,
    form,
    saving,
    hasReachedEnd,
    close,
    open() {
      if (!isEditing) setUnit(loggedUnit);
      saving.clearError();
      setIsEditing(true);
      setWasEdited(true);
    },
    changeUnit(next: ProgressUnit) {
      if (next === unit) return;
      setUnit(next);
      form.clear();
      form.change({ value: "" });
      saving.clearError();
    },
    closeEndQuestion: () => setHasReachedEnd(false),
  };
}
