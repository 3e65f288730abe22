import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { addReader, signInAs } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import { type CoverDraft, getCoverDraft, submitCoverEvidence } from "./coverSubmissions";
import { CoverSubmissionForm } from "./CoverSubmissionForm";

/** A small file that begins as a JPEG does. */
const mockPhoto = btoa("\xff\xd8\xffphoto");

jest.mock("./takeEvidencePhoto", () => ({
  takeEvidencePhoto: async () => ({
    uri: "file:///a.jpg",
    width: 900,
    height: 1200,
    base64: mockPhoto,
  }),
}));

let copyId: string;
const onSubmitted = jest.fn();
const onCancel = jest.fn();

beforeEach(async () => {
  jest.clearAllMocks();
  const reader = await addReader();
  await signInAs(reader);
  const work_id = (await addWork()).id;
  const edition = await insert("editions", { work_id, status: "verified", source: "user" });
  const copy = { user_id: reader.id, work_id, edition_id: edition.id };
  copyId = (await insert("owned_copies", copy)).id;
});
afterEach(() => jest.restoreAllMocks());

const open = (initialDraft: CoverDraft | null = null) =>
  render(<CoverSubmissionForm {...{ copyId, initialDraft, onSubmitted, onCancel }} />);
const press = async (name: string) => {
  const button = await screen.findByRole("button", { name, disabled: false });
  await act(async () => fireEvent.press(button));
};
async function takePhotos() {
  for (let taken = 0; taken < 3; taken += 1) {
    const [next] = screen.getAllByRole("button", { name: "Choose photo" });
    await act(async () => next && fireEvent.press(next));
  }
}
/** The photo of this kind meets what the test gives for an answer. */
function answerUpload(kind: string, answer: () => Promise<Response>) {
  const send = globalThis.fetch;
  return jest
    .spyOn(globalThis, "fetch")
    .mockImplementation((address, request) =>
      request?.method === "PUT" && String(address).includes(`/${kind}-`)
        ? answer()
        : send(address, request),
    );
}
const draftStatus = async () => (await getCoverDraft(copyId))?.status;

test("photos that didn't all arrive are sent again, without being taken again", async () => {
  answerUpload("isbn", async () => new Response(null, { status: 500 }));
  open();
  await takePhotos();
  await press("Submit for review");
  await screen.findByRole("alert");
  expect(await act(draftStatus)).toBe("uploading");

  jest.restoreAllMocks();
  await press("Try again");
  await screen.findByText("Cover submitted. Awaiting review.");
  expect(onSubmitted).toHaveBeenCalledTimes(1);
  expect(await act(draftStatus)).toBe("pending");
});

test("a send is stopped and its draft given up by cancelling, and by leaving", async () => {
  for (const end of [() => press("Cancel"), () => screen.unmount()]) {
    const upload = answerUpload("copyright", () => new Promise(() => undefined));
    open();
    await takePhotos();
    await press("Submit for review");
    const isUploading = () =>
      upload.mock.calls.some(([address]) => String(address).includes("/copyright-"));
    await waitFor(() => expect(isUploading()).toBe(true));
    await end();
    jest.restoreAllMocks();
    await waitFor(async () => expect(await draftStatus()).toBeUndefined());
  }
  await waitFor(() => expect(onCancel).toHaveBeenCalledTimes(1));
  expect(onSubmitted).not.toHaveBeenCalled();
});

test("what a closed app left behind gets new photos and goes to the reviewers", async () => {
  const visit = new AbortController();
  const photos = { front: mockPhoto, isbn: mockPhoto, copyright: mockPhoto };
  const options = { signal: visit.signal, onDraft: () => visit.abort() };
  await submitCoverEvidence(copyId, photos, options).catch(() => undefined);
  const draft = await getCoverDraft(copyId);

  open(draft);
  expect(screen.getByText("Some photos didn't arrive. Try sending again.")).toBeTruthy();
  await press("Try again");
  await screen.findByText(/^The current upload draft will be replaced/);
  await takePhotos();
  await press("Submit for review");
  await waitFor(() => expect(onSubmitted).toHaveBeenCalled());
  expect(await act(() => getCoverDraft(copyId))).toEqual({ ...draft, status: "pending" });
});
