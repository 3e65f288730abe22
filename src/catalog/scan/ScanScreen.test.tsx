import { fireEvent, render, screen } from "@testing-library/react-native";

import { addReader, signInAs } from "../../../local/testing/readers";
import { submitMissingBook } from "../books";
import { ScanScreen } from "./ScanScreen";

const mockReplacePage = jest.fn();
jest.mock("@/navigation/navigation", () => ({
  replacePage: (page: unknown) => mockReplacePage(page) as unknown,
  useOwnPage: () => ({}),
}));

test("a book whose ISBN waits for review can be added without it", async () => {
  const isbn = "9780804429573";
  await signInAs(await addReader());
  await submitMissingBook({ title: "Zebra Almanac", authors: ["Ada"], isbn });

  await signInAs(await addReader());
  render(<ScanScreen />);
  fireEvent.changeText(screen.getByPlaceholderText("978…"), isbn);
  fireEvent.press(await screen.findByRole("button", { name: "Add it without the ISBN" }));
  expect(mockReplacePage).toHaveBeenCalledWith("/add-book");
});
