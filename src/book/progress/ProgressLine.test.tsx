import { render, screen } from "@testing-library/react-native";

import type { ReadingProgress } from "@/library/progress";
import { getProgressTotal } from "@/library/progressRules";

import { ProgressLine } from "./ProgressLine";

const NOTHING_LOGGED: ReadingProgress = {
  workId: "work",
  readingId: "read",
  page: null,
  percent: null,
  recordedOn: null,
  totalPages: null,
  isTotalEstimated: true,
  minutes: null,
  totalMinutes: null,
};

test.each<[Partial<ReadingProgress>, string]>([
  [{}, "No progress logged yet."],
  [{ page: 80 }, "Page 80"],
  [{ page: 80, totalPages: 300 }, "Page 80 of about 300 · 26%"],
  [{ page: 29, totalPages: 100, isTotalEstimated: false }, "Page 29 of 100 · 29%"],
  [{ percent: 42.5, totalPages: 300 }, "42% read"],
  [{ minutes: 320 }, "5 h 20 min listened"],
  [{ minutes: 45, totalMinutes: 690 }, "45 minutes of 11 h 30 min · 6%"],
])("%j reads as %s", (logged, text) => {
  const progress = { ...NOTHING_LOGGED, ...logged };
  render(<ProgressLine progress={progress} total={getProgressTotal(progress, null)} />);
  expect(screen.getByText(text)).toBeTruthy();
});
