import { useState } from "react";

/**
 * A form whose typed values the page keeps: they stay while its section moves, is gone for a moment or
 * gets newer data. A field that the reader hasn't touched follows `initial`.
 */
export function useKeptForm<Values extends object>(initial: Values) {
  const [typed, setTyped] = useState<Partial<Values>>({});
  const values: Values = { ...initial, ...typed };
  return {
    values,
    change: (changes: Partial<Values>) => setTyped((last) => ({ ...last, ...changes })),
    isDirty: JSON.stringify(values) !== JSON.stringify(initial),
    /** Forgets what was typed. */
    clear: () => setTyped({}),
  };
}
