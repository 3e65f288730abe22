import { useState } from "react";

import { unfinishBook, type UnfinishResult } from "@/library/unfinish";
import { useAction } from "@/ui/hooks";

import type { PageState } from "../usePageData";

/** Takes back the newest finish, after a question when something would be lost with it. */
export function useUnfinish({ workId, data, showSaved }: PageState, onDone: () => void) {
  const [question, setQuestion] = useState<UnfinishResult | null>(null);
  // It was about the finish that the page showed.
  if (question && data.status !== "finished") setQuestion(null);
  const { run, error, clearError } = useAction(async (isConfirmed: boolean) => {
    setQuestion(null);
    try {
      const result = await unfinishBook(workId, isConfirmed ? question : null);
      if (!result.isDone) return setQuestion(result);
      onDone();
    } finally {
      // Also after a refusal: an earlier try may have arrived.
      void showSaved();
    }
  });
  return { question, error, clearError, run, closeQuestion: () => setQuestion(null) };
}
