import { addReader, signInAs } from "../../../local/testing/readers";
import { addClub, addWork } from "../../../supabase/tests/rows";
import {
  addPollWinner,
  closeClubPoll,
  deleteClubPoll,
  getClubPolls,
  getMyPollReminders,
  startClubPoll,
  voteInClubPoll,
} from "./polls";

const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000);

test("a club chooses its next book, and refusals tell why in the reader's words", async () => {
  const [owner, member] = [await addReader(), await addReader()];
  const club = await addClub({ owner, member });
  const works = [(await addWork({ title: "Emma" })).id, (await addWork({ title: "Evelina" })).id];

  await signInAs(owner);
  await expect(startClubPoll(club.id, works.slice(1), inHours(24))).rejects.toThrow(
    "Choose two to five books.",
  );
  await expect(startClubPoll(club.id, works, inHours(0))).rejects.toThrow("between an hour and 30");
  const pollId = await startClubPoll(club.id, works, inHours(24));
  await expect(startClubPoll(club.id, works, inHours(24))).rejects.toThrow("already has an open");

  await signInAs(member);
  expect(await getMyPollReminders()).toEqual([
    { pollId, clubId: club.id, clubName: "Porch Lights", closesAt: expect.any(String) as string },
  ]);
  const open = (await getClubPolls(club.id))?.open;
  expect(open?.options).toMatchObject([
    { title: "Emma", votes: null },
    { title: "Evelina", votes: null },
  ]);
  const [emma = "", evelina = ""] = open?.options.map(({ id }) => id) ?? [];
  await voteInClubPoll(pollId, emma);
  await voteInClubPoll(pollId, evelina);
  await expect(closeClubPoll(pollId)).rejects.toThrow("This poll isn't available anymore.");
  expect(await getMyPollReminders()).toEqual([]);

  await signInAs(owner);
  await closeClubPoll(pollId);
  await expect(voteInClubPoll(pollId, emma)).rejects.toThrow("This poll has closed.");
  await expect(addPollWinner(pollId, works[0] ?? "")).rejects.toThrow("didn't win this poll");
  const addedClubBookId = await addPollWinner(pollId, works[1] ?? "");
  expect(await getClubPolls(club.id)).toMatchObject({
    open: null,
    recent: {
      isOpen: false,
      voterCount: 1,
      addedClubBookId,
      options: [{ votes: 0 }, { votes: 1 }],
    },
  });
  await deleteClubPoll(pollId);
  expect(await getClubPolls(club.id)).toEqual({ open: null, recent: null });
  await expect(getClubPolls("nonsense")).rejects.toThrow("Couldn't load the poll.");
  await expect(deleteClubPoll("nonsense")).rejects.toThrow("Couldn't save that. Try again.");
});
