import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { loseAnswers } from "../../../local/testing/network";
import { addReader, signInAs } from "../../../local/testing/readers";
import { createBookList, getMyBookLists } from "../bookLists";
import { ListNameSheet } from "./ListNameSheet";

test("a new list doesn't take its own name, though the answer about it was lost", async () => {
  await signInAs(await addReader());
  await createBookList("Summer");
  const onSaved = jest.fn();
  const drawPage = async () => (
    <ListNameSheet visible lists={await getMyBookLists()} onClose={jest.fn()} onSaved={onSaved} />
  );
  render(await drawPage());
  async function create(name: string) {
    fireEvent.changeText(screen.getByLabelText("List name"), name);
    await act(async () => fireEvent.press(screen.getByRole("button", { name: "Create list" })));
  }

  await create("summer");
  expect(screen.getByText("You already have a list with that name.")).toBeVisible();
  const connection = loseAnswers("create_book_list");
  await create("Winter");
  expect(await screen.findByText(/^Something went wrong/)).toBeVisible();
  connection.mockRestore();

  screen.rerender(await drawPage());
  await create("Winter");
  await waitFor(() => expect(onSaved).toHaveBeenCalledWith(expect.any(String), "Winter"));
  expect(await getMyBookLists()).toHaveLength(2);
});
