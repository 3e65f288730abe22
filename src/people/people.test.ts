import { nameOrUsername } from "@/account/person";
import { getFavoriteBooksOf } from "@/library/favorites";
import { block, getBlockedPeople, unblock } from "@/safety/blocks";

import {
  addFriends,
  addReader,
  befriend,
  type Reader,
  signInAs,
  sql,
} from "../../local/testing/readers";
import { addClub, addWork, insert } from "../../supabase/tests/rows";
import { getMyFriendLink, redeemFriendCode, resetMyFriendLink } from "./friendCodes";
import {
  changeUsername,
  getMyUsername,
  getUsernameChangeStatus,
  updateMyProfile,
} from "./myProfile";
import { getMySettings, updateMySettings } from "./mySettings";
import { getProfile, getUserReviews, searchPeople } from "./profiles";
import {
  DEFAULT_PROFILE_SECTIONS,
  getMyProfileSections,
  getProfileSections,
  setMyProfileSections,
} from "./profileSections";
import {
  acceptFriendRequest,
  follow,
  getClubFriendSuggestions,
  getConnections,
  getFriendRequests,
  removeFriendship,
  sendFriendRequest,
} from "./relationships";
import { getBooksInCommon, getFavoriteBooks, setFavoriteBooks } from "./showcase";

/** Does something as this reader, through the app's own modules. */
async function as<Result>(reader: Reader, act: () => Promise<Result>): Promise<Result> {
  await signInAs(reader);
  return act();
}

const namesOf = async (people: Promise<{ username: string }[]>) =>
  (await people).map((person) => person.username);

test("a request becomes a friendship once the other person accepts it", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const seenBy = (viewer: Reader, other: Reader) =>
    as(viewer, async () => (await getProfile(other.username))?.friendship);

  await as(ada, () => sendFriendRequest(ben.id));
  expect(await seenBy(ada, ben)).toBe("outgoing");
  expect(await seenBy(ben, ada)).toBe("incoming");
  expect(await namesOf(getFriendRequests())).toEqual([ada.username]);
  await expect(sendFriendRequest(ada.id)).rejects.toThrow("a request is waiting");

  await acceptFriendRequest(ada.id);
  expect(await getFriendRequests()).toEqual([]);
  expect(await seenBy(ada, ben)).toBe("friends");
  expect(await namesOf(getConnections(ben.id, "friends"))).toEqual([ada.username]);

  await as(ben, () => removeFriendship(ada.id));
  expect(await seenBy(ada, ben)).toBe("none");
  await expect(removeFriendship(`${ben.id},status.eq.accepted`)).rejects.toThrow("reader's id");
});

test("what is sent again after a lost answer is no error", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const carl = await addReader();
  await signInAs(ada);
  for (const act of [sendFriendRequest, sendFriendRequest, follow, follow]) await act(ben.id);
  await as(ben, () => acceptFriendRequest(ada.id));
  await as(ada, () => sendFriendRequest(ben.id));
  expect(await getProfile(ben.username)).toMatchObject({ friendship: "friends", iFollow: true });

  await block(ben.id);
  await block(ben.id);
  expect(await namesOf(getBlockedPeople())).toEqual([ben.username]);
  await sql("delete from auth.users where id = $1", [carl.id]);
  await expect(block(carl.id)).rejects.toThrow("This reader isn't available.");
});

test("nobody makes a friendship alone, or in another's name", async () => {
  const [ada, ben, carl] = await Promise.all([addReader(), addReader(), addReader()]);
  const friendships = ada.client.from("friendships");
  const ids = { requester_id: ada.id, addressee_id: ben.id };

  const forged = [
    await friendships.insert({ ...ids, status: "accepted" }),
    await friendships.insert({ requester_id: ben.id, addressee_id: ada.id }),
    await friendships
      .insert(ids)
      .then(() => friendships.update({ addressee_id: carl.id }).match(ids)),
  ];
  expect(forged.map((reply) => reply.error?.code)).toEqual(["42501", "42501", "42501"]);

  await friendships.update({ status: "accepted" }).match(ids);
  await carl.client.from("friendships").update({ status: "accepted" }).match(ids);
  expect(
    await sql("select status from public.friendships where requester_id = $1", [ada.id]),
  ).toEqual([{ status: "pending" }]);
});

test("a profile is changed by its owner, and only as far as the rules go", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const change = async (values: Record<string, unknown>, reader = ada) =>
    (await ada.client.from("profiles").update(values).eq("id", reader.id).select("id")).error?.code;

  expect(await change({ avatar_path: `${ada.id}/1.jpg` })).toBeUndefined();
  expect(await change({ avatar_path: `${ben.id}/1.jpg` })).toBe("23514");
  expect(await change({ avatar_path: `${ada.id}/../${ben.id}/1.jpg` })).toBe("23514");
  expect(await change({ username: "somebody" })).toBe("42501");

  await change({ bio: "Changed" }, ben);
  expect(await as(ada, () => getProfile(ben.username))).toMatchObject({ bio: null });

  await updateMyProfile({ displayName: "Ada L.", bio: "" });
  const profile = await getProfile(ada.username.toUpperCase());
  expect(profile).toMatchObject({ displayName: "Ada L.", bio: null, isMe: true, booksFinished: 0 });
});

test("a block hides both people from each other", async () => {
  const [ada, ben, carl] = (await addFriends(3)) as [Reader, Reader, Reader];
  const book = await addWork();
  await insert("reviews", { user_id: ada.id, work_id: book.id, stars: 4 });
  await insert("user_books", { user_id: ada.id, work_id: book.id, status: "finished" });
  await insert("user_books", { user_id: ben.id, work_id: book.id, status: "finished" });
  await as(ada, () => setFavoriteBooks([book.id]));
  const code = await getMyFriendLink();
  await as(ben, () => follow(ada.id));
  expect(await getBooksInCommon(ada.id)).toMatchObject({ totalCount: 1 });

  await as(ada, () => block(ben.id));

  const seen = async (other: Reader) => ({
    search: await searchPeople(other.username),
    connections: await Promise.all(
      (["friends", "followers", "following"] as const).map((kind) =>
        getConnections(other.id, kind),
      ),
    ),
    // Neither of the two is named among the friends of a third.
    carlsFriends: (await namesOf(getConnections(carl.id, "friends"))).includes(other.username),
    reviews: await getUserReviews(other.id),
    inCommon: await getBooksInCommon(other.id),
    showcase: await getFavoriteBooks(other.id),
    sections: await getProfileSections(other.id),
  });
  const nothing = {
    search: [],
    connections: [[], [], []],
    carlsFriends: false,
    reviews: [],
    inCommon: { books: [], totalCount: 0 },
    showcase: [],
    sections: null,
  };

  await signInAs(ben);
  expect(await getProfile(ada.username)).toBeNull();
  expect(await seen(ada)).toEqual(nothing);
  expect((await ben.client.from("profiles").select().eq("id", ada.id)).data).toEqual([]);
  expect(await redeemFriendCode(code)).toEqual({ result: "not_found", person: null });
  await expect(sendFriendRequest(ada.id)).rejects.toThrow("This reader isn't available.");
  await expect(follow(ada.id)).rejects.toThrow("can't be followed");
  expect(await getBlockedPeople()).toEqual([]);

  await signInAs(ada);
  expect(await seen(ben)).toEqual(nothing);
  expect(await getProfile(ben.username)).toMatchObject({
    iBlocked: true,
    friendship: "none",
    canSeeFinished: false,
    booksFinished: null,
    friendsCount: null,
  });
  expect(await namesOf(getBlockedPeople())).toEqual([ben.username]);

  await unblock(ben.id);
  expect(await namesOf(searchPeople(ben.username))).toEqual([ben.username]);

  // Nobody gets out of an admin's sight.
  const admin = await addReader({ isAdmin: true });
  await block(admin.id);
  expect(await as(admin, () => getProfile(ada.username))).toMatchObject({ id: ada.id });
});

test("a friend code asks, answers and tells friends apart", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const adasCode = await as(ada, getMyFriendLink);
  expect(await getMyFriendLink()).toBe(adasCode);
  expect((await redeemFriendCode(adasCode)).result).toBe("own");

  const bensCode = await as(ben, getMyFriendLink);
  expect(await redeemFriendCode(adasCode)).toMatchObject({
    result: "requested",
    person: { id: ada.id, username: ada.username, displayName: null, avatarUrl: null },
  });
  expect((await redeemFriendCode(adasCode)).result).toBe("already_requested");
  await signInAs(ada);
  expect((await redeemFriendCode(bensCode)).result).toBe("friends");
  expect((await redeemFriendCode(bensCode)).result).toBe("already_friends");

  const newCode = await resetMyFriendLink();
  await signInAs(ben);
  expect((await redeemFriendCode(adasCode)).result).toBe("not_found");
  expect((await redeemFriendCode(newCode)).result).toBe("already_friends");
});

test("whoever guesses friend codes learns nothing after ten tries, not even of a hit", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const code = await as(ada, getMyFriendLink);

  await signInAs(ben);
  for (let guess = 0; guess < 10; guess++) {
    expect((await redeemFriendCode(`00000000000${guess}`)).result).toBe("not_found");
  }
  expect((await redeemFriendCode(code)).result).toBe("too_many_tries");
});

test("people are found by the beginning of their username or of a word of their name", async () => {
  const reader = await addReader();
  const id = crypto.randomUUID().slice(0, 8);
  await addReader({ username: `b${id}_x`, displayName: `Zoë von É${id}-Lind${id}` });
  await addReader({ username: `b${id}` });

  await signInAs(reader);
  const found = (query: string) => namesOf(searchPeople(query));
  expect(await found(` @B${id}`)).toEqual([`b${id}`, `b${id}_x`]);
  expect(await found(`e${id}`)).toEqual([`b${id}_x`]);
  expect(await found(`von e${id}`)).toEqual([`b${id}_x`]);
  expect(await found(`lind${id}`)).toEqual([`b${id}_x`]);
  expect(await found(`b${id.slice(0, 7)}%`)).toEqual([]);
  expect(await found(" @ ")).toEqual([]);
  expect(await found(reader.username)).toEqual([]);
});

test("a username changes twice in 14 days and stays reserved for its owner", async () => {
  const [ada, ben] = [await addReader(), await addReader()];
  const first = ada.username;

  await signInAs(ada);
  expect(await getUsernameChangeStatus()).toEqual({ changesLeft: 2, nextChangeAt: null });
  await expect(changeUsername("no spaces")).rejects.toThrow("Usernames have 3 to 30");
  await expect(changeUsername(ben.username)).rejects.toThrow("That username isn't available.");
  await changeUsername(` ${first.toUpperCase()}.X `);
  expect(await getMyUsername()).toBe(`${first}.x`);

  await as(ben, () =>
    expect(changeUsername(first)).rejects.toThrow("That username isn't available."),
  );
  await as(ada, () => changeUsername(first));
  expect(await getUsernameChangeStatus()).toMatchObject({
    changesLeft: 0,
    nextChangeAt: expect.any(String),
  });
  await expect(changeUsername(`${first}.y`)).rejects.toThrow("can't change your username again");
});

test("settings decide what another reader sees", async () => {
  const [ada, ben] = (await addFriends(2)) as [Reader, Reader];
  const stranger = await addReader();
  const book = await addWork({ title: "Emma" });
  for (const reader of [ada, stranger]) {
    await insert("user_books", { user_id: reader.id, work_id: book.id, status: "finished" });
  }
  await insert("reviews", { user_id: ada.id, work_id: book.id, stars: 4.5 });
  await insert("book_favorites", { user_id: ada.id, work_id: book.id });

  const seenBy = (viewer: Reader) =>
    as(viewer, async () => {
      const profile = await getProfile(ada.username);
      return [
        profile?.booksFinished,
        profile?.canSeeReviews,
        (await getUserReviews(ada.id)).length,
        profile?.friendsCount,
        (await getConnections(ada.id, "friends")).length,
        (await getFavoriteBooksOf(ada.id, 0)).total,
      ];
    });
  expect(await seenBy(ben)).toEqual([1, true, 1, 1, 1, 1]);
  expect(await seenBy(stranger)).toEqual([null, false, 0, null, 0, 0]);
  expect(await getBooksInCommon(ada.id)).toEqual({ books: [], totalCount: 0 });

  await signInAs(ada);
  expect(await getMySettings()).toMatchObject({
    finishedVisibility: "friends",
    showTrendingBooks: true,
  });
  const settings = { finishedVisibility: "everyone", reviewVisibility: "only_me" } as const;
  expect(await updateMySettings({ ...settings, showTrendingBooks: false })).toMatchObject({
    ...settings,
    shelvesVisibility: "friends",
    showTrendingBooks: false,
    showClubActivity: true,
  });
  expect(await seenBy(ben)).toEqual([1, false, 0, 1, 1, 1]);
  expect(await seenBy(stranger)).toEqual([1, false, 0, 1, 1, 1]);
  expect(await getBooksInCommon(ada.id)).toMatchObject({
    books: [{ title: "Emma" }],
    totalCount: 1,
  });
});

test("the showcase keeps its order and the profile its sections", async () => {
  const [ada, ben] = (await addFriends(2)) as [Reader, Reader];
  const ids = [];
  for (let count = 0; count < 5; count++) ids.push((await addWork()).id);
  const [one = "", two = "", three = ""] = ids;
  const showcase = async () => (await getFavoriteBooks(ada.id)).map((book) => book.workId);

  await signInAs(ada);
  await setFavoriteBooks([one, two, three]);
  await setFavoriteBooks([three, one]);
  await expect(setFavoriteBooks(ids)).rejects.toThrow("Pick up to 4 books.");
  await expect(setFavoriteBooks([one, one])).rejects.toThrow("Pick each book once.");
  await expect(setFavoriteBooks([ada.id])).rejects.toThrow("isn't available anymore");

  expect(await getMyProfileSections()).toEqual(DEFAULT_PROFILE_SECTIONS);
  const sections = { ...DEFAULT_PROFILE_SECTIONS, showcaseTitle: "Read these" };
  await setMyProfileSections(sections);
  const tooLong = { ...sections, showcaseTitle: "x".repeat(41) };
  await expect(setMyProfileSections(tooLong)).rejects.toThrow("Use up to 40 characters.");

  await signInAs(ben);
  expect(await showcase()).toEqual([three, one]);
  expect(await getProfileSections(ada.id)).toEqual(sections);
  await as(ada, () => setMyProfileSections({ ...sections, isShowcaseShown: false }));
  expect(await getMyProfileSections()).toMatchObject({ showcaseTitle: "Read these" });
  expect(await as(ben, () => getProfileSections(ada.id))).toMatchObject({ showcaseTitle: null });
  expect(await as(ben, showcase)).toEqual([]);
});

test("clubs suggest members who are neither friends nor asked", async () => {
  const [ada, ben, carl, dora] = await Promise.all([
    addReader(),
    addReader(),
    addReader(),
    addReader({ displayName: "Dora" }),
  ]);
  await addClub({ owner: ada, moderator: carl, member: [ben, dora] });
  await befriend(ada, ben);
  await insert("friendships", { requester_id: carl.id, addressee_id: ada.id });

  const suggested = await as(ada, getClubFriendSuggestions);
  expect(suggested.map(nameOrUsername)).toEqual(["Dora"]);
});
