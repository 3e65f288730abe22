import { anyNumberOf, type Checked, isFlag, isText, orNull, recordWith } from "@/backend/checks";
import type { EnglishTexts } from "@/backend/texts";

import type { DictionaryForm } from "./japaneseForms";

const isJapaneseSense = recordWith({ pos: anyNumberOf(isText), glosses: anyNumberOf(isText) });
type JapaneseSense = Checked<typeof isJapaneseSense>;

export const isJapaneseEntry = recordWith({
  headword: isText,
  reading: orNull(isText),
  /** All its spellings and readings. */
  forms: anyNumberOf(isText),
  isCommon: isFlag,
  senses: anyNumberOf(isJapaneseSense),
});
/** An entry of the Japanese dictionary, with its own tags for the parts of speech. */
export type JapaneseEntry = Checked<typeof isJapaneseEntry>;

export interface JapaneseMeaning {
  headword: string;
  reading: string | null;
  pos: JapanesePos | null;
  definition: string;
}

type JapanesePos = keyof typeof EnglishTexts.library.notes.dictionary.japanesePos;

/** The first that fits decides: 勉強 is a noun before it is a verb. */
const PARTS_OF_SPEECH: [JapanesePos, RegExp][] = [
  ["noun", /^(n|n-.*|adj-no)$/],
  ["verb", /^v[15kszrn24]/],
  ["adjective", /^adj-(i|ix|ku|shiku)$/],
  ["naAdjective", /^adj-(na|nari|t|f|pn)$/],
  ["adverb", /^adv(-to)?$/],
  ["expression", /^exp$/],
  ["pronoun", /^pn$/],
  ["particle", /^prt$/],
  ["conjunction", /^conj$/],
  ["interjection", /^int$/],
  ["counter", /^ctr$/],
  ["prefix", /^pref$/],
  ["suffix", /^suf$/],
  ["number", /^num$/],
  ["auxiliary", /^aux/],
];

export function getJapanesePos(tags: readonly string[]): JapanesePos | null {
  for (const tag of tags) {
    const part = PARTS_OF_SPEECH.find(([, form]) => form.test(tag));
    if (part) return part[0];
  }
  return null;
}

/** The tags of the words that inflect as the form does; a word as typed may be any. */
const TAGS_OF_CLASS: Partial<Record<string, RegExp>> = {
  v1: /^v1(-s)?$/,
  v5: /^v5/,
  "v5k-s": /^v5k-s$/,
  vk: /^vk$/,
  vs: /^vs/,
  "adj-i": /^adj-i$/,
  "adj-ix": /^adj-ix$/,
};

function fits({ pos }: JapaneseSense, { wordClass }: DictionaryForm): boolean {
  return wordClass === null || pos.some((tag) => TAGS_OF_CLASS[wordClass]?.test(tag));
}

const FIRST_SENSES = 3;

/** The meanings of the entries that come nearest to the typed word, those of an entry together. */
export function toJapaneseMeanings(
  entries: readonly JapaneseEntry[],
  forms: readonly DictionaryForm[],
  max = 5,
): JapaneseMeaning[] {
  const ranked = entries
    .flatMap((entry) => matchEntry(entry, forms) ?? [])
    .sort(
      (one, other) =>
        one.form.depth - other.form.depth ||
        Number(other.isMain) - Number(one.isMain) ||
        Number(other.entry.isCommon) - Number(one.entry.isCommon) ||
        one.guess - other.guess,
    )
    .map(({ entry, form }) => listMeanings(entry, form));

  // Each entry has its first few senses before any has more.
  let room = max;
  const counts = ranked.map((meanings) => {
    const count = Math.min(meanings.length, FIRST_SENSES, room);
    room -= count;
    return count;
  });
  return ranked.flatMap((meanings, place) => {
    const count = counts[place] ?? 0;
    const further = Math.min(meanings.length - count, room);
    room -= further;
    return meanings.slice(0, count + further);
  });
}

/** How the entry comes from the typed word: by the fewest steps, and by its main spelling if it can. */
function matchEntry(entry: JapaneseEntry, forms: readonly DictionaryForm[]) {
  const matches = forms
    .map((form, guess) => ({
      entry,
      form,
      guess,
      isMain: form.form === entry.headword || form.form === entry.reading,
    }))
    .filter(
      ({ form }) =>
        entry.forms.includes(form.form) && entry.senses.some((sense) => fits(sense, form)),
    );
  const depth = Math.min(...matches.map(({ form }) => form.depth));
  const nearest = matches.filter(({ form }) => form.depth === depth);
  return nearest.find(({ isMain }) => isMain) ?? nearest[0];
}

function listMeanings(entry: JapaneseEntry, form: DictionaryForm): JapaneseMeaning[] {
  const { headword, reading } = entry;
  return entry.senses
    .filter((sense) => fits(sense, form))
    .map(({ pos, glosses }) => ({
      headword,
      reading,
      pos: getJapanesePos(pos),
      definition: glosses.join("; ").trim(),
    }))
    .filter(({ definition }) => definition !== "");
}
