import { useEffect, useRef } from "react";

import { notifyReadingStatus, type ReadingStatus, setReadingStatus } from "@/library/readingStatus";
import { useQuickChoice } from "@/ui/hooks";

import type { PageState } from "../usePageData";

/** The reader's status with the book, shown as soon as it is chosen. */
export function useReadingStatus({ workId, data, showSaved }: PageState) {
  const newest = useRef<{ status: ReadingStatus; onSaved: () => void } | null>(null);
  const running = useRef<Promise<void> | null>(null);
  const { value, isSaving, error, clearError, choose } = useQuickChoice(data.status, save);

  async function save(status: ReadingStatus): Promise<void> {
    running.current = setReadingStatus(workId, status);
    await running.current;
    void showSaved({ status }).then(() => {
      if (newest.current?.status === status) newest.current.onSaved();
    });
  }

  // Another device may have ended the read whose timer runs on this one.
  useEffect(() => {
    if (!isSaving) notifyReadingStatus([workId], value);
  }, [workId, value, isSaving]);

  return {
    value,
    error,
    clearError,
    /** `onSaved` is for what follows: the page is up to date by then, and still shows this status. */
    choose(status: ReadingStatus, onSaved: () => void) {
      newest.current = { status, onSaved };
      choose(status);
    },
    /** For what needs the read that a status just chosen begins. */
    whenSaved: () => running.current?.catch(() => undefined),
  };
}
