import { runInThisContext } from "node:vm";

import { getLanguageName } from "@/catalog/languageNames";

import { cleanDescription, getDisplayTitle, pickBookGenres } from "./bookTexts";

test.each([
  ["  A plain text. \r\nWith two lines.  ", "A plain text.\nWith two lines."],
  ["**Bold**, _soft_ and *both*", "Bold, soft and both"],
  ["snake_case_names and 2*3*4 stay", "snake_case_names and 2*3*4 stay"],
  ["See [the map](https://example.com/map).", "See the map."],
  ["The book.\n\n----------\nAlso in:\n[Another](https://example.com)", "The book."],
  ["The book. ([source][1])\r\n\r\n  [1]: https://example.com/a_book", "The book."],
  ["* one\n* two", "• one\n• two"],
  ["[Only a link](https://example.com)", null],
  ["", null],
  [null, null],
])("a description %j is shown as %j", (text, shown) => {
  expect(cleanDescription(text)).toBe(shown);
});

test("an edition's own title is shown, and the work's beside it when they differ", () => {
  expect(getDisplayTitle("Moby-Dick", "Moby Dick ")).toEqual({
    title: "Moby-Dick",
    original: null,
  });
  expect(getDisplayTitle("Emma", "Emma. Roman")).toEqual({
    title: "Emma. Roman",
    original: "Emma",
  });
});

test("languages have names, also on phones that can't name them", () => {
  expect(getLanguageName("ger", "en", { de: "German" })).toBe("German");
  Object.assign(Intl, { DisplayNames: runInThisContext("Intl.DisplayNames") });
  expect(getLanguageName("ger", "en", {})).toBe("German");
  expect(getLanguageName("not a code", "en", {})).toBe("not a code");
});

test("the genres that say most come first, broad ones only for want of narrower ones", () => {
  expect(pickBookGenres(["literary_fiction", "young_adult", "fantasy", "classics"])).toEqual([
    "fantasy",
    "classics",
    "young_adult",
  ]);
  expect(pickBookGenres(["nonfiction", "literary_fiction"])).toEqual([
    "nonfiction",
    "literary_fiction",
  ]);
});
