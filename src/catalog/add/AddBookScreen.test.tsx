import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { AddBookScreen } from "./AddBookScreen";

const mockReplace = jest.fn();
jest.mock("@/navigation/navigation", () => ({ useOwnPage: () => ({ replace: mockReplace }) }));
jest.mock("expo-router", () => ({
  useLocalSearchParams: () => ({ title: "The Dispossessed" }),
  useFocusEffect: jest.fn(),
}));

const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);

test("a typed book is compared with known ones before it is added", async () => {
  await signInAs(await addReader());
  render(<AddBookScreen />);
  press("Add book");
  expect(await screen.findByText("Add at least one author.")).toBeTruthy();

  // What is found for a title that was changed meanwhile is dropped.
  type("Author(s)", "Ursula K. Le Guin");
  press("Add book");
  type("Title", "The Dispossessed: an Ambiguous Utopia");
  await waitFor(() => expect(screen.getByRole("button", { name: "Add book" })).toBeEnabled());
  expect(screen.queryByText("Is it this book?")).toBeNull();
  expect(mockReplace).not.toHaveBeenCalled();

  press("Add book");
  await screen.findByText("Is it this book?");
  press("The Dispossessed");
  await waitFor(() => expect(mockReplace).toHaveBeenCalledTimes(1));
  const [picked] = await sql("select id from works where open_library_work_id = 'OL16W'");
  expect(mockReplace).toHaveBeenLastCalledWith({
    pathname: "/book/[workId]",
    params: { workId: picked?.id },
  });

  // Whoever leaves before the comparison ends adds nothing.
  type("Title", "A Book Nobody Else Has");
  press("Add book");
  screen.unmount();

  render(<AddBookScreen />);
  type("Title", "A Book Nobody Else Has");
  type("Author(s)", "Ursula K. Le Guin");
  press("Add book");
  type("Publisher (optional)", "Late Press");
  await waitFor(() => expect(mockReplace).toHaveBeenCalledTimes(2));
  const added = await sql(
    `select work_id, editions.id, publisher from works join editions on work_id = works.id
     where works.title = 'A Book Nobody Else Has'`,
  );
  expect(added).toMatchObject([{ publisher: "Late Press" }]);
  expect(mockReplace).toHaveBeenLastCalledWith({
    pathname: "/book/[workId]",
    params: { workId: added[0]?.work_id, editionId: added[0]?.id },
  });
});
