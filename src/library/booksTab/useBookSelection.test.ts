/*
 * Tests the selection hook through a small page object that makes changes and reads back the count
 * and the message. The cases cover when a selection ends by itself, the limit of 200 books, and
 * answers that arrive after their selection was stopped. Books are gathered from memory, unless a
 * test passes a `gather` of its own.
 */
import { act, renderHook } from "@testing-library/react-native";

import type { LibraryBook } from "../books";
import type { ShelfOrder } from "../shelfOrder";
import { useBookSelection } from "./useBookSelection";

/**
 * More than the 200 that may be selected, so that picking all runs into the limit.
 */
const books = Array.from({ length: 230 }, (_, number): LibraryBook => {
  const title = `Tale ${number}`;
  return { workId: title, title, authors: [], coverUrl: null, status: "not_started" };
});
const [first, second] = books as [LibraryBook, LibraryBook];
const place: ShelfOrder = { books, hasMore: false };

function startSelection(gather: () => Promise<ShelfOrder | null> = () => Promise.resolve(place)) {
  const { result } = renderHook(() => useBookSelection(gather));
  return {
    do: (change: (selecting: typeof result.current) => unknown) =>
      act(async () => {
        // `result.current` is read anew for each change, so that a step works with what the last
        // render returned.
        await change(result.current);
      }),
    getCount: () => result.current.selection?.size ?? null,
    getMessage: () => result.current.message,
  };
}

test("selecting ends with the last book only if it began with one", async () => {
  const page = startSelection();
  await page.do(({ start }) => start(first));
  await page.do(({ toggle }) => toggle(second));
  expect(page.getCount()).toBe(2);
  // Both toggles run before the next render, so the second must build on the outcome of the first:
  // 2, then 1, then 0 books, which ends the selection.
  await page.do(({ toggle }) => [first, second].forEach(toggle));
  expect(page.getCount()).toBeNull();

  await page.do(({ start }) => start());
  // Adds and removes the same book. The count is 0 rather than null, as this selection began
  // empty.
  await page.do(({ toggle }) => [first, first].forEach(toggle));
  expect(page.getCount()).toBe(0);
});

test("no more than 200 books are selected, and the reader is told", async () => {
  const page = startSelection();
  // This book lies beyond the first 200, yet the count must stop at 200 with it.
  await page.do(({ start }) => start(books[220]));
  await page.do(({ pickAll }) => pickAll());
  expect([page.getCount(), page.getMessage()]).toEqual([200, expect.stringContaining("200 books")]);

  await page.do(({ toggle }) => toggle(first));
  expect([page.getCount(), page.getMessage()]).toEqual([199, null]);
});

test("books gathered for a selection that has ended are not selected in the next", async () => {
  let arrive = (_place: ShelfOrder) => {};
  const page = startSelection(() => new Promise((resolve) => (arrive = resolve)));
  await page.do(({ start }) => start());
  // Not awaited, since the promise stays open until `arrive` is called and the step would never
  // end.
  await page.do(({ pickAll }) => void pickAll());
  await page.do(({ stop }) => stop());
  await page.do(({ start }) => start(first));
  // Comes after the stop and the new start, so only the book of the new selection may count.
  await page.do(() => arrive(place));
  expect(page.getCount()).toBe(1);
});
