import { useState } from "react";

import { useStable } from "@/ui/hooks";

/**
 * A form whose typed values the page keeps: they stay while its section moves, is gone for a moment or
 * gets newer data. A field that the reader hasn't touched follows `initial`.
 */
export function useKeptForm<Values extends object>(initial: Values) {
  const [typed, setTyped] = useState<Partial<Values>>({});
  const values: Values = { ...initial, ...typed };
  const isStill = useStable((sent: Partial<Values>) => sent === typed);
  return {
    values,
    /** Only what the reader has touched: the rest may have been changed on another device since. */
    typed,
    /** For after a save of `sent`: whether nothing else was typed while it ran. */
    isStill,
    change: (changes: Partial<Values>) => setTyped((last) => ({ ...last, ...changes })),
    isDirty: JSON.stringify(values) !== JSON.stringify(initial),
    /** Forgets what was typed. */
    clear: () => setTyped({}),
  };
}
