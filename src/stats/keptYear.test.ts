import { renderHook } from "@testing-library/react-native";

import { signOut } from "@/account/signOut";

import { useKeptYear } from "./keptYear";
import { parseReadingStats } from "./parsing";

const thisYear = new Date().getFullYear();

test("a reader's last known goal shows at once, to nobody else and for no other year", async () => {
  const goalShownTo = (readerId: string, read?: ReturnType<typeof parseReadingStats>) =>
    renderHook(() => useKeptYear(readerId, read)).result.current?.goal;
  const year = parseReadingStats({ year: thisYear, isMe: true, goal: 12 });

  expect(goalShownTo("ada")).toBeUndefined();
  expect(goalShownTo("ada", year)).toBe(12);
  expect(goalShownTo("ada")).toBe(12);
  expect(goalShownTo("ben")).toBeUndefined();

  await signOut();
  expect(goalShownTo("ada")).toBeUndefined();

  goalShownTo("ada", parseReadingStats({ year: thisYear - 1, isMe: true, goal: 9 }));
  expect(goalShownTo("ada")).toBeUndefined();
});
