/*
 * Pins the spine rules to fixed numbers, so that a change to the hash or to a formula, which would
 * make known books look different, shows up.
 */
import {
  getLeanGap,
  getSpineColorIndex,
  getSpineHeight,
  getSpineWidth,
  hashId,
  packShelves,
} from "./spineRules";

// Unusable counts fall back to 300 pages: 12 + 300 / 25 = 24. At 112 pages 16.48 rounds down, at
// 113 pages 16.52 rounds up.
test.each([
  [undefined, 24],
  [null, 24],
  [0, 24],
  [-5, 24],
  [NaN, 24],
  [112, 16],
  [113, 17],
  [787, 43],
  [788, 44],
  [5000, 44],
])("a book of %s pages is %i wide", (pages, width) => {
  expect(getSpineWidth(pages)).toBe(width);
});

test("height and colour come from the id, also where its hash passes 31 bits", () => {
  expect([hashId(""), hashId("abc"), hashId("abcdef")]).toEqual([0, 96354, 2870581347]);
  expect([getSpineHeight("abc"), getSpineHeight("")]).toEqual([132, 123]);
  expect([getSpineColorIndex("abcdef", 10), getSpineColorIndex("abc", 0)]).toEqual([7, 0]);
  expect([120, 122, 128, 135, 140].map((height) => getLeanGap(height))).toEqual([
    19, 20, 21, 22, 22,
  ]);
});

// Spines 130 high keep 21 points free for the lean, so 99 leaves 78: exactly 3 × 24 + 2 × 3.
test.each([
  ["nothing", [], 100, []],
  ["books that fill it exactly", [24, 24, 24], 99, [[0, 1, 2]]],
  ["a point less", [24, 24, 24], 98, [[0, 1], [2]]],
  ["a book wider than the shelf", [24, 44, 24], 40, [[0], [1], [2]]],
])("a shelf takes %s", (_case, widths, shelfWidth, shelves) => {
  const heights = widths.map(() => 130);
  expect(packShelves({ widths, heights, shelfWidth, gap: 3 })).toEqual(shelves);
});
