/*
 * Follows photos of a cover from a reader's copy to the reviewer's decision and back to the
 * reader. The tests add their own editions and copies, and switch accounts with signInAs, since
 * the calls answer for whoever is signed in. They learn the id and status of a submission from
 * getCoverDraft after sending. The review queue is compared as a whole, so nothing else may be
 * waiting in it at that point.
 */
import { countWrites } from "@/backend/writes";
import { getEditionCoverPage } from "@/catalog/editions";

import { addReader, type Reader, signInAs, sql } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import {
  getCanReviewCovers,
  getCatalogUpdatesPage,
  getCoverSubmissionsPage,
  getReviewQueuePage,
  getReviewImages,
  markCatalogNotificationRead,
  reviewCover,
} from "./catalogUpdates";
import { getCopyCoverStates } from "./copyCovers";
import { cancelCoverDraft, getCoverDraft, submitCoverEvidence } from "./coverSubmissions";

/**
 * Sends the photos in the first test and is the stranger to another reader's draft in the last.
 */
let ada: Reader;
/**
 * May review, through isAdmin.
 */
let mira: Reader;

beforeAll(async () => {
  [ada, mira] = await Promise.all([addReader(), addReader({ isAdmin: true })]);
});

/** A small file that begins as a JPEG does. */
const photoOf = (text: string) => btoa(`\xff\xd8\xff${text}`);
/**
 * Each kind has different bytes, so a mix-up of the images would show when one is fetched and
 * compared.
 */
const photos = { front: photoOf("front"), isbn: photoOf("isbn"), copyright: photoOf("copyright") };

/** A copy of an edition that nobody has reviewed. */
async function addCopy({
  id,
}: Reader): Promise<{ id: string; work_id: string; edition_id: string }> {
  const work_id = (await addWork()).id;
  // Given no status here, the edition shows up as pending in the review queue, which is why the
  // first test has to approve it along with its cover.
  const edition = { work_id, source: "user", submitted_by: id, publisher: "Wren" };
  const edition_id = (await insert("editions", edition)).id;
  const copy = await insert("owned_copies", { user_id: id, work_id, edition_id });
  return { id: copy.id, work_id, edition_id };
}

/**
 * Leaves the reader signed in, which callers rely on when they go on without signInAs.
 */
async function submit(
  reader: Reader,
): Promise<{ copy: { id: string; work_id: string; edition_id: string }; submissionId: string }> {
  const copy = await addCopy(reader);
  await signInAs(reader);
  await submitCoverEvidence(copy.id, photos);
  const draft = await getCoverDraft(copy.id);
  // Stops at once if the send hasn't reached review, so that a test doesn't fail later for a less
  // clear reason.
  if (draft?.status !== "pending") throw new Error("The cover isn't in review");
  return { copy, submissionId: draft.submissionId };
}

test("a photo of a cover reaches everybody once a reviewer has approved it", async () => {
  const { copy, submissionId } = await submit(ada);
  // Asking whether one may review changes nothing, so it must not raise the count of writes.
  const writes = countWrites();
  expect(await getCanReviewCovers()).toBe(false);
  expect(countWrites()).toBe(writes);
  // A reader who isn't an admin is refused the queue, the images and the decision alike.
  await expect(getReviewQueuePage()).rejects.toThrow("Could not complete");
  await expect(getReviewImages(submissionId)).rejects.toThrow("Could not complete");
  await expect(reviewCover(submissionId, "approved", "")).rejects.toThrow("Could not complete");

  await signInAs(mira);
  expect(await getCanReviewCovers()).toBe(true);
  const queue = await getReviewQueuePage();
  expect(queue.items).toMatchObject([
    { id: submissionId, title: "Emma", edition_status: "pending", publisher: "Wren" },
  ]);
  const images = await getReviewImages(submissionId);
  expect(images.map(({ kind }) => kind)).toEqual(["front", "isbn", "copyright"]);
  // The address given to the reviewer has to lead to the very bytes that were sent.
  const front = await fetch(images[0]?.url ?? "");
  expect(Buffer.from(await front.arrayBuffer()).toString("base64")).toBe(photos.front);

  // The edition has to be approved with its cover.
  await expect(reviewCover(submissionId, "approved", "")).rejects.toThrow("Could not complete");
  await reviewCover(submissionId, "approved", "", true);
  // Its answer may have been lost.
  await reviewCover(submissionId, "approved", "", true);
  // The same decision can be sent twice, but the opposite one is refused once the first has been
  // made.
  await expect(reviewCover(submissionId, "rejected", "Blurred")).rejects.toThrow("no longer");
  expect((await getReviewQueuePage()).items).toEqual([]);

  await signInAs(ada);
  const covers = await getEditionCoverPage(copy.edition_id);
  // Although the approval was sent twice, the cover is there only once.
  expect(covers.items).toHaveLength(1);
  expect((await fetch(covers.items[0]?.url ?? "")).status).toBe(200);
  // The copy from which the photo came now shows the approved cover, at the same address as the
  // edition's.
  expect(await getCopyCoverStates(copy.work_id)).toMatchObject([
    { coverSelection: "selected", coverUrl: covers.items[0]?.url },
  ]);
  const updates = await getCatalogUpdatesPage();
  expect(updates.items).toMatchObject([
    { title: "Emma", kind: "cover", decision: "approved", read_at: null },
  ]);
  // read_at is null until this call and set after it.
  await markCatalogNotificationRead(updates.items[0]?.id ?? "");
  expect((await getCatalogUpdatesPage()).items[0]?.read_at).not.toBeNull();
  expect((await getCoverSubmissionsPage()).items).toMatchObject([{ status: "approved" }]);
});

test("a photo of what the catalog has declined is rejected with it", async () => {
  const ben = await addReader();
  const { copy, submissionId } = await submit(ben);
  // Declines the edition with false and doesn't name the submission, which is rejected along with
  // it and without a reason. Ben is still signed in, so the lists below are his.
  await sql("select private.review_book($1, false)", [copy.edition_id]);
  expect((await getCatalogUpdatesPage()).items).toMatchObject([
    { kind: "cover", decision: "rejected", reason: null },
  ]);
  expect((await getCoverSubmissionsPage()).items).toMatchObject([{ status: "rejected" }]);

  await signInAs(mira);
  expect((await getReviewQueuePage()).items).toEqual([]);
  // Approving the edition in the same call doesn't bring back a submission that was rejected with
  // it.
  await expect(reviewCover(submissionId, "approved", "", true)).rejects.toThrow("no longer");
});

test("a send that stopped halfway is gone on with, replaced or given up", async () => {
  const ben = await addReader();
  const { id } = await addCopy(ben);
  await signInAs(ben);
  const visit = new AbortController();
  const stopped = submitCoverEvidence(id, photos, {
    signal: visit.signal,
    // Stops the send as soon as the draft is known, which leaves it with the status "uploading".
    onDraft: () => visit.abort(),
  });
  await expect(stopped).rejects.toThrow("This operation was cancelled.");
  const draft = await getCoverDraft(id);
  if (draft?.status !== "uploading") throw new Error("The draft is missing");

  // To another reader the draft looks as if it weren't there, and giving it up is refused too.
  await signInAs(ada);
  expect(await getCoverDraft(id)).toBeNull();
  await expect(cancelCoverDraft(draft.submissionId)).rejects.toThrow("no longer available");

  await signInAs(ben);
  // Names the draft to go on with. The send ends with the same submissionId, and only the status
  // changes from "uploading" to "pending".
  const replacement = { submissionId: draft.submissionId, requestKey: "visit" };
  await submitCoverEvidence(id, photos, { replacement });
  expect(await getCoverDraft(id)).toEqual({ ...draft, status: "pending" });
  // Once in review, a submission can't be given up, even by the reader who sent it.
  await expect(cancelCoverDraft(draft.submissionId)).rejects.toThrow("no longer available");
  // A second send finds the first one in review.
  const onDraft = jest.fn();
  await submitCoverEvidence(id, photos, { onDraft });
  expect(onDraft).toHaveBeenCalledWith({ ...draft, status: "pending" });

  // A new copy is needed because the first one already has a submission in review.
  const next = await addCopy(ben);
  const halfway = new AbortController();
  const given = { signal: halfway.signal, onDraft: () => halfway.abort() };
  await expect(submitCoverEvidence(next.id, photos, given)).rejects.toThrow("cancelled");
  // A draft that is still uploading can be given up, after which the copy has none. The empty text
  // is there only for the type.
  await cancelCoverDraft((await getCoverDraft(next.id))?.submissionId ?? "");
  expect(await getCoverDraft(next.id)).toBeNull();
});
