/*
 * Checks how suggested corrections are built, which steps and photos they need, and what the
 * backend makes of them. The first tests call the pure rules with one shared set of current
 * values. The later ones insert rows, sign a reader in, send through submitCorrection, decide with
 * private.review_correction in SQL, and then read the outcome back from the edition, the copy or
 * the reader's own list.
 */
import { getEdition } from "@/catalog/editions";
import { getMyCopies } from "@/library/copies";

import { sql } from "../../../local/testing/backend";
import { addReader, signInAs } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { invoke } from "../coverRequests";
import {
  buildCorrectionValues,
  type CorrectionField,
  type CorrectionTexts,
  type CurrentValues,
  getCorrectionPhotoKinds,
  getCorrectionSteps,
  getFirstStepIndex,
  getStepPosition,
} from "./correctionRules";
import { getMyCorrectionsPage, getOpenCorrections, submitCorrection } from "./corrections";

/**
 * Entries are measured against these values. A text is "unchanged" when it comes to the same
 * value, not only when it is written the same: "0320" reads as 320, and a blank subtitle equals
 * null.
 */
const current: CurrentValues = {
  page_count: 320,
  publisher: "Wren",
  published_year: null,
  edition_title: null,
  format: "paperback",
  title: "Emma",
  subtitle: null,
  authors: ["Ann Lee", "Bo Park"],
  first_published_year: 1815,
};
/**
 * Gives distinct names, A0, A1 and so on, to stand on both sides of the limit for authors: 20 pass
 * and 21 don't.
 */
const lines = (count: number) => Array.from({ length: count }, (_, place) => `A${place}`);

// The last column is the value to be built, or the code of the failure. Authors are split at line
// breaks, trimmed and rid of blank lines, but their order counts: the same two names swapped are a
// change.
test.each<[CorrectionField, string | undefined, unknown]>([
  ["page_count", " 0336 ", 336],
  ["page_count", "0320", "unchanged"],
  ["page_count", "20001", "invalid"],
  ["page_count", "-5", "invalid"],
  ["page_count", "", "invalid"],
  ["published_year", "2100", 2100],
  ["published_year", "2101", "invalid"],
  ["first_published_year", "0", "invalid"],
  ["format", "ebook", "ebook"],
  ["format", "Ebook", "invalid"],
  ["format", undefined, "invalid"],
  ["authors", "Bo Park\r\n\n  Ann Lee ", ["Bo Park", "Ann Lee"]],
  ["authors", "Ann Lee\nBo Park", "unchanged"],
  ["authors", lines(20).join("\n"), lines(20)],
  ["authors", lines(21).join("\n"), "invalid"],
  ["authors", "a".repeat(201), "invalid"],
  ["title", "a".repeat(301), "invalid"],
  ["title", "  ", "invalid"],
  ["subtitle", "  ", "unchanged"],
  ["subtitle", "A Novel", "A Novel"],
  ["genres", "a".repeat(1001), "invalid"],
])("%s with %j", (field, text, outcome) => {
  // A failure has no values key, so this picks whichever of the two results there is to compare.
  const built = buildCorrectionValues([field], { [field]: text }, current);
  expect("values" in built ? built.values[field] : built.failure).toEqual(outcome);
});

// Fields are checked in the order given. The title is unchanged and the page count unreadable, yet
// only the title is reported because it comes first.
test("the first field that can't be sent is named, and each must be changed", () => {
  const build = (fields: CorrectionField[], texts: CorrectionTexts) =>
    buildCorrectionValues(fields, texts, current);
  expect(build([], {})).toEqual({ failure: "empty" });
  expect(build(["title", "page_count"], { title: "Emma", page_count: "x" })).toEqual({
    failure: "unchanged",
    field: "title",
  });
  // A subtitle that exists can be taken away, and the empty text is then sent as the value. Where
  // there is none, blank text is "unchanged", as in the table above.
  const emptied = { ...current, subtitle: "A Novel" };
  expect(buildCorrectionValues(["subtitle"], { subtitle: "" }, emptied)).toEqual({
    values: { subtitle: "" },
  });
});

// The numbers are the positions told to the reader. Steps for photos share one, so three photos
// make six steps that count 1, 2, 3, 3, 3, 4.
test.each<[CorrectionField[], string[], number[]]>([
  [
    ["title", "page_count"],
    ["front", "copyright", "last-page"],
    [1, 2, 3, 3, 3, 4],
  ],
  [["first_published_year", "genres"], ["copyright"], [1, 2, 3, 4]],
  [["description"], [], [1, 2, 3]],
])("%j needs photos of %j", (fields, photos, numbers) => {
  const steps = getCorrectionSteps(fields);
  expect(getCorrectionPhotoKinds(fields)).toEqual(photos);
  expect(steps.map((step) => getStepPosition(step, steps).number)).toEqual(numbers);
  expect(getFirstStepIndex(steps, false)).toBe(0);
  // With the fields known beforehand, the first two steps are skipped. Index 2 is the first photo,
  // or the last step where no photo is needed, as for the description.
  expect(getFirstStepIndex(steps, true)).toBe(2);
});

/** A reader with a copy of a verified edition, signed in. */
async function addOwnedEdition(facts: { page_count?: number; format?: string }) {
  const ada = await addReader();
  const { id: workId } = await addWork();
  const edition = { work_id: workId, status: "verified", source: "user", ...facts };
  const { id: editionId } = await insert("editions", edition);
  // The format goes to the copy as well as to the edition, so that a test can see the copy follow
  // an accepted correction.
  const copy = { user_id: ada.id, work_id: workId, edition_id: editionId, format: facts.format };
  const { id: copyId } = await insert("owned_copies", copy);
  await signInAs(ada);
  return { ada, workId, editionId, copyId };
}

test("a suggestion counts once however often it is sent, and mends the catalog once accepted", async () => {
  const { workId, editionId, copyId } = await addOwnedEdition({ page_count: 320 });
  const photo = btoa("\xff\xd8\xffpage");
  const kinds = ["copyright", "last-page"] as const;
  const send = (
    pages: number,
    requestKey: string,
    photos = { copyright: photo, "last-page": photo },
  ) =>
    submitCorrection(
      { workId, copyId, suggested: { page_count: pages }, note: null, requestKey },
      photos,
      kinds,
    );

  // Neither a photo without content nor a value that the catalog already has may leave an open
  // suggestion behind, as the empty list below shows.
  await expect(send(336, "a", { copyright: photo, "last-page": "" })).rejects.toThrow(
    "Couldn't send your suggestion. Try again.",
  );
  await expect(send(320, "b")).rejects.toThrow("Quillmere already says that.");
  expect(await getOpenCorrections(workId)).toEqual([]);
  // The same key with the same content makes one suggestion, so a send can be repeated when its
  // answer was lost. A new key with another number is refused while the first is open.
  await send(336, "c");
  await send(336, "c");
  await expect(send(337, "d")).rejects.toThrow("You already have a suggestion for this");
  expect(await getOpenCorrections(workId)).toEqual([{ status: "pending", editionId }]);

  const [sent] = (await getMyCorrectionsPage()).items;
  expect(sent).toMatchObject({ title: "Emma", status: "pending", suggested: { page_count: 336 } });
  // The decision is given field by field. Accepting page_count moves the edition from 320 to 336.
  await sql("select private.review_correction($1, $2)", [sent?.id, { page_count: "accepted" }]);
  expect((await getEdition(editionId)).pageCount).toBe(336);
  expect((await getMyCorrectionsPage()).items).toMatchObject([
    { status: "accepted", decisions: { page_count: "accepted" } },
  ]);

  // The reader gets the text for loading, not the backend's own message.
  await expect(getOpenCorrections("no id")).rejects.toThrow("Couldn't load this book's details");
});

test("unfinished tries don't use up the day, and copies take the format that was accepted", async () => {
  const { ada, workId, copyId } = await addOwnedEdition({ format: "ebook" });
  const correction = { workId, copyId, suggested: { format: "other" }, note: null };
  // Each key begins a try that is never finished. The send after these eleven has to pass all the
  // same.
  for (let tries = 0; tries < 11; tries += 1) {
    await invoke({ action: "begin-correction", ...correction, requestKey: `try ${tries}` });
  }
  const photo = btoa("\xff\xd8\xffpage");
  await submitCorrection(
    { ...correction, requestKey: "sent" },
    { front: photo, copyright: photo },
    ["front", "copyright"],
  );

  // submitCorrection returns no id, so the review finds what to decide through the reader.
  await sql(
    `select private.review_correction(id, '{"format": "accepted"}')
     from private.catalog_corrections where user_id = $1`,
    [ada.id],
  );
  // The copy was added as an ebook, so this format can only come from the accepted suggestion.
  expect(await getMyCopies(workId)).toMatchObject([{ format: "other" }]);
});
