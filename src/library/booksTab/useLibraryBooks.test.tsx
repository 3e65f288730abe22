/*
 * Runs the library hook against a local database with one signed-in reader, and holds back or
 * loses chosen network answers to force awkward timing. The tests check that late answers are
 * dropped, that shown books outlast a failure, that places are remembered, and that waiting for a
 * card comes to an end. `showBooks` gives most of them the same start: the first page, fully
 * loaded.
 */
import { act, renderHook, waitFor } from "@testing-library/react-native";

import { holdAnswers, loseAnswers } from "../../../local/testing/network";
import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { DEFAULT_LIBRARY_FILTERS, type LibraryPlace } from "../places";
import { useLibraryBooks } from "./useLibraryBooks";

// Jest moves this call above the imports, so the factory has to load the replacement module
// itself.
jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));

// The reader owns 70 books: a full first page of 60, and 10 more for the second. They are written
// once and only read by the tests.
beforeAll(async () => {
  const reader = await addReader();
  await sql(
    `with tales as (
       insert into public.works (title, status, source)
       select 'Tale ' || number, 'verified', 'library_catalog' from generate_series(1, 70) as number
       returning id
     )
     insert into public.owned_copies (user_id, work_id) select $1, id from tales`,
    [reader.id],
  );
  await signInAs(reader);
});
// Keeps answers that a failed test left lost from spilling over into the next one.
afterEach(() => jest.restoreAllMocks());

function placeOf(place: LibraryPlace, query = "") {
  return { place, listId: null, filters: DEFAULT_LIBRARY_FILTERS, query, isGrouped: false };
}

/** The books as a page that stays in front would show them. */
async function showBooks() {
  // Query and place are props, so that `rerender` can search or change place within the same
  // mounted hook and its state carries over.
  const view = renderHook(
    ({ query, place = "all" }: { query: string; place?: LibraryPlace }) =>
      useLibraryBooks("", placeOf(place, query), false),
    { initialProps: { query: "" } },
  );
  const getTitles = () => view.result.current.items?.map((book) => book.title);
  await waitFor(() => expect(getTitles()).toHaveLength(60));
  // Ends once the rest is there too.
  await act(() => view.result.current.reload("pull"));
  return { ...view, getTitles };
}

test("books that arrive late don't cover those of a newer search", async () => {
  const { rerender, getTitles } = await showBooks();
  const answers = holdAnswers("Tale 11");
  rerender({ query: "Tale 11" });
  // Makes sure that the first search is really under way before the second replaces it; otherwise
  // there would be no late answer to test.
  await waitFor(() => expect(answers.count()).toBeGreaterThan(0));
  rerender({ query: "Tale 22" });
  await waitFor(() => expect(getTitles()).toEqual(["Tale 22"]));
  // The older answer arrives only now, after the newer books are shown, and must change nothing.
  await answers.release();

  expect(getTitles()).toEqual(["Tale 22"]);
});

test("books stay when others can't be had, until a new try goes well", async () => {
  const { rerender, result, getTitles } = await showBooks();
  const losing = loseAnswers("Tale 11");
  rerender({ query: "Tale 11" });
  await waitFor(() => expect(result.current.hasFailed).toBe(true));
  // All 60 earlier books are still there, although the search asked for others.
  expect(getTitles()).toHaveLength(60);

  losing.mockRestore();
  // What is selected now is what was asked for, not what is still shown.
  expect(await act(() => result.current.gather(200))).toMatchObject({
    books: [{ title: "Tale 11" }],
  });
  // A good reading clears the failure and at last puts the searched book in place of the 60.
  await act(() => result.current.reload("change"));
  expect(result.current.hasFailed).toBe(false);
  expect(getTitles()).toEqual(["Tale 11"]);
});

test("a place shows its last known books at once, and reads again all that it showed", async () => {
  const { rerender, result, getTitles } = await showBooks();
  await act(() => result.current.loadMore());
  expect(getTitles()).toHaveLength(70);
  // Kept to compare by identity below: a record that is equal but new would fail `toBe`.
  const [first] = result.current.items ?? [];
  await act(() => result.current.reload("pull"));
  expect(getTitles()).toHaveLength(70);
  // The same record, so that its row isn't drawn again.
  expect(result.current.items?.[0]).toBe(first);

  rerender({ query: "", place: "wishlist" });
  // Undefined means not read yet, while the empty list that follows means read and found empty.
  expect(getTitles()).toBeUndefined();
  await waitFor(() => expect(getTitles()).toEqual([]));
  rerender({ query: "", place: "all" });
  // Checked without waiting, so the 70 books must come from what was remembered, not from a new
  // reading.
  expect(getTitles()).toHaveLength(70);
  await act(() => result.current.reload("pull"));
  expect(getTitles()).toHaveLength(70);
});

test("books wait a moment for a card that may come above them, and no longer", async () => {
  // The card stays awaited for the whole test. `items` arrive while `shown` is held back, and
  // `shown` must still follow by itself.
  const { result } = renderHook(() => useLibraryBooks("", placeOf("all"), true));
  await waitFor(() => expect(result.current.items).toHaveLength(60));
  expect(result.current.shown).toBeUndefined();
  await waitFor(() => expect(result.current.shown).toBeDefined());
});
