import { act, renderHook, waitFor } from "@testing-library/react-native";

import { holdAnswers } from "../../../local/testing/network";
import { addReader, signInAs } from "../../../local/testing/readers";
import { addWork } from "../../../supabase/tests/rows";
import { createBookList, getMyBookLists, type ListBook, setBookListOrder } from "../bookLists";
import { useListOrder } from "./useListOrder";

jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));
afterEach(() => jest.restoreAllMocks());

/** A list of the books A to D, open on its page. */
async function openList() {
  await signInAs(await addReader());
  const titles = ["A", "B", "C", "D"];
  const works = await Promise.all(titles.map((title) => addWork({ title })));
  const listId = await createBookList(
    "Winter",
    works.map(({ id }) => id),
  );

  const { result } = renderHook(() => useListOrder(listId));
  const getBooks = () => result.current.books ?? [];
  const toTitles = (books: readonly ListBook[]) => books.map(({ title }) => title).join("");
  await waitFor(() => expect(getBooks()).toHaveLength(4));
  return {
    listId,
    page: result,
    getShown: () => toTitles(getBooks()),
    getSaved: async () => {
      const [list] = await getMyBookLists();
      return list?.workIds.map((id) => titles[works.findIndex((work) => work.id === id)]).join("");
    },
    arrange: (order: string) =>
      act(() =>
        result.current.arrange(
          order.split("").flatMap((title) => getBooks().filter((book) => book.title === title)),
        ),
      ),
    remove: (title: string) =>
      act(() =>
        result.current.remove(getBooks().find((book) => book.title === title)?.workId ?? ""),
      ),
    settle: () => waitFor(() => expect(result.current.isSaving).toBe(false)),
  };
}

test("removals and moves made while an earlier one is being saved all count", async () => {
  const list = await openList();
  const answers = holdAnswers("remove_books_from_list");
  list.remove("B");
  list.remove("C");
  list.arrange("DA");
  expect(list.getShown()).toBe("DA");
  await answers.release();
  await list.settle();
  expect([list.getShown(), await list.getSaved()]).toEqual(["DA", "DA"]);
});

test("an answer from before a move covers neither it nor the next one", async () => {
  const list = await openList();
  const answers = holdAnswers("get_book_list_books");
  let reloading = Promise.resolve();
  act(() => {
    reloading = list.page.current.reload();
  });
  list.arrange("BACD");
  await list.settle();
  await answers.release();
  await act(() => reloading);
  expect(list.getShown()).toBe("BACD");
  list.arrange("BADC");
  await list.settle();
  expect([list.getShown(), await list.getSaved()]).toEqual(["BADC", "BADC"]);
});

test("a refused order gives way to the one that the backend holds", async () => {
  const list = await openList();
  const [first, ...others] = (await getMyBookLists())[0]?.workIds ?? [];
  await act(() => setBookListOrder(list.listId, [...others, first ?? ""]));

  jest.spyOn(globalThis, "fetch").mockRejectedValueOnce(new TypeError("Failed to fetch"));
  list.arrange("DCBA");
  await list.settle();
  expect(list.page.current.saveError).toContain("Couldn't save the new order");
  await waitFor(() => expect(list.getShown()).toBe("BCDA"));
});
