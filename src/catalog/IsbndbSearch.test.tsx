import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { addReader, signInAs } from "../../local/testing/readers";
import { BookSearchRow } from "./BookSearchRow";
import { IsbndbSearch } from "./IsbndbSearch";

const mockOpenBookPage = jest.fn();
const mockOpenPage = jest.fn();
let mockIsShown = true;
jest.mock("@/navigation/navigation", () => ({
  openBookPage: (workId: string) => mockOpenBookPage(workId) as unknown,
  openPage: (page: unknown) => mockOpenPage(page) as unknown,
  useOwnPage: () => ({ isShown: () => mockIsShown }),
}));

const button = (name: string) => screen.getByRole("button", { name });
const press = (name: string) => fireEvent.press(button(name));
const UMBRELLAS = "A Field Guide to Lost Umbrellas";
const MAPS = "Forty Ways to Fold a Map";

test("the book being added stays marked, and opens unless the reader has gone on", async () => {
  await signInAs(await addReader());
  // All ISBNs of the service begin so.
  render(<IsbndbSearch query="9794990000" BookRow={BookSearchRow} />);
  press("Book not here? Search ISBNdb");
  await screen.findByText(UMBRELLAS);

  press(UMBRELLAS);
  press("Add to Quillmere");
  press(MAPS);
  expect(button(UMBRELLAS)).toBeBusy();
  expect(button(MAPS)).not.toBeBusy();
  await waitFor(() => expect(mockOpenBookPage).toHaveBeenCalledTimes(1));

  mockIsShown = false;
  press("Add to Quillmere");
  await waitFor(() => expect(button(MAPS)).toBeEnabled());
  expect(mockOpenBookPage).toHaveBeenCalledTimes(1);
});

test.each([
  ["978-0-00-000014-9", { isbn: "9780000000149" }],
  ["The Other Emma", { title: "The Other Emma" }],
])("what was searched for as %p goes into its field", async (query, params) => {
  await signInAs(await addReader());
  render(<IsbndbSearch query={query} BookRow={BookSearchRow} />);
  press("Book not here? Search ISBNdb");
  fireEvent.press(await screen.findByRole("button", { name: "Add it yourself" }));
  expect(mockOpenPage).toHaveBeenLastCalledWith({ pathname: "/add-book", params });
});
