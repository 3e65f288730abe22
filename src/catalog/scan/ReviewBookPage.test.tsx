import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { todayIsoDay } from "@/ui/days";

import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { ReviewBookPage } from "./ReviewBookPage";
import { getReviewQueue, setReviewQueue } from "./reviewQueue";

jest.mock("expo-router", () => ({ useFocusEffect: jest.fn() }));
jest.mock("./photoIsbn", () => ({ canReadPhotos: false }));

const openPage = (workId: string, destination: "saved" | "collection" = "saved") =>
  render(
    <ReviewBookPage {...{ workId, destination }} width={390} onPrevious={null} onNext={null} />,
  );

test("a new book's status and the newest copy's format are saved with one press", async () => {
  const reader = await addReader();
  await signInAs(reader);
  const { id: workId } = await addWork({ title: "Persuasion" });
  const copy = { user_id: reader.id, work_id: workId };
  await insert("owned_copies", { ...copy, created_at: "2020-01-01" });
  await insert("owned_copies", copy);
  openPage(workId, "collection");

  await screen.findByText("Persuasion");
  // On another device.
  await sql("update owned_copies set notes = 'from Bath' where user_id = $1", [reader.id]);
  const chip = (name: string) => screen.getByRole("radio", { name });
  await act(async () => fireEvent.press(chip("Reading")));
  await act(async () => fireEvent.press(chip("Hardcover")));
  expect(chip("Reading")).toBeChecked();
  await waitFor(async () => {
    const copies = await sql(
      "select format, notes from owned_copies where user_id = $1 order by created_at",
      [reader.id],
    );
    expect(copies).toEqual([
      { format: null, notes: "from Bath" },
      { format: "hardcover", notes: "from Bath" },
    ]);
  });
  const [status] = await sql("select status from user_books where user_id = $1", [reader.id]);
  expect(status).toEqual({ status: "reading" });
});

test("a new book that was finished is one of no certain day", async () => {
  const reader = await addReader();
  await signInAs(reader);
  const { id: workId } = await addWork({ title: "Persuasion" });
  openPage(workId);

  const finished = await screen.findByRole("radio", { name: "Finished" });
  await act(async () => fireEvent.press(finished));
  await waitFor(async () =>
    expect(
      await sql("select status, finished_on from readings where user_id = $1", [reader.id]),
    ).toEqual([{ status: "finished", finished_on: null }]),
  );
  await act(async () => fireEvent.press(screen.getByRole("radio", { name: "Reading" })));
  await waitFor(async () =>
    expect(
      await sql("select status, finished_on from readings where user_id = $1", [reader.id]),
    ).toEqual([{ status: "reading", finished_on: null }]),
  );
});

test.each([
  ["was going on", "reading", null],
  ["ended today and goes on after all", "finished", todayIsoDay()],
])("a read that %s isn't removed without a question", async (_, status, finishedOn) => {
  const reader = await addReader();
  await signInAs(reader);
  const { id: workId } = await addWork({ title: "Persuasion" });
  const own = { user_id: reader.id, work_id: workId };
  await insert("user_books", { ...own, status, changed_on: todayIsoDay() });
  await insert("readings", { ...own, started_on: "2020-01-01", finished_on: finishedOn });
  openPage(workId);

  const reading = await screen.findByRole("radio", { name: "Reading" });
  await act(async () => fireEvent.press(reading));
  fireEvent.press(screen.getByRole("radio", { name: "Not started" }));
  expect(screen.getByRole("radio", { name: "Reading" })).toBeChecked();
  await screen.findByText("Put Persuasion back to Not started?");
  const countReads = () => sql("select from readings where user_id = $1", [reader.id]);
  await waitFor(async () => expect(await countReads()).toHaveLength(1));
  await act(async () => fireEvent.press(screen.getByText("Remove this read")));
  await waitFor(async () => expect(await countReads()).toHaveLength(0));
});

test("the queue holds each book once, and none without an id", () => {
  setReviewQueue({ workIds: ["a", "", "b", "a"], destination: "saved" });
  expect(getReviewQueue()).toEqual({ workIds: ["a", "b"], destination: "saved" });
  setReviewQueue({ workIds: [""], destination: "saved" });
  expect(getReviewQueue()).toBeNull();
});
