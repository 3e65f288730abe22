/**
 * The class of a form: a result class says how the word inflects, an application class what a rule may be
 * applied to. "te" and "v1", among others, are both.
 */
type FormClass =
  | "v1" // 食べる
  | "v5" // 読む
  | "v5k-s" // 行く
  | "vk" // 来る
  | "vs" // する, or a noun that takes it
  | "adj-i" // 寒い
  | "adj-ix" // よい
  | "te"
  | "ta"
  | "masu"
  | "other";

/** Takes an ending back: what ended in `ending` has `base` in its place. */
interface FormRule {
  ending: string;
  base: string;
  to: FormClass;
  from: FormClass;
}

/** What a word may be in the dictionary. */
export interface DictionaryForm {
  form: string;
  /** Null for the word as typed, which may be anything. */
  wordClass: FormClass | null;
  /** How many endings were taken back. */
  depth: number;
}

export const MAX_DICTIONARY_FORMS = 30;
const MAX_DEPTH = 3;

/** Endings by the class of the forms they make. The order decides which guess comes first. */
type Endings = Partial<Record<FormClass, string[]>>;

function takeBack(to: FormClass, base: string, endings: Endings): FormRule[] {
  return Object.entries(endings).flatMap(([from, texts]) =>
    texts.map((ending) => ({ ending, base, to, from: from as FormClass })),
  );
}

const POLITE = ["ます", "ました", "ません", "ませんでした"];

const ICHIDAN = takeBack("v1", "る", {
  ta: ["た"],
  te: ["て"],
  "adj-i": ["ない", "たい"],
  masu: POLITE,
  v1: ["られる", "させる"],
  other: ["よう", "れば"],
});

/** The base, its row of the kana table and its past and te-form. */
const GODAN = [
  ["う", "わいえお", "った", "って"],
  ["く", "かきけこ", "いた", "いて"],
  ["ぐ", "がぎげご", "いだ", "いで"],
  ["す", "さしせそ", "した", "して"],
  ["つ", "たちてと", "った", "って"],
  ["ぬ", "なにねの", "んだ", "んで"],
  ["ぶ", "ばびべぼ", "んだ", "んで"],
  ["む", "まみめも", "んだ", "んで"],
  ["る", "らりれろ", "った", "って"],
].flatMap(([base = "", [a, i, e, o] = "", past = "", teForm = ""]) =>
  takeBack("v5", base, {
    ta: [past],
    te: [teForm],
    "adj-i": [`${a}ない`, `${i}たい`],
    masu: POLITE.map((ending) => i + ending),
    v1: [`${e}る`, `${a}れる`, `${a}せる`],
    other: [`${o}う`, `${e}ば`],
  }),
);

const KURU = Object.entries({
  ta: ["きた"],
  te: ["きて"],
  "adj-i": ["こない"],
  v1: ["こられる"],
  other: ["こよう", "くれば"],
  masu: POLITE.map((ending) => `き${ending}`),
} satisfies Endings).flatMap(([from, texts]) =>
  texts.flatMap((text) => [
    ...takeBack("vk", "来る", { [from]: [`来${text.slice(1)}`] }),
    ...takeBack("vk", "くる", { [from]: [text] }),
  ]),
);

const SURU_ENDINGS: Endings = {
  ta: ["した"],
  te: ["して"],
  "adj-i": ["しない", "したい"],
  v1: ["される", "させる"],
  other: ["しよう", "すれば"],
  masu: POLITE.map((ending) => `し${ending}`),
};

const RULES: FormRule[] = [
  ...ICHIDAN,
  ...takeBack("v5k-s", "く", { ta: ["った"], te: ["って"] }),
  ...GODAN,
  ...KURU,
  ...takeBack("vs", "する", SURU_ENDINGS),
  ...takeBack("vs", "", SURU_ENDINGS),
  ...takeBack("vs", "", { other: ["する"] }),
  ...takeBack("adj-i", "い", {
    ta: ["かった"],
    "adj-i": ["くない"],
    te: ["くて"],
    other: ["く", "さ", "ければ"],
  }),
  ...["よ", "良"].flatMap((stem) =>
    takeBack("adj-ix", `${stem}い`, {
      ta: [`${stem}かった`],
      "adj-i": [`${stem}くない`],
      te: [`${stem}くて`],
      other: [`${stem}く`],
    }),
  ),
  ...takeBack("te", "て", { v1: ["ている", "てる"] }),
  ...takeBack("te", "で", { v1: ["でいる", "でる"] }),
];

export function isJapaneseWord(text: string): boolean {
  return /[\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}]/u.test(text);
}

/**
 * The word as typed, and what it may come from: 食べなかった from 食べない, and that from 食べる. Most of it
 * is no word at all, which the dictionary tells.
 */
export function getDictionaryForms(word: string): DictionaryForm[] {
  const typed: DictionaryForm = { form: word.trim(), wordClass: null, depth: 0 };
  if (!typed.form) return [];

  const forms = [typed];
  const known = new Set<string>();
  let newest = [typed];
  for (let depth = 1; depth <= MAX_DEPTH; depth += 1) {
    newest = newest
      .flatMap((item) => reduce(item, depth))
      .filter((item) => {
        const key = `${item.form} ${item.wordClass}`;
        const isNew = !known.has(key);
        known.add(key);
        return isNew;
      });
    // A te-form only leads on: no dictionary lists one.
    forms.push(...newest.filter(({ wordClass }) => wordClass !== "te"));
  }
  return forms.slice(0, MAX_DICTIONARY_FORMS);
}

function reduce({ form, wordClass }: DictionaryForm, depth: number): DictionaryForm[] {
  return RULES.filter(
    ({ ending, from }) => (wordClass === null || wordClass === from) && form.endsWith(ending),
  )
    .map(({ ending, base, to }) => ({
      form: form.slice(0, -ending.length) + base,
      wordClass: to,
      depth,
    }))
    .filter((found) => found.form !== "" && found.form !== form);
}
