import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { holdAnswers, loseRequests } from "../../../local/testing/network";
import { addReader, type Reader, signInAs } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { ReadingStatsView } from "./ReadingStatsView";

jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));
jest.mock("@/navigation/navigation", () => ({}));
afterEach(() => jest.restoreAllMocks());

const thisYear = new Date().getFullYear();
const titleOf = (year: number) => `${year} in books`;
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const pickYear = (year: number) =>
  fireEvent.press(screen.getByRole("radio", { name: String(year) }));

async function finishBook(reader: Reader, title: string, year: number) {
  const { id } = await addWork({ title });
  await insert("readings", { user_id: reader.id, work_id: id, finished_on: `${year}-01-01` });
}

test("a late answer doesn't cover the year chosen since", async () => {
  const ada = await addReader();
  for (const yearsAgo of [0, 1, 2]) await finishBook(ada, "Emma", thisYear - yearsAgo);
  await signInAs(ada);
  render(<ReadingStatsView />);
  await screen.findByText(`Finished in ${thisYear}`);

  const late = thisYear - 2;
  const answers = holdAnswers(`"p_year":${late},`);
  pickYear(late);
  expect(screen.getByText(titleOf(late))).toBeTruthy();
  expect(screen.getByText(`Finished in ${thisYear}`)).toBeTruthy();

  pickYear(thisYear - 1);
  await screen.findByText(`Finished in ${thisYear - 1}`);
  await answers.release();
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(screen.getByText(`Finished in ${thisYear - 1}`)).toBeTruthy();
});

test("the page does without what can't be read, and a failed year can be tried again", async () => {
  const ada = await addReader();
  for (const yearsAgo of [0, 1]) await finishBook(ada, "Emma", thisYear - yearsAgo);
  await signInAs(ada);
  loseRequests(/get_year_books|get_reading_together/);
  render(<ReadingStatsView />);
  await screen.findByText("Books per month");
  expect(screen.queryByText(`Finished in ${thisYear}`)).toBeNull();

  jest.restoreAllMocks();
  loseRequests("get_reading_stats");
  pickYear(thisYear - 1);
  await screen.findByRole("alert");
  jest.restoreAllMocks();
  press("Try again");
  await screen.findByText(`Finished in ${thisYear - 1}`);
});

test("after a start without a connection, trying again brings the whole page", async () => {
  const ada = await addReader();
  await finishBook(ada, "Emma", thisYear);
  await signInAs(ada);
  loseRequests("/rpc/");
  render(<ReadingStatsView />);
  await screen.findByRole("alert");

  jest.restoreAllMocks();
  press("Try again");
  await screen.findByText(`Finished in ${thisYear}`);
});

test("a goal can be set at once for a reader who came for that, and shows", async () => {
  await signInAs(await addReader());
  render(<ReadingStatsView shouldOpenGoalEditor />);
  fireEvent.changeText(await screen.findByLabelText(`Books to read in ${thisYear}`), "12");
  press("Save goal");
  await waitFor(() => expect(screen.getByLabelText("0 of 12 books")).toBeTruthy());
  expect(screen.queryByText("Save goal")).toBeNull();
  expect(screen.getByText("Import your library")).toBeTruthy();
});
