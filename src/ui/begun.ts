import { useState } from "react";

/** By what each is for. They outlast their form, which is gone whenever its page is out of sight. */
const begunValues = new Map<string, unknown>();
let ownerId: string | null = null;

/** Begins anew when somebody else signs in on this device. */
export function keepBegunOf(readerId: string): void {
  if (ownerId !== null && ownerId !== readerId) begunValues.clear();
  ownerId = readerId;
}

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
