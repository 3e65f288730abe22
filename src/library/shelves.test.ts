import { searchCatalogBooks } from "@/catalog/catalogSearch";

import { addFriends, addReader, type Reader, signInAs, sql } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import { createBookList, getBookListBooks } from "./bookLists";
import { addOwnedCopy } from "./copies";
import { addBookFavorites, getFavoriteBooksOf, getFavoriteWorkIds } from "./favorites";
import { setReadingStatus } from "./readingStatus";
import { getShelfLabel, getShelfStates, getShelfStatesForWorks } from "./shelfStates";
import {
  getAllBooks,
  getBookPageCounts,
  getCollection,
  getCurrentlyReading,
  getFinished,
  getLibraryCounts,
  getLibraryStats,
  getStopped,
  getWishlist,
} from "./shelves";
import { saveWishlistEntry } from "./wishlist";

const SAVED = { wantsToOwn: true, editionId: null, editionNote: null };

async function addBook(title: string, ...authors: string[]): Promise<string> {
  const work = await addWork({ title });
  for (const [position, name] of authors.entries()) {
    const author = await insert("authors", { name });
    await insert("work_authors", { work_id: work.id, author_id: author.id, position });
  }
  return work.id;
}

const titlesOf = async (books: Promise<{ title: string }[]>) =>
  (await books).map((book) => book.title);

/** A library with one book in each place, and a favourite that is in none. */
async function fillLibrary(reader: Reader) {
  await signInAs(reader);
  const ids = {
    emma: await addBook("Émma 100%", "Jane Austen", "Ann Editor"),
    kim: await addBook("Kim", "Rudyard Kipling"),
    walden: await addBook("Walden", "Henry Thoreau"),
    beowulf: await addBook("Beowulf"),
    dracula: await addBook("Dracula", "Bram Stoker"),
    favorite: await addBook("Candide", "Voltaire"),
  };
  await setReadingStatus(ids.emma, "finished");
  await addOwnedCopy({ workId: ids.emma });
  await addOwnedCopy({ workId: ids.emma });
  await setReadingStatus(ids.kim, "did_not_finish");
  await saveWishlistEntry(ids.walden, SAVED);
  await addOwnedCopy({ workId: ids.beowulf });
  await setReadingStatus(ids.dracula, "reading");
  await addBookFavorites([ids.favorite]);
  await addBookFavorites([ids.emma]);
  return ids;
}

test("every shelf holds its books, and the counts agree", async () => {
  const reader = await addReader();
  const ids = await fillLibrary(reader);

  expect(await getCollection(null, 0)).toMatchObject([
    { title: "Beowulf", authors: [], coverUrl: null, status: "not_started", copyCount: 1 },
    { title: "Émma 100%", authors: ["Jane Austen", "Ann Editor"], copyCount: 2 },
  ]);
  expect(await titlesOf(getCollection("not_started", 0))).toEqual(["Beowulf"]);
  expect(await getWishlist(0)).toMatchObject([{ title: "Walden", wantsToOwn: true }]);
  expect(await getFinished(0)).toMatchObject([
    { title: "Émma 100%", lastFinishedPrecision: "day", timesFinished: 1 },
  ]);
  expect(await getStopped(0)).toMatchObject([{ title: "Kim", status: "did_not_finish" }]);
  expect(await titlesOf(getCurrentlyReading())).toEqual(["Dracula"]);
  expect(await titlesOf(getAllBooks(null, 0, { isFavoritesOnly: true }))).toEqual([
    "Émma 100%",
    "Candide",
  ]);
  expect(await titlesOf(getAllBooks(null, 0))).toEqual([
    "Dracula",
    "Beowulf",
    "Walden",
    "Kim",
    "Émma 100%",
  ]);
  expect(await titlesOf(getAllBooks(null, 0, { isGroupedByPlace: true }))).toEqual([
    "Dracula",
    "Beowulf",
    "Walden",
    "Émma 100%",
    "Kim",
  ]);
  expect(await getLibraryCounts()).toEqual({
    all: 5,
    reading: 1,
    collection: 2,
    wishlist: 1,
    finished: 1,
    stopped: 1,
    favorites: 2,
  });
  expect(await getLibraryStats()).toEqual({ booksFinished: 1, booksFinishedThisYear: 1 });

  // A book that is being read again was finished all the same.
  await setReadingStatus(ids.emma, "reading");
  expect(await titlesOf(getFinished(0))).toEqual(["Émma 100%"]);
  expect(await getLibraryCounts()).toMatchObject({ reading: 2, finished: 1 });

  const states = await getShelfStatesForWorks(Object.values(ids));
  expect([...states].map(([, state]) => getShelfLabel(state))).toEqual([
    "reading",
    "stopped",
    "saved",
    "owned",
    "reading",
  ]);
});

describe("a library", () => {
  beforeAll(async () => void (await fillLibrary(await addReader())));

  test.each([
    [{ query: " emma " }, ["Émma 100%"]],
    [{ query: "kipl" }, ["Kim"]],
    [{ query: "100%" }, ["Émma 100%"]],
    [{ query: "%" }, []],
    [{ query: "emma kipling" }, []],
    [{ query: "  " }, ["Dracula", "Beowulf", "Walden", "Kim", "Émma 100%"]],
    [{ sort: "title" }, ["Beowulf", "Dracula", "Émma 100%", "Kim", "Walden"]],
    [{ sort: "author" }, ["Dracula", "Walden", "Émma 100%", "Kim", "Beowulf"]],
    [{ sort: "author", query: "en" }, ["Walden", "Émma 100%"]],
  ] as const)("looked through for %j", async (options, titles) => {
    expect(await titlesOf(getAllBooks(null, 0, options))).toEqual(titles);
  });
});

test("what the catalog's search finds, the search of one's own books finds too", async () => {
  await signInAs(await addReader());
  const workId = await addBook("L'Étranger, Catch-22", "Albert Camus");
  await sql("update public.works set subtitle = 'Lord of the Rings' where id = $1", [workId]);
  await insert("editions", {
    work_id: workId,
    isbn_13: "9780141439587",
    source: "open_library",
    status: "verified",
  });
  await addOwnedCopy({ workId });
  await addOwnedCopy({ workId: await addBook("Another book", "Albert Camus") });
  const listId = await createBookList("Winter", [workId]);

  for (const query of [
    "letranger camus",
    "camus  étran",
    "catch 22",
    "the lord of",
    "978-0-14-143958-7",
    "0141439580",
  ]) {
    expect([
      query,
      (await searchCatalogBooks(query)).map((book) => book.workId),
      (await getCollection(null, 0, undefined, { query })).map((book) => book.workId),
      (await getBookListBooks(listId, 0, 60, { query })).map((book) => book.workId),
    ]).toEqual([query, [workId], [workId], [workId]]);
  }
});

test("others see what the reader shows them", async () => {
  const [ada, ben] = (await addFriends(2)) as [Reader, Reader];
  const stranger = await addReader();
  await fillLibrary(ada);
  const draft = await addWork({ title: "My draft", status: "pending", source: "user" });
  await sql("update public.works set submitted_by = $1 where id = $2", [ada.id, draft.id]);
  await addOwnedCopy({ workId: draft.id });
  await addBookFavorites([draft.id]);
  expect(await titlesOf(getCollection(null, 0))).toContain("My draft");

  const seenNow = async () => [
    await titlesOf(getCollection(null, 0, ada.id)),
    await titlesOf(getWishlist(0, ada.id)),
    await titlesOf(getCurrentlyReading(ada.id)),
    (await getFavoriteBooksOf(ada.id, 0)).total,
    (await getLibraryStats(ada.id)).booksFinished,
  ];
  const nothing = [[], [], [], 0, 0];

  await signInAs(ben);
  expect(await seenNow()).toEqual([["Beowulf", "Émma 100%"], ["Walden"], ["Dracula"], 2, 1]);
  // An open shelf doesn't tell what the closed part of the profile is about.
  const owned = async () => (await getCollection(null, 0, ada.id)).map((book) => book.status);
  expect(await owned()).toEqual(["not_started", "finished"]);
  await sql("update public.profiles set finished_visibility = 'only_me' where id = $1", [ada.id]);
  expect(await owned()).toEqual(["not_started", "not_started"]);
  expect(await getCollection("finished", 0, ada.id)).toEqual([]);
  await signInAs(stranger);
  expect(await seenNow()).toEqual(nothing);
  await sql("update public.profiles set saved_visibility = 'everyone' where id = $1", [ada.id]);
  expect(await seenNow()).toEqual([[], ["Walden"], [], 0, 0]);
  await insert("blocks", { blocker_id: ada.id, blocked_id: stranger.id });
  expect(await seenNow()).toEqual(nothing);
});

test("a copy's cover, or a chosen one, stands on its reader's own shelves only", async () => {
  const [ada, ben] = (await addFriends(2)) as [Reader, Reader];
  const { id: work_id } = await addWork();
  const edition = await insert("editions", { work_id, source: "open_library", status: "verified" });
  const addCover = (image_url: string, edition_id: string | null = null) =>
    insert("covers", { work_id, edition_id, image_url });
  await addCover("common");
  await addCover("edition", edition.id);
  const picked = await addCover("picked", edition.id);
  const chosen = await addCover("chosen");

  await signInAs(ada);
  await setReadingStatus(work_id, "finished");
  const shown = async () => [
    (await getFinished(0))[0]?.coverUrl,
    (await getAllBooks(null, 0))[0]?.coverUrl,
  ];
  const addCopy = (values: object) =>
    insert("owned_copies", { user_id: ada.id, work_id, ...values });

  expect(await shown()).toEqual(["common", "common"]);
  await addCopy({ edition_id: edition.id });
  expect(await shown()).toEqual(["edition", "edition"]);
  await addCopy({ cover_selection: "selected", cover_id: picked.id });
  expect(await shown()).toEqual(["picked", "picked"]);
  await addCopy({ cover_selection: "none" });
  expect(await shown()).toEqual([null, null]);
  await insert("work_cover_choices", { user_id: ada.id, work_id, cover_id: chosen.id });
  expect(await shown()).toEqual(["chosen", "chosen"]);
  await signInAs(ben);
  expect(await getFinished(0, ada.id)).toMatchObject([{ coverUrl: "common" }]);
});

test("a book's new name and its end in the catalog reach every library", async () => {
  const reader = await addReader();
  const ids = await fillLibrary(reader);
  await sql("update public.works set title = 'Kim of Lahore' where id = $1", [ids.kim]);
  expect(await titlesOf(getAllBooks(null, 0, { query: "lahore" }))).toEqual(["Kim of Lahore"]);
  await sql("delete from public.works where id = any ($1)", [[ids.kim, ids.emma]]);
  expect(await getLibraryCounts()).toMatchObject({ all: 3, collection: 1, favorites: 1 });
  await sql("delete from auth.users where id = $1", [reader.id]);
});

test("more favourites and page counts than one request gives arrive all and once", async () => {
  const reader = await addReader();
  await sql(
    `with added as (
       insert into public.works (title, source, status)
       select 'Volume ' || n, 'open_library', 'verified' from generate_series(1, 1001) n
       returning id
     ),
     printed as (
       insert into public.editions (work_id, page_count, source, status)
       select id, 100, 'open_library', 'verified' from added
     )
     insert into public.book_favorites (user_id, work_id, created_at)
     select $1, id, '2024-05-01' from added`,
    [reader.id],
  );
  await signInAs(reader);
  const workIds = await getFavoriteWorkIds();
  expect(new Set(workIds).size).toBe(1001);
  expect((await getBookPageCounts(workIds)).size).toBe(1001);
});

test("works of Open Library are found by their key in either form", async () => {
  await signInAs(await addReader());
  const key = `OL${Math.floor(Math.random() * 1e12)}W`;
  const work = await addWork({ open_library_work_id: key });
  await setReadingStatus(work.id, "not_started");
  const states = await getShelfStates([key, `/works/${key}`, "OL1W"]);
  expect([...states]).toEqual([[key, { status: "not_started", isOwned: false, isSaved: false }]]);
  expect(getShelfLabel(states.get(key))).toBeNull();
});
