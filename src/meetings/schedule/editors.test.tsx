import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { addClub, addWork, insert } from "../../../supabase/tests/rows";
import { DiscussionQuestionsEditor } from "./DiscussionQuestionsEditor";
import { ReadingScheduleEditor } from "./ReadingScheduleEditor";
import { splitEvenly } from "./scheduleRows";
import { saveClubBookSchedule } from "./schedules";

jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));

const press = async (name: string) => fireEvent.press(await screen.findByRole("button", { name }));

/** A book of the signed-in reader's club, read in two sections. */
async function addPlannedBook() {
  const owner = await addReader();
  await signInAs(owner);
  const club = await addClub({ owner });
  const work = await addWork();
  const book = await insert("club_books", { club_id: club.id, work_id: work.id });
  await saveClubBookSchedule(book.id, splitEvenly(2, null, null));
  return { bookId: book.id, userId: owner.id };
}

test("a schedule isn't changed while it is being saved, and then goes on from what was saved", async () => {
  const { bookId } = await addPlannedBook();
  render(<ReadingScheduleEditor clubBookId={bookId} onSaved={() => undefined} />);
  await press("Add section");
  await press("Save schedule");
  fireEvent.changeText(screen.getByLabelText("Section 3: number"), "7");
  fireEvent.press(screen.getByRole("button", { name: "Remove section 3" }));
  const readSections = () =>
    sql("select id, label_from from public.club_book_sections order by through_percent");
  await waitFor(async () => expect(await readSections()).toHaveLength(3));
  const saved = await readSections();

  await screen.findByText("Schedule saved.");
  expect(screen.getByLabelText("Section 3: number").props.value).toBe("3");
  fireEvent.changeText(screen.getByLabelText("Section 3: number"), "9");
  expect(screen.queryByText("Schedule saved.")).toBeNull();
  await press("Save schedule");
  await screen.findByText("Schedule saved.");
  expect(await readSections()).toEqual([saved[0], saved[1], { ...saved[2], label_from: 9 }]);
});

test("a question shows as soon as it is saved, and leaves the next one open", async () => {
  const { bookId, userId } = await addPlannedBook();
  render(
    <DiscussionQuestionsEditor
      clubBookId={bookId}
      userId={userId}
      onOpenSchedule={() => undefined}
    />,
  );
  await press("Add a question about Section 1");
  fireEvent.changeText(screen.getByLabelText("A question about Section 1"), "Why?");
  fireEvent.press(screen.getByRole("button", { name: "Add question" }));
  fireEvent.press(screen.getByRole("button", { name: "Add a question about Section 2" }));
  fireEvent.changeText(screen.getByLabelText("A question about Section 2"), "And");

  await screen.findByText("1 of 5");
  expect(screen.getByText("Why?")).toBeTruthy();
  expect(screen.getByLabelText("A question about Section 2").props.value).toBe("And");

  // Another host divides the book anew.
  await act(async () => {
    await saveClubBookSchedule(bookId, splitEvenly(3, null, null));
  });
  fireEvent.press(screen.getByRole("button", { name: "Add question" }));
  await screen.findByText("That section isn't in this book's schedule anymore.");
  await screen.findByRole("button", { name: "Add a question about Section 3" });
  expect(screen.getByLabelText("A question about Section 2").props.value).toBe("And");
  fireEvent.press(screen.getByRole("button", { name: "Cancel" }));
  expect(screen.getAllByText("Section 2")).toHaveLength(1);
});
