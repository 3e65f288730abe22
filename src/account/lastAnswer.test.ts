import { renderHook } from "@testing-library/react-native";

import { createLastAnswer } from "./lastAnswer";

test("a device also remembers that there was nothing to show, so that nothing is waited for", () => {
  const startApp = () =>
    createLastAnswer("last-count", (stored) => (typeof stored === "number" ? stored : null));
  const countOf = (
    useLastCount: ReturnType<typeof startApp>,
    reader: string,
    read?: number | null,
  ) => renderHook(() => useLastCount(reader, read)).result.current;

  expect(countOf(startApp(), "ada")).toBeUndefined();
  for (const nothing of [null, 0]) {
    expect(countOf(startApp(), "ada", nothing)).toBe(nothing);
    expect(countOf(startApp(), "ada")).toBe(nothing);
    expect(countOf(startApp(), "ben")).toBeUndefined();
  }
});
