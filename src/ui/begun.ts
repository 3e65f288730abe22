import { useState } from "react";

/** By what each is for. They outlast their form, which is gone whenever its page is out of sight. */
const begunValues = new Map<string, unknown>();

export function hasBegun(key: string): boolean {
  return begunValues.has(key);
}

/** The keys that begin with `start` and have something begun. */
export function listBegun(start: string): string[] {
  return [...begunValues.keys()].filter((key) => key.startsWith(start));
}

/** What a reader fills in for `key`, until it is saved or given up. */
export function useBegun<Value>(key: string, start: () => Value) {
  const [value, setValue] = useState(() =>
    begunValues.has(key) ? (begunValues.get(key) as Value) : start(),
  );

  return {
    value,
    change(next: Value): void {
      begunValues.set(key, next);
      setValue(next);
    },
    forget: () => begunValues.delete(key),
  };
}

/** The same for a single text. */
export function useBegunText(key: string, initial: string) {
  const { value: text, change, forget } = useBegun(key, () => initial);

  return {
    text,
    change,
    forget,
    /** Takes away what was sent, and keeps what has been typed behind it since. */
    removeStart(sent: string): void {
      const newest = (begunValues.get(key) as string | undefined) ?? "";
      change(newest.startsWith(sent) ? newest.slice(sent.length).trimStart() : newest);
      if (newest === sent) forget();
    },
  };
}
