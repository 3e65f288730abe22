/*
 * Checks how photos for a cover are prepared, sent and cancelled, and how failures, catalog pages
 * and crops are read. The photo, deadline, page and crop tests call the functions directly with
 * made-up input. For uploads, fetch is replaced, and the steps that begin, finish, read or cancel
 * a submission are plain functions handed in by the test. Only the test of failure messages signs
 * a reader in and calls invoke for real.
 */
import { recordWith } from "@/backend/checks";

import { addReader, signInAs } from "../../local/testing/readers";
import { CATALOG_ITEM, parsePage } from "./catalogPages";
import { getCoverErrorMessage, invoke, toCoverError } from "./coverRequests";
import { MAX_EVIDENCE_BYTES, prepareEvidence } from "./evidence";
import { runEvidenceDeadline } from "./evidenceDeadline";
import { readCrop, WHOLE_PHOTO } from "./photoCrop";
import { cancelCoverEvidence, sendCoverEvidence, uploadCoverEvidence } from "./sendEvidence";

const JPEG = "/9j/AAAA";
const bytes = Uint8Array.of(0xff, 0xd8, 0xff);
/**
 * "/9j/" holds the three bytes that open a JPEG and needs no padding, so more base64 can follow it
 * directly. With size - 3 further bytes the photo decodes to exactly size bytes.
 */
const jpegOf = (size: number) => "/9j/" + btoa("a".repeat(size - 3));

// "/9j+" decodes to ff d8 fe, wrong in its third byte, and "/9g=" to ff d8 alone, which is too
// short. One byte over the limit still fits the 2,796,204 characters allowed, so the count of
// decoded bytes refuses it. With 2,796,205 characters the text is refused before decoding, and the
// missing isbn photo no longer matters because the first failure ends the loop.
test.each([
  [{ front: JPEG, isbn: JPEG }, "ok"],
  [{ front: JPEG }, "invalid"],
  [{ front: JPEG, isbn: "/9j+" }, "invalid"],
  [{ front: JPEG, isbn: "/9g=" }, "invalid"],
  [{ front: JPEG, isbn: "no base64!" }, "invalid"],
  [{ front: jpegOf(MAX_EVIDENCE_BYTES), isbn: JPEG }, "ok"],
  [{ front: jpegOf(MAX_EVIDENCE_BYTES + 1), isbn: JPEG }, "tooLarge"],
  [{ front: "/".repeat(2_796_205) }, "tooLarge"],
])("photos are sent only when each is a JPEG of a fair size (%#)", (photos, outcome) => {
  const images = prepareEvidence<"front" | "isbn">(photos, ["front", "isbn"]);
  expect(typeof images === "string" ? images : "ok").toBe(outcome);
});

describe("a deadline", () => {
  beforeEach(() => void jest.useFakeTimers());
  afterEach(() => void jest.useRealTimers());

  test("stops what is on its way, whether time runs out or the caller gives up", async () => {
    const caller = new AbortController();
    const signals: AbortSignal[] = [];
    // Never settles, so a rejection can only come from the deadline itself, and keeps each signal
    // it was given to be looked at afterwards.
    const wait = (signal: AbortSignal) => {
      signals.push(signal);
      return new Promise<never>(() => {});
    };
    // The expectation is attached before the clock moves, so the rejection already has a handler
    // when it happens.
    const late = expect(runEvidenceDeadline(wait, 1000)).rejects.toThrow("cover_operation_timeout");
    await jest.advanceTimersByTimeAsync(1000);
    await late;

    const given = runEvidenceDeadline(wait, 1000, caller.signal);
    caller.abort();
    await expect(given).rejects.toThrow("cover_operation_cancelled");
    expect(signals.map(({ aborted }) => aborted)).toEqual([true, true]);

    // The caller has already given up, so the operation isn't even started: still two signals, and
    // no timer was set.
    await expect(runEvidenceDeadline(wait, 1000, caller.signal)).rejects.toThrow("cancelled");
    expect(signals).toHaveLength(2);
    expect(jest.getTimerCount()).toBe(0);
  });

  test("leaves neither timer nor listener behind", async () => {
    const { signal } = new AbortController();
    const added = jest.spyOn(signal, "addEventListener");
    const removed = jest.spyOn(signal, "removeEventListener");
    expect(await runEvidenceDeadline(async () => "done", 1000, signal)).toBe("done");
    const fail = () => Promise.reject(new Error("no"));
    await expect(runEvidenceDeadline(fail, 1000, signal)).rejects.toThrow("no");
    expect(jest.getTimerCount()).toBe(0);
    // Equal arguments mean that the very function that was added is removed, after the success and
    // after the failure. Another function would leave the listener on a signal that outlives the
    // run.
    expect(removed.mock.calls).toEqual(added.mock.calls);
  });
});

describe("sending photos", () => {
  const images = ["front", "isbn", "copyright"].map((kind) => ({ kind, bytes }));
  const uploads = images.map(({ kind }) => ({ kind, signedUrl: `https://photos.test/${kind}` }));
  const begun = { submissionId: "1", status: "uploading", uploads };
  // Shared by the tests of this group, so its calls are cleared before each one; the spy on fetch
  // is made anew instead.
  const finish = jest.fn(async () => undefined);
  let send: jest.SpiedFunction<typeof fetch>;

  beforeEach(() => {
    finish.mockClear();
    send = jest.spyOn(globalThis, "fetch").mockResolvedValue(new Response());
  });
  afterEach(() => send.mockRestore());

  // A conflict counts as arrived, whether it is the HTTP status or a 409 inside the body of a 400.
  // Another code in such a body, or a 403, is a failure.
  test.each([
    [200, "text", null],
    [409, "text", null],
    [400, '{"statusCode":"409"}', null],
    [400, '{"statusCode":"404"}', "cover_operation_failed"],
    [403, "text", "cover_operation_failed"],
  ])("an answer of %i to an upload, saying %s", async (status, text, failure) => {
    send.mockResolvedValue(new Response(text, { status }));
    const upload = uploadCoverEvidence("https://photos.test/front", bytes);
    await (failure ? expect(upload).rejects.toThrow(failure) : upload);
    expect(send.mock.calls[0]?.[1]).toMatchObject({ method: "PUT", body: bytes });
  });

  test("goes in order, and to review only when all have arrived", async () => {
    await sendCoverEvidence(images, async () => begun, finish);
    expect(send.mock.calls.map(([url]) => url)).toEqual(uploads.map(({ signedUrl }) => signedUrl));
    expect(finish).toHaveBeenCalledTimes(1);

    // Three photos but only two places to put them. The two are still uploaded, which makes 3 + 2
    // = 5 requests, but finish stays at its one earlier call.
    const twoPlaces = { ...begun, uploads: uploads.slice(0, 2) };
    const sent = sendCoverEvidence(images, async () => twoPlaces, finish);
    await expect(sent).rejects.toThrow("cover_operation_failed");
    expect(send).toHaveBeenCalledTimes(5);
    expect(finish).toHaveBeenCalledTimes(1);
  });

  test("ends in the middle of a photo when the reader gives up", async () => {
    const caller = new AbortController();
    const signals: (AbortSignal | null | undefined)[] = [];
    // The first upload succeeds at once; during the second the caller aborts, and that request
    // never answers.
    send.mockImplementation((_, request) => {
      signals.push(request?.signal);
      if (signals.length < 2) return Promise.resolve(new Response());
      caller.abort();
      return new Promise(() => {});
    });
    const sent = sendCoverEvidence(images, async () => begun, finish, { signal: caller.signal });
    await expect(sent).rejects.toThrow("cover_operation_cancelled");
    // The first signal stays unaborted although the caller gave up later: a finished upload is no
    // longer tied to the caller's signal.
    expect(signals.map((signal) => signal?.aborted)).toEqual([false, true]);
    expect(finish).not.toHaveBeenCalled();
  });
});

test("a draft that went to review meanwhile is not cancelled", async () => {
  const [uploading, pending] = ["uploading", "pending"].map((status) => ({
    submissionId: "1",
    status,
  }));
  const cancel = jest.fn(() => Promise.reject(new Error("too late")));
  // A draft that is already pending is handed back as it is, without an attempt to cancel it.
  expect(await cancelCoverEvidence(async () => pending ?? null, cancel)).toBe(pending);
  expect(cancel).not.toHaveBeenCalled();

  // Each call takes two of these: one read before the cancellation and one after it fails. The
  // first pair ends in pending, so that draft is returned; the second is still uploading, so the
  // error of the cancellation is passed on.
  const drafts = [uploading, pending, uploading, uploading];
  const read = async () => drafts.shift() ?? null;
  expect(await cancelCoverEvidence(read, cancel)).toBe(pending);
  await expect(cancelCoverEvidence(read, cancel)).rejects.toThrow("too late");
  expect(
    await cancelCoverEvidence(
      async () => uploading ?? null,
      async () => true,
    ),
  ).toBeNull();
});

test("a reader is told of a failure in words", async () => {
  const limit = "You've sent 10 photos or suggestions today. Try again tomorrow.";
  // The code is found as an error's message or as a code property, and a text that is already in
  // words passes unchanged. A code without words gives null, which leaves the caller to choose a
  // fallback.
  expect(getCoverErrorMessage(new Error("catalog_daily_limit"))).toBe(limit);
  expect(getCoverErrorMessage({ code: "catalog_daily_limit" })).toBe(limit);
  expect(getCoverErrorMessage(new Error(limit))).toBe(limit);
  expect(getCoverErrorMessage(new Error("reviewers_only"))).toBeNull();
  expect(toCoverError(null, undefined, "Couldn't send it.").message).toBe("Couldn't send it.");

  await signInAs(await addReader());
  await expect(invoke({ action: "dance" })).rejects.toThrow("Could not complete");
  const left = AbortSignal.abort();
  await expect(invoke({ action: "is-admin" }, left)).rejects.toThrow("was cancelled");
});

describe("a page", () => {
  const item = { id: "2", created_at: "2026-05-01T10:00:00.123456+00:00" };
  // The time is kept as the text it came in. A Date holds only milliseconds and would lose the
  // last digits of .123456.
  const cursor = { id: "2", createdAt: item.created_at };
  const last = { items: [item], hasMore: false, nextCursor: null };
  const parse = (reply: unknown) => parsePage(reply, recordWith(CATALOG_ITEM));

  test("is whole, and its cursor is its last item", () => {
    const more = { items: [{ ...item, id: "1" }, item], hasMore: true, nextCursor: cursor };
    expect(parse(more)).toEqual(more);
    expect(parse({ ...last, items: [] })).toEqual({ ...last, items: [] });
  });

  // In turn: no object, no nextCursor, an item without its time, a cursor although nothing
  // follows, more promised after an empty page, more promised without a cursor, and a cursor that
  // differs from the last item.
  test.each([
    null,
    { items: [item], hasMore: false },
    { ...last, items: [{ id: "2" }] },
    { ...last, nextCursor: cursor },
    { items: [], hasMore: true, nextCursor: cursor },
    { items: [item], hasMore: true, nextCursor: null },
    { items: [item], hasMore: true, nextCursor: { ...cursor, createdAt: "2026-05-01" } },
  ])("that is broken is a failure (%#)", (reply) => {
    expect(() => parse(reply)).toThrow("Invalid");
  });
});

// The typed values are percentages and the results whole pixels: 33.3% of 301 is 100.2 and gives
// 100, 50% is 150.5 and gives 150. Blank fields mean the whole photo. Refused are 60 + 50, which
// runs past the edge, a width of only 60 pixels, and the notations "1e2" and "-5".
test.each([
  [{}, { originX: 0, originY: 0, width: 120, height: 301 }],
  [
    { top: "33.3", height: "50" },
    { originX: 0, originY: 100, width: 120, height: 150 },
  ],
  [
    { left: "", top: " " },
    { originX: 0, originY: 0, width: 120, height: 301 },
  ],
  [{ left: "60", width: "50" }, null],
  [{ width: "50" }, null],
  [{ width: "1e2" }, null],
  [{ left: "-5" }, null],
])("a crop of %j", (typed, crop) => {
  expect(readCrop({ width: 120, height: 301 }, { ...WHOLE_PHOTO, ...typed })).toEqual(crop);
});
