import { createLastAnswer } from "@/account/lastAnswer";
import { useThisYear } from "@/ui/now";

import { parseReadingStats } from "./parsing";
import type { ReadingStats } from "./records";

const useLastYear = createLastAnswer("quillmere.my-year", parseReadingStats);

/**
 * The reader's year, and until it is read the one that was read last on this device, if it is this one.
 * Undefined while neither is there.
 */
export function useKeptYear(
  readerId: string,
  read: ReadingStats | null | undefined,
): ReadingStats | null | undefined {
  const last = useLastYear(readerId, read);
  const thisYear = useThisYear();
  if (read !== undefined) return read;
  return last?.year === thisYear ? last : undefined;
}
