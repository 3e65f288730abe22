import { useEffect, useMemo } from "react";

import { isRecord, parseJson } from "@/backend/readers";
import { createSetting } from "@/backend/store";

/** By name, each with the id of the reader who had it. */
const lastAnswers = createSetting<Record<string, unknown> | null>(
  "quillmere.last-answers",
  parseAnswers,
  null,
);

/** The next reader on this phone must not see them. */
export const forgetLastAnswers = () => lastAnswers.set(null);

/**
 * For what stands above a page's content but is read later than that: coming in then, it would push all
 * else down. The hook gives what was read, and until then what this reader last had on this device.
 * Both are undefined while there is no answer, and null where there is nothing to show.
 */
export function createLastAnswer<Value>(name: string, parse: (stored: unknown) => Value | null) {
  return function useLastAnswer(
    readerId: string,
    read: Value | null | undefined,
  ): Value | null | undefined {
    const last = useMemo(() => {
      const answer = lastAnswers.get()?.[name];
      if (!isRecord(answer) || answer.readerId !== readerId) return undefined;
      return answer.value === null ? null : (parse(answer.value) ?? undefined);
    }, [readerId]);
    useEffect(() => {
      if (read === undefined) return;
      lastAnswers.set({ ...lastAnswers.get(), [name]: { readerId, value: read } });
    }, [readerId, read]);

    return read === undefined ? last : read;
  };
}

function parseAnswers(text: string): Record<string, unknown> | null {
  const answers = parseJson(text);
  return isRecord(answers) ? answers : null;
}
