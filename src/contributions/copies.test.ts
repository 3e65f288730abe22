/*
 * Tests how a reader's copies are saved, read back with their covers and given up, and how a
 * proposed edition is stored. Most tests set up readers and works, sign one reader in and call the
 * functions as that reader, so results depend on who signed in last. Some rows are inserted
 * directly, others through the functions themselves. Refusals are matched by a fragment of their
 * message. One shared object of details feeds two table tests, which hold the ways of saving and
 * the question before removal to the same list.
 */
import { countBooksWithCopyDetails } from "@/library/bulkChanges";
import {
  addOwnedCopy,
  foldEditionNote,
  getMyCopies,
  type OwnedCopyChanges,
  updateOwnedCopy,
} from "@/library/copies";
import type { BookFormat } from "@/library/formats";

import { addReader, type Reader, signInAs } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import { proposeBookEdition } from "./editionProposals";
import { getCopyCoverStates, getUnownAction, saveCopyWithCover } from "./copyCovers";

/**
 * Inserts the row directly instead of through addOwnedCopy, so a test can set columns such as
 * cover_selection. The values are spread last and use column names, not the camel-case names of
 * the app.
 */
async function addCopy(reader: Reader, workId: string, values: Record<string, unknown> = {}) {
  return insert("owned_copies", { user_id: reader.id, work_id: workId, ...values });
}

test("each copy has the cover that its owner set", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const work_id = (await addWork()).id;
  const edition = await insert("editions", { work_id, status: "verified", source: "user" });
  await insert("covers", { work_id, image_url: "https://covers.test/work" });
  const own = { work_id, edition_id: edition.id, image_url: "https://covers.test/edition" };
  const cover = await insert("covers", own);
  // Ada's four copies stand in the order of the expected URLs below. Ben's copy of the same work
  // is there to show that it stays out of her list.
  await addCopy(ada, work_id);
  await addCopy(ada, work_id, { edition_id: edition.id, page_count: 300 });
  await addCopy(ada, work_id, { cover_selection: "selected", cover_id: cover.id });
  await addCopy(ada, work_id, { cover_selection: "none" });
  await addCopy(ben, work_id);

  await signInAs(ada);
  const states = await getCopyCoverStates(work_id);
  // Without an edition the work's cover is used, with one the edition's, then the cover picked by
  // id, and null where the choice is "none". Comparing the whole array also checks the order, and
  // a fifth entry would fail it.
  expect(states.map((state) => state.coverUrl)).toEqual([
    "https://covers.test/work",
    "https://covers.test/edition",
    "https://covers.test/edition",
    null,
  ]);
  // The edition's cover reaches this copy without a stored choice: the selection is still "common"
  // and no cover id is set.
  expect(states[1]).toMatchObject({ coverSelection: "common", coverId: null, pageCount: 300 });
  // A malformed id has to reject, not come back as an empty list.
  await expect(getCopyCoverStates("not an id")).rejects.toThrow("Could not complete");
});

test("a copy is saved whole, by its owner, in its edition's format", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const work_id = (await addWork()).id;
  const edition = await insert("editions", { work_id, format: "paperback", source: "user" });
  // This cover belongs to a different work, so a copy of the first work must not be able to select
  // it.
  const other = await insert("covers", {
    work_id: (await addWork()).id,
    image_url: "https://a.test",
  });
  // The copy starts with an edition note, so that the save below can show that a detail left out
  // is cleared.
  const { id } = await addCopy(ada, work_id, { edition_id: edition.id, edition_note: "First" });
  // Fills in a valid request, so that each refused save of Ada's differs from it in one value.
  const save = (
    requestKey: string,
    { pageCount = 336, format = "paperback" as BookFormat, coverId = null as string | null },
  ) => {
    // A cover id means "selected" and its absence "none", so the first save turns the copy's cover
    // off.
    const coverSelection = coverId ? "selected" : "none";
    const setting = { editionId: edition.id, coverId, coverSelection } as const;
    // The spaces around the notes are there to be trimmed: " Torn\n" is read back as "Torn". The
    // signed note is sent without isSigned, and the test expects it to come back as null.
    const details = { format, signedNote: "To Ada", notes: " Torn\n", pageCount };
    return saveCopyWithCover(work_id, id, setting, details, requestKey);
  };

  await signInAs(ada);
  await save("visit-1", {});
  expect(await getMyCopies(work_id)).toMatchObject([
    { format: "paperback", notes: "Torn", signedNote: null, editionNote: null, pageCount: 336 },
  ]);
  expect(await getCopyCoverStates(work_id)).toMatchObject([{ coverSelection: "none" }]);

  // The three refusals are a page count one above the limit, a format other than the edition's
  // paperback, and the cover of the other work.
  await expect(save("visit-3", { pageCount: 20_001 })).rejects.toThrow("from 1 to 20,000");
  await expect(save("visit-3", { format: "ebook" })).rejects.toThrow("must match the selected");
  await expect(save("visit-3", { coverId: other.id })).rejects.toThrow("Could not complete");
  // Ben repeats Ada's successful request with the same key and copy id, which must not let him
  // write to her copy.
  await signInAs(ben);
  await expect(save("visit-1", {})).rejects.toThrow("Could not complete");
});

test("a copy goes without a question only when nothing is lost with it", async () => {
  const ada = await addReader();
  const work_id = (await addWork()).id;
  // A single space is a non-empty string, so getUnownAction counts it as a note and has to ask.
  await addCopy(ada, work_id, { notes: " " });
  await addCopy(ada, work_id);
  await signInAs(ada);
  // Relies on getMyCopies returning the copies in the order in which they were added.
  const [withNotes, plain] = await getMyCopies(work_id);
  if (!withNotes || !plain) throw new Error("Copies are missing");

  // The states cover both copies, so the plain one's is found by its id.
  const [state] = (await getCopyCoverStates(work_id)).filter(({ id }) => id === plain.id);
  if (!state) throw new Error("The cover state is missing");
  expect(getUnownAction([], null)).toBe("none");
  expect(getUnownAction([plain], [state])).toBe("remove");
  expect(getUnownAction([plain], [{ ...state, coverSelection: "none" }])).toBe("confirm");
  expect(getUnownAction([withNotes], null)).toBe("confirm");
  expect(getUnownAction([{ ...plain, pageCount: 300 }], [state])).toBe("confirm");
  // Neither copy has details, but a second copy is enough for the question.
  expect(getUnownAction([plain, plain], null)).toBe("confirm");
});

// A new detail has to be named here. It must then arrive in every way in which a copy is saved.
const details: Required<OwnedCopyChanges> = {
  format: "paperback",
  isSigned: true,
  signedNote: "To Ada",
  editionNote: "First printing",
  notes: "Torn",
};

// Each row pairs a word for the test's name with a way of saving. The last two start from a bare
// copy, so every detail has to arrive through the change itself.
test.each<[string, (workId: string) => Promise<unknown>]>([
  ["added", (workId) => addOwnedCopy({ ...details, workId })],
  ["changed", async (workId) => updateOwnedCopy(await addOwnedCopy({ workId }), details)],
  [
    "changed with its cover",
    async (workId) => {
      // This way of saving also demands a cover setting and a page count. Neutral values are
      // given, since neither is among the details compared.
      const setting = { editionId: null, coverId: null, coverSelection: "common" } as const;
      const all = { ...details, pageCount: null };
      await saveCopyWithCover(workId, await addOwnedCopy({ workId }), setting, all, "visit");
    },
  ],
])("a copy that is %s keeps every detail", async (_, save) => {
  await signInAs(await addReader());
  const workId = (await addWork()).id;
  await save(workId);
  expect(await getMyCopies(workId)).toMatchObject([details]);
});

/**
 * The format is taken out because getUnownAction doesn't look at it: a copy with nothing but a
 * format goes without a question.
 */
const { format: _, ...notes } = details;

test.each(Object.entries(notes))(
  "%s alone is reason to ask before a copy goes",
  async (name, value) => {
    await signInAs(await addReader());
    const workId = (await addWork()).id;
    await addOwnedCopy({ workId, [name]: value });
    // With null for the cover states, the answer can come from the copy's own detail alone. The
    // count for bulk changes has to agree that there is something to lose.
    expect(getUnownAction(await getMyCopies(workId), null)).toBe("confirm");
    expect(await countBooksWithCopyDetails([workId])).toBe(1);
  },
);

test("the older note about an edition comes before the copy's notes", () => {
  expect(foldEditionNote({ editionNote: " First printing ", notes: "Torn" })).toBe(
    "First printing\nTorn",
  );
  expect(foldEditionNote({ editionNote: " ", notes: null })).toBe("");
  // Joined by a line end these come to 1500 + 1 + 1000 = 2501 characters, and the result is held
  // to 2000.
  const long = { editionNote: "a".repeat(1500), notes: "b".repeat(1000) };
  expect(foldEditionNote(long)).toHaveLength(2000);
});

test("a proposed edition is there for its proposer, once, and for nobody else yet", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const work = await addWork();
  // The untidy entry shows what is cleaned: outer spaces go, the tab inside the title becomes a
  // space, the ISBN keeps its digits, and a publisher of nothing but a tab is stored as null.
  const details = {
    title: " Emma,\tannotated\n",
    isbn: "ISBN 978-0-14-143958-7",
    publisher: "\t",
    year: "2003",
    language: "",
    format: null,
  };
  await signInAs(ada);
  const id = await proposeBookEdition(work.id, details, "visit-1");
  // Repeating the request with its key gives back the first id instead of proposing a second
  // edition.
  expect(await proposeBookEdition(work.id, details, "visit-1")).toBe(id);
  await expect(
    proposeBookEdition(work.id, { ...details, year: "soon" }, "visit-2"),
  ).rejects.toThrow("Could not complete");

  // Reads through the given reader's own client, so the result shows what that reader may see. For
  // Ben the row is absent, which gives an empty list and not an error.
  const read = ({ client }: Reader) =>
    client.from("editions").select("title,isbn_13,published_year,publisher").eq("id", id);
  const stored = {
    title: "Emma, annotated",
    isbn_13: "9780141439587",
    published_year: 2003,
    publisher: null,
  };
  expect((await read(ada)).data).toEqual([stored]);
  expect((await read(ben)).data).toEqual([]);
});
