import { act, render, screen } from "@testing-library/react-native";

import { joinClubRead, savePlace } from "@/rafts/sharedReads";

import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { addClub, addWork } from "../../../supabase/tests/rows";
import { addClubBook, type ClubBook } from "../clubs";
import { CurrentBookCard } from "./CurrentBookCard";
import { useClubRead } from "./useClubRead";

jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));
jest.mock("@/navigation/navigation", () => ({ useOwnPage: () => ({}) }));

test("who only reads along with the club stands where the club sees them", async () => {
  const owner = await addReader();
  await signInAs(owner);
  const { id: clubId } = await addClub({ owner });
  const { id: workId } = await addWork();
  await addClubBook(clubId, workId, "current");
  const [book] = await sql<ClubBook>("select * from public.club_books where club_id = $1", [
    clubId,
  ]);
  const [read] = await sql<{ id: string }>(
    "select id from public.shared_reads where club_book_id = $1",
    [book?.id],
  );
  const id = read?.id ?? "";
  function Card() {
    const state = useClubRead(clubId, false);
    return book ? <CurrentBookCard book={book} meeting={undefined} read={state} /> : null;
  }

  await joinClubRead(id);
  render(<Card />);
  await screen.findByText("You haven't started it");
  for (const [percent, text] of [
    [40, "You're reading it · 40%"],
    [100, "You've finished it"],
  ] as const) {
    await act(() => savePlace({ id, workId }, { percent, page: null }));
    await screen.findByText(text);
  }
});
