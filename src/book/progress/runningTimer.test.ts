import { parseRunningTimer, startRunningTimer, toClock } from "./runningTimer";

const KEY = "quillmere.reading.timer";
const STARTED_AT = "2026-03-01T10:00:00.000Z";

test.each([
  ["no JSON", "{"],
  ["no record", "null"],
  ["no work", `{"startedAt":"${STARTED_AT}"}`],
  ["an empty work", `{"workId":"","startedAt":"${STARTED_AT}"}`],
  ["no moment", '{"workId":"a","startedAt":"soon"}'],
])("a stored text with %s is no timer", (_what, stored) => {
  expect(parseRunningTimer(stored)).toBeNull();
});

test("a timer is stored under the keys that earlier versions read", () => {
  const timed = { readerId: "b", workId: "a", title: "" };
  startRunningTimer(timed, new Date(STARTED_AT));
  expect(localStorage.getItem(KEY)).toBe(
    `{"workId":"a","startedAt":"${STARTED_AT}","readerId":"b"}`,
  );
  startRunningTimer({ ...timed, title: "E".repeat(250) }, new Date(STARTED_AT));
  const stored = localStorage.getItem(KEY) ?? "";
  expect(stored).toMatch(/^{"workId":"a","startedAt":"[^"]+","title":"E{250}","readerId":"b"}$/);
  expect(parseRunningTimer(stored)).toMatchObject({ title: "E".repeat(200), readerId: "b" });
});

test.each([
  [0, "0:00"],
  [59_999, "0:59"],
  [61_000, "1:01"],
  [3_600_000, "1:00:00"],
  [3_723_000, "1:02:03"],
])("%i ms are %s on the clock", (ms, clock) => {
  expect(toClock(ms)).toBe(clock);
});
