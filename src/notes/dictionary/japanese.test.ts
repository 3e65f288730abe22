import { getDictionaryForms, MAX_DICTIONARY_FORMS } from "./japaneseForms";
import { getJapanesePos, type JapaneseEntry, toJapaneseMeanings } from "./japaneseMeanings";

const formsOf = (word: string) =>
  getDictionaryForms(word).map(({ form, wordClass, depth }) => `${form} ${wordClass} ${depth}`);

test("an inflected word leads to what the dictionary may list", () => {
  expect(formsOf(" 食べなかった ")).toEqual([
    "食べなかった null 0",
    "食べなかっる v1 1",
    "食べなかく v5k-s 1",
    "食べなかう v5 1",
    "食べなかつ v5 1",
    "食べなかる v5 1",
    "食べない adj-i 1",
    "食べる v1 2",
    "食ぶ v5 3",
  ]);
  expect(formsOf("行った").slice(1, 4)).toEqual(["行っる v1 1", "行く v5k-s 1", "行う v5 1"]);
  expect(formsOf("する")).not.toContain(" vs 1");
  expect(formsOf(" ")).toEqual([]);
  expect(formsOf("られませんでしたらせられていなかった").length).toBeLessThanOrEqual(
    MAX_DICTIONARY_FORMS,
  );
});

test.each([
  ["読んでいた", "読む v5 3"],
  ["勉強した", "勉強 vs 1"],
  ["来ませんでした", "来る vk 1"],
  ["こなかった", "くる vk 2"],
  ["高さ", "高い adj-i 1"],
  ["よかった", "よい adj-ix 1"],
  ["読みたくない", "読む v5 2"],
])("%s comes from %s", (word, form) => {
  expect(formsOf(word)).toContain(form);
});

function makeEntry(headword: string, values: Partial<JapaneseEntry> = {}): JapaneseEntry {
  return { headword, reading: null, forms: [headword], isCommon: false, senses: [], ...values };
}

function makeSenses(pos: string, count: number) {
  return Array.from({ length: count }, (_, index) => ({
    pos: [pos],
    glosses: [`${pos} ${index}`],
  }));
}

describe("meanings", () => {
  const lookUp = (word: string, entries: JapaneseEntry[]) =>
    toJapaneseMeanings(entries, getDictionaryForms(word)).map(
      ({ headword, definition }) => `${headword}: ${definition}`,
    );

  test("are shared out among the entries, three for each before any has more", () => {
    const entries = (first: number, second: number) => [
      makeEntry("猫", { senses: makeSenses("n", first) }),
      makeEntry("猫", { reading: "ねこ", senses: makeSenses("ctr", second) }),
    ];
    const n = ["猫: n 0", "猫: n 1", "猫: n 2", "猫: n 3"];
    expect(lookUp("猫", entries(5, 2))).toEqual([...n.slice(0, 3), "猫: ctr 0", "猫: ctr 1"]);
    expect(lookUp("猫", entries(5, 1))).toEqual([...n, "猫: ctr 0"]);
  });

  test("come from the nearest entry, the main spelling and the common word first", () => {
    const senses = makeSenses("n", 1);
    const entries = [
      makeEntry("ネコ", { forms: ["ネコ", "猫"], isCommon: true, senses }),
      makeEntry("猫", { reading: "a", senses }),
      makeEntry("猫", { reading: "b", senses: makeSenses("ctr", 1), isCommon: true }),
      makeEntry("犬", { senses }),
    ];
    expect(lookUp("猫", entries)).toEqual(["猫: ctr 0", "猫: n 0", "ネコ: n 0"]);
  });

  test("of a word that was reduced are those that inflect like it", () => {
    const study = makeEntry("勉強", {
      senses: [...makeSenses("n", 1), ...makeSenses("vs", 1), { pos: ["vs"], glosses: [" "] }],
    });
    expect(lookUp("勉強した", [study])).toEqual(["勉強: vs 0"]);
    expect(lookUp("勉強", [study])).toEqual(["勉強: n 0", "勉強: vs 0"]);
  });
});

test("the first tag that says something names the part of speech", () => {
  expect(getJapanesePos(["vt", "v5k"])).toBe("verb");
  expect(getJapanesePos(["adj-no", "n"])).toBe("noun");
  expect(getJapanesePos(["uk"])).toBeNull();
});
