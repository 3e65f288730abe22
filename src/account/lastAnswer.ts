import { useEffect, useState } from "react";

import { isRecord } from "@/backend/readers";
import { createSetting } from "@/backend/store";

import { onSignedOut } from "./signOut";

interface LastAnswer<Value> {
  readerId: string;
  value: Value | null;
}

/**
 * For what stands above a page's content but is read later than that: coming in then, it would push all
 * else down. The hook gives what was read, and until then what this reader last had on this device.
 * Both are undefined while there is no answer, and null where there is nothing to show.
 */
export function createLastAnswer<Value>(key: string, parse: (stored: unknown) => Value | null) {
  const lastAnswer = createSetting<LastAnswer<Value> | null>(
    key,
    (text) => parseAnswer(text, parse),
    null,
  );
  // The next reader on this phone must not see it.
  onSignedOut(() => lastAnswer.set(null));

  return function useLastAnswer(
    readerId: string,
    read: Value | null | undefined,
  ): Value | null | undefined {
    const [last] = useState(lastAnswer.get);
    useEffect(() => {
      if (read !== undefined) lastAnswer.set({ readerId, value: read });
    }, [readerId, read]);

    if (read !== undefined) return read;
    return last?.readerId === readerId ? last.value : undefined;
  };
}

function parseAnswer<Value>(
  text: string,
  parse: (stored: unknown) => Value | null,
): LastAnswer<Value> | null {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    return null;
  }
  if (!isRecord(answer) || typeof answer.readerId !== "string") return null;
  const { readerId } = answer;
  if (answer.value === null) return { readerId, value: null };
  const value = parse(answer.value);
  return value === null ? null : { readerId, value };
}
