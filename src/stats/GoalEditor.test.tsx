import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { GoalEditor } from "./GoalEditor";
import { clearReadingGoal, setReadingGoal } from "./stats";

jest.mock("./stats");
const save = jest.mocked(setReadingGoal);

beforeEach(() => {
  save.mockReset().mockResolvedValue();
  jest.mocked(clearReadingGoal).mockResolvedValue();
});

function open(goal: number | null) {
  const onSaved = jest.fn();
  const suggestions = [{ value: 31, label: "31 · finished in 2024" }];
  render(<GoalEditor {...{ year: 2025, goal, suggestions, onSaved }} onCancel={jest.fn()} />);
  const field = screen.getByLabelText("Books to read in 2025");
  const submit = () => act(async () => void fireEvent(field, "submitEditing"));
  return { onSaved, field, submit };
}

test("what isn't a goal stays on the phone, and a suggestion only fills the field", async () => {
  const { field, submit, onSaved } = open(null);
  expect(screen.queryByText("Remove goal")).toBeNull();
  await submit();
  expect(screen.getByText("Enter a whole number from 1 to 1000.")).toBeTruthy();

  fireEvent.press(screen.getByText("31 · finished in 2024"));
  expect(screen.queryByText(/^Enter a whole number/)).toBeNull();
  expect(field.props.value).toBe("31");
  expect(save).not.toHaveBeenCalled();
  await submit();
  expect(save.mock.calls).toEqual([[2025, 31]]);
  expect(onSaved).toHaveBeenCalledTimes(1);
});

test("two quick presses send one goal, and a refused one stays in the field", async () => {
  const { field, submit, onSaved } = open(12);
  fireEvent.changeText(field, "007");
  let refuse = (_: Error) => {};
  save.mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
  await submit();
  await submit();
  expect(save.mock.calls).toEqual([[2025, 7]]);

  await act(async () => refuse(new Error("Not signed in")));
  expect(screen.getByText("Not signed in")).toBeTruthy();
  expect(field.props.value).toBe("007");
  expect(onSaved).not.toHaveBeenCalled();

  // Until the page has read the year again, nothing else can be done.
  onSaved.mockReturnValueOnce(new Promise(() => {}));
  await act(async () => void fireEvent.press(screen.getByText("Remove goal")));
  expect(clearReadingGoal).toHaveBeenCalledWith(2025);
  await submit();
  expect(save).toHaveBeenCalledTimes(1);
});
