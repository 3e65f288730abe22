import configure from "../../app.config";
import {
  buildFriendLink,
  cleanFriendCode,
  rememberFriendCode,
  takeFriendCode,
} from "./friendCodes";
import { cleanDisplayName, isValidDisplayName } from "./profileRules";
import { getLibraryAudience } from "./profiles";
import { filterFavoriteCandidates, mergeFavoriteCandidates, toggleFavorite } from "./showcaseRules";

const CODE = "0123456789ab";
process.env.EXPO_PUBLIC_SITE_URL = "https://quillmere.example/";

test.each([
  [`https://quillmere.example/join?friend=${CODE.toUpperCase()}`, CODE],
  [`look: /join?code=1&FRIEND=${CODE}&x=2`, CODE],
  [`/join?friend=${CODE}#top`, CODE],
  [`  ${CODE} `, CODE],
  [buildFriendLink(CODE), CODE],
  [`friend=${CODE}`, null],
  [CODE.slice(1), null],
  [`${CODE}0`, null],
  ["0123456789ag", null],
  [123456789012, null],
])("the friend code in %p is %p", (text, code) => {
  expect(cleanFriendCode(text)).toBe(code);
});

test("phones open a friend link in the app", () => {
  const { protocol, host, pathname } = new URL(buildFriendLink(CODE));
  const { android } = configure({ config: {} } as Parameters<typeof configure>[0]);
  const link = { scheme: protocol.slice(0, -1), host, path: pathname };
  expect(android?.intentFilters).toEqual([expect.objectContaining({ data: link })]);
});

test("a friend code that waits for a sign-in is given out once, the newest only", () => {
  rememberFriendCode("one");
  rememberFriendCode("two");
  expect([takeFriendCode(), takeFriendCode()]).toEqual(["two", null]);
});

test.each([
  ["", true],
  ["Zoë D'Arcy-Müller Jr.", true],
  ["李 小龍", true],
  ["a".repeat(50), true],
  ["a".repeat(51), false],
  // Letters outside the basic plane take two units.
  ["𐐀".repeat(25), true],
  ["𐐀".repeat(26), false],
  ["Ada O’Brien", true],
  ["علی\u200cرضا", true],
  ["A\u200cda", false],
  ["under_score", false],
  ["Ada 🙂", false],
])("the name %p is valid: %p", (name, isValid) => {
  expect(isValidDisplayName(cleanDisplayName(`  ${name}\t `))).toBe(isValid);
});

test("a hidden library names the wider of its two audiences", () => {
  const audience = (
    shelvesVisibility: "friends" | "only_me",
    finishedVisibility: "friends_and_followers" | "only_me",
  ) => getLibraryAudience({ shelvesVisibility, finishedVisibility });
  expect(audience("friends", "friends_and_followers")).toBe("friends_and_followers");
  expect(audience("friends", "only_me")).toBe("friends");
  expect(audience("only_me", "only_me")).toBe("only_me");
});

test("a showcase holds four books in the order in which they were picked", () => {
  const full = ["a", "b", "c", "d"].reduce<string[]>(toggleFavorite, []);
  expect(toggleFavorite(full, "e")).toEqual(full);
  expect(toggleFavorite(toggleFavorite(full, "b"), "b")).toEqual(["a", "c", "d", "b"]);
});

test("the books to pick from are listed once and found by any words of title and author", () => {
  const book = (workId: string, title: string, ...authors: string[]) => ({
    workId,
    title,
    authors,
    coverUrl: null,
  });
  const emma = book("1", "Émma", "J. A. Austen");
  const dune = book("2", "Dune’s");
  const books = mergeFavoriteCandidates([dune], [emma, dune]);
  expect(books).toEqual([dune, emma]);
  expect(filterFavoriteCandidates(books, " ja austen  EMMA ")).toEqual([emma]);
  expect(filterFavoriteCandidates(books, "Düne's")).toEqual([dune]);
  expect(filterFavoriteCandidates(books, " ")).toEqual(books);
});
