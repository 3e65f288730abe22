import { useState } from "react";

/** By what each is for. They outlast their form, which is gone whenever its page is out of sight. */
const begunTexts = new Map<string, string>();

export function hasBegunText(key: string): boolean {
  return begunTexts.has(key);
}

/** What a reader types for `key`, until it is sent or given up. */
export function useBegunText(key: string, initial: string) {
  const [text, setText] = useState(() => begunTexts.get(key) ?? initial);
  return {
    text,
    change(next: string) {
      begunTexts.set(key, next);
      setText(next);
    },
    forget: () => begunTexts.delete(key),
  };
}
