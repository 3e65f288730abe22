import { useRef, useState } from "react";

import { getErrorMessage } from "@/backend/errors";

/**
 * Shows a choice at once, while it is being saved. When that fails, the last saved value shows
 * again, unless the reader has chosen anew meanwhile.
 */
export function useQuickChoice<Value>(
  saved: Value,
  save: (value: Value) => Promise<void>,
  onError: (message: string | null) => void,
) {
  const [choice, setChoice] = useState<{ value: Value } | null>(null);
  const lastSaving = useRef(Promise.resolve());
  const value = choice ? choice.value : saved;

  function choose(next: Value) {
    if (next === value) return;
    const made = { value: next };
    setChoice(made);
    onError(null);
    // One after the other, or an earlier choice could be saved last.
    lastSaving.current = lastSaving.current
      .then(() => save(next))
      .catch((error: unknown) => onError(getErrorMessage(error)))
      .then(() => setChoice((newest) => (newest === made ? null : newest)));
  }
  return [value, choose] as const;
}
