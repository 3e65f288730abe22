import { loseAnswers } from "../../local/testing/network";
import { addReader, signInAs, sql } from "../../local/testing/readers";
import { addClub, addWork } from "../../supabase/tests/rows";
import {
  changePickListBooks,
  getClubPickCandidates,
  getClubPickPreview,
  getClubPickSettings,
  mutateClubPicks,
} from "./clubPicks";
import { type ClubPickChange, isValidClubPickListName, parseClubPickMutation } from "./mutations";
import { parseClubPickCandidates, parseClubPickMember, parseClubPickPreview } from "./replies";

afterEach(() => jest.restoreAllMocks());

/** A club of the reader who is signed in, with a list of each kind and a preview of all it shows. */
async function addClubWithPicks() {
  const [owner, member] = [await addReader(), await addReader()];
  await signInAs(owner);
  const { id: clubId } = await addClub({ owner, member });
  const works: string[] = [];
  for (const title of ["Emma", "Evelina", "Cecilia"]) works.push((await addWork({ title })).id);
  const [emma = "", evelina = ""] = works;
  const change = (made: ClubPickChange) => mutateClubPicks({ p_club_id: clubId, ...made });

  await change({
    p_action: "create_list",
    p_payload: { id: crypto.randomUUID(), name: "Short", kind: "curated" },
  });
  await change({
    p_action: "create_list",
    p_payload: { id: crypto.randomUUID(), name: "Wishes", kind: "voted" },
  });
  const { lists, revision } = await getClubPickSettings(clubId);
  const [listId = "", wishesId = ""] = lists.map(({ id }) => id);
  await changePickListBooks(clubId, listId, () => [emma, evelina]);
  await change({ p_action: "nominate", p_payload: { work_id: emma } });
  const [candidate] = (await getClubPickCandidates(clubId, null)).items;
  const vote = { candidate_id: candidate?.id ?? "", value: 1 } as const;
  await change({ p_action: "vote", p_payload: vote });
  await change({
    p_action: "set_display",
    p_payload: {
      show_featured: true,
      show_current: true,
      show_upcoming: true,
      show_picks: true,
      show_history: true,
      list_ids: [wishesId],
      outsider_list_ids: [listId, wishesId],
      has_public_preview: true,
      expected_revision: revision,
      confirmed_exposure: true,
    },
  });
  return { clubId, owner, member, works, listId, change, vote };
}

test("what the database tells of a club's picks is understood, and nothing that differs from it", async () => {
  const { clubId, works } = await addClubWithPicks();
  const settings = await getClubPickSettings(clubId);
  const candidates = await getClubPickCandidates(clubId, null);
  await sql("insert into public.club_books (club_id, work_id) values ($1, $2)", [clubId, works[2]]);
  const preview = await getClubPickPreview(clubId);
  expect(settings.overview_lists).toMatchObject([{ books: [{ title: "Emma", my_vote: 1 }] }]);
  expect(preview.lists.map(({ books }) => books.length)).toEqual([2, 1]);
  expect(preview.reading).toMatchObject([{ status: "upcoming" }]);

  type Reply = Record<string, unknown>;
  const [curated, voted] = settings.lists;
  const [book, ranked, [item]] = [curated?.books[0], voted?.books[0], candidates.items];
  const withList = (list: object) => ({ ...settings, lists: [list] });
  const withBook = (changes: object) => withList({ ...curated, books: [{ ...book, ...changes }] });
  const withRanked = (changes: object) =>
    withList({ ...voted, books: [{ ...ranked, ...changes }] });
  const id = crypto.randomUUID();

  const cases: [isSound: boolean, parse: (reply: unknown) => unknown, reply: Reply][] = [
    [true, parseClubPickMember, withBook({ work_id: id.toUpperCase(), cover_url: null })],
    [false, parseClubPickMember, withBook({ subtitle: null })],
    [false, parseClubPickMember, withBook({ cover_url: undefined })],
    [false, parseClubPickMember, withBook({ authors: [7] })],
    [false, parseClubPickMember, withBook({ work_id: id.replaceAll("-", "") })],
    [true, parseClubPickMember, withRanked({ upvotes: 3, downvotes: 1, score: 2 })],
    [false, parseClubPickMember, withRanked({ upvotes: 3, downvotes: 1, score: 3 })],
    [false, parseClubPickMember, withRanked({ upvotes: "1" })],
    [true, parseClubPickMember, withRanked({ is_my_vote_counted: false })],
    [false, parseClubPickMember, withRanked({ my_vote: -1 })],
    [false, parseClubPickMember, withRanked({ my_vote: null })],
    [false, parseClubPickMember, withList({ ...curated, books: Array(11).fill(book) })],
    [false, parseClubPickMember, { ...settings, lists: Array(7).fill(curated) }],
    [false, parseClubPickMember, { ...settings, overview_list_ids: [id, id] }],
    [false, parseClubPickMember, { ...settings, revision: 1.5 }],
    [true, parseClubPickCandidates, { ...candidates, items: [], next_cursor: id }],
    [false, parseClubPickCandidates, { ...candidates, next_cursor: null }],
    [false, parseClubPickCandidates, { ...candidates, items: [], has_more: true }],
    [false, parseClubPickCandidates, { ...candidates, items: [{ ...item, status: "gone" }] }],
    [
      false,
      parseClubPickPreview,
      { ...preview, sections: { ...preview.sections, upcoming: false } },
    ],
    [
      false,
      parseClubPickPreview,
      { ...preview, lists: [{ ...preview.lists[1], books: [ranked] }] },
    ],
    [true, parseClubPickMutation, { ok: false, error_code: "staffOnly" }],
    [false, parseClubPickMutation, { ok: false, error_code: "no_such_code" }],
    [false, parseClubPickMutation, { ok: false, error_code: "staffOnly", revision: 1 }],
    [false, parseClubPickMutation, { ok: true, error_code: null, list_id: null, revision: 1 }],
  ];
  for (const [isSound, parse, reply] of cases) {
    const parsed = () => parse(JSON.parse(JSON.stringify(reply)));
    if (isSound) expect(parsed).not.toThrow();
    else expect(parsed).toThrow("Invalid club picks response");
  }
});

test("a new name for a list leaves alone whether it is switched on", async () => {
  const { clubId, listId, change } = await addClubWithPicks();
  const update = (changes: { name?: string; is_enabled?: boolean }) =>
    change({ p_action: "update_list", p_payload: { list_id: listId, ...changes } });
  await update({ is_enabled: false });
  await update({ name: "Brief" });
  const [list] = (await getClubPickSettings(clubId)).lists;
  expect(list).toMatchObject({ name: "Brief", is_enabled: false });
});

test("a refusal says why, and a change whose answer is lost is none", async () => {
  const { clubId, member, works, listId, change, vote } = await addClubWithPicks();
  const long = { name: "Long", kind: "curated" } as const;
  const create = () =>
    change({ p_action: "create_list", p_payload: { id: crypto.randomUUID(), ...long } });
  loseAnswers("mutate_club_picks");
  await create();
  await change({ p_action: "vote", p_payload: { ...vote, value: null } });
  await changePickListBooks(clubId, listId, (books) => books.toReversed());
  await expect(
    change({ p_action: "nominate", p_payload: { work_id: crypto.randomUUID() } }),
  ).rejects.toThrow("Couldn't save club picks. Please try again.");
  jest.restoreAllMocks();

  await expect(create()).rejects.toThrow("Another list already uses this name.");
  const [short] = (await getClubPickSettings(clubId)).lists;
  expect(short?.books.map((book) => book.work_id)).toEqual([works[1], works[0]]);

  await signInAs(member);
  await expect(changePickListBooks(clubId, listId, () => [])).rejects.toThrow(
    "Only club staff can manage these picks.",
  );
  await signInAs(await addReader());
  await expect(getClubPickSettings(clubId)).rejects.toThrow("Couldn't load club settings.");
});

test.each([
  ["Short ones", true],
  [" Short", false],
  ["", false],
  ["\t", false],
  ["Short\tones", false],
  ["\u00a0Short", true],
  ["Short\u0085", false],
  ["\u{1f4d6}".repeat(60), true],
  ["\u{1f4d6}".repeat(61), false],
])("a list may be called %j: %s", (name, isValid) => {
  expect(isValidClubPickListName(name)).toBe(isValid);
});
