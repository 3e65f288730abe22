import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import type { ReadingProgress } from "@/library/progress";
import type { ProgressUpdate } from "@/library/progressRules";

import { ReadingProgressCard } from "./ReadingProgressCard";

jest.mock("./ReadingTimer", () => ({ ReadingTimer: () => null }));

const NOTHING_LOGGED: ReadingProgress = {
  workId: "work",
  readingId: "read",
  page: null,
  percent: null,
  recordedOn: null,
  totalPages: null,
  isTotalEstimated: true,
  minutes: null,
  totalMinutes: null,
};

function renderCard(logged: Partial<ReadingProgress>, onSave = jest.fn()) {
  function Page() {
    const [isEditing, setIsEditing] = useState(false);
    return (
      <ReadingProgressCard
        workId="work"
        title="Emma"
        progress={{ ...NOTHING_LOGGED, ...logged }}
        isLoaded
        isUnavailable={false}
        editionPageCount={null}
        isEditing={isEditing}
        onEditingChange={setIsEditing}
        onSave={onSave}
        onMarkFinished={jest.fn()}
        onHistoryChanged={jest.fn()}
      />
    );
  }
  render(<Page />);
  return onSave;
}

const press = (role: string, name: string) =>
  act(async () => fireEvent.press(screen.getByRole(role, { name })));
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);

test.each<[Partial<ReadingProgress>, string]>([
  [{}, "No progress logged yet."],
  [{ page: 80 }, "Page 80"],
  [{ page: 80, totalPages: 300 }, "Page 80 of about 300 · 26%"],
  [{ page: 29, totalPages: 100, isTotalEstimated: false }, "Page 29 of 100 · 29%"],
  [{ percent: 42.5, totalPages: 300 }, "42% read"],
  [{ minutes: 320 }, "5 h 20 min listened"],
  [{ minutes: 45, totalMinutes: 690 }, "45 minutes of 11 h 30 min · 6%"],
])("%j reads as %s", (logged, text) => {
  renderCard(logged);
  expect(screen.getByText(text)).toBeTruthy();
});

test("an update keeps to the book's end, and reaching it offers to finish", async () => {
  const onSave = renderCard({ page: 300, totalPages: 320, isTotalEstimated: false });
  onSave.mockRejectedValueOnce(new Error("Start reading this book first."));
  await press("button", "Update progress");
  type("Page you're on", "321");
  await press("button", "Save progress");
  expect(screen.getByText(/^That's past the last page/)).toBeTruthy();
  expect(onSave).not.toHaveBeenCalled();

  type("Page you're on", "320");
  await press("button", "Save progress");
  expect(screen.getByText("Start reading this book first.")).toBeTruthy();
  await press("button", "Save progress");
  expect(onSave).toHaveBeenLastCalledWith(
    expect.objectContaining<Partial<ProgressUpdate>>({ page: 320, totalPages: 320 }),
  );
  expect(screen.getByText(/^You've reached the end/)).toBeTruthy();

  await press("button", "Update progress");
  await press("radio", "Time");
  type("Time listened", "12:00");
  type("Audiobook length", "11:30");
  await press("button", "Save progress");
  expect(screen.getByText(/^That's past the end of the audiobook/)).toBeTruthy();
});
