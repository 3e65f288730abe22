/*
 * Turns a typed word into a query, asks the dictionary that fits it and keeps the answer in
 * `lookups`. A caller makes the query with `toDictionaryQuery`, awaits `lookUpWord` and then reads
 * the store under `keyOfQuery`, since the promise itself carries no meanings. Both dictionaries'
 * replies arrive as unknown data and are checked before they become meanings. An empty list is
 * stored as an answer, while a failure stores nothing, so the same word can be asked again.
 */
import { callRpc, FunctionError, invokeFunction } from "@/backend/calls";
import { anyNumberOf } from "@/backend/checks";
import i18n from "@/backend/i18n";
import { isRecord, listOf, textOrNull } from "@/backend/readers";
import { createSetting, createStore } from "@/backend/store";

import { getDictionaryForms, isJapaneseWord } from "./japaneseForms";
import { isJapaneseEntry, toJapaneseMeanings } from "./japaneseMeanings";

export const DICTIONARY_LANGUAGES = ["english", "spanish"] as const;
export type DictionaryLanguage = (typeof DICTIONARY_LANGUAGES)[number];

/** The language of the words that aren't Japanese, as the reader chose it on this device. */
export const dictionaryLanguage = createSetting<DictionaryLanguage>(
  "quillmere.dictionaryLanguage",
  (stored) => DICTIONARY_LANGUAGES.find((language) => language === stored) ?? null,
  "english",
);

export type DictionarySource = "collegiate" | "spanish" | "jmdict";

export interface DictionaryMeaning {
  /** Null when it says no more than the word that was looked up. */
  headword: string | null;
  /**
   * Empty when the dictionary gives none.
   */
  partOfSpeech: string;
  definition: string;
}

/** A word and the dictionary that answers for it. */
export interface DictionaryQuery {
  /** With single spaces. */
  word: string;
  source: DictionarySource;
}

const MAX_MEANINGS = 5;

/** Every answer since the app started, also that there is no such word; by `keyOfQuery`. */
export const lookups = createStore<ReadonlyMap<string, DictionaryMeaning[]>>(new Map());

export function toDictionaryQuery(typed: string, language: DictionaryLanguage): DictionaryQuery {
  const word = typed.trim().replace(/\s+/g, " ");
  // The script decides before the chosen language does: 読んでいた goes to "jmdict" even when the
  // reader chose Spanish.
  if (isJapaneseWord(word)) return { word, source: "jmdict" };
  return { word, source: language === "spanish" ? "spanish" : "collegiate" };
}

export function keyOfQuery({ source, word }: DictionaryQuery): string {
  // A line break can't occur in a word from `toDictionaryQuery`, which turns it into a space, so
  // source and word can't run together. Case is kept: "Run" and "run" are two keys.
  return `${source}\n${word}`;
}

/** Adds the answer to `lookups`. Throws what the reader can do without one. */
export async function lookUpWord(query: DictionaryQuery): Promise<void> {
  const key = keyOfQuery(query);
  if (lookups.get().has(key)) return;
  const ask = query.source === "jmdict" ? lookUpJapanese : lookUpMerriamWebster;
  const meanings = await ask(query).catch((cause: unknown) => {
    // 429 is HTTP's "too many requests". Anything else, also a TypeError for a malformed reply,
    // becomes the general message.
    const isOverLimit = cause instanceof FunctionError && cause.status === 429;
    const text = isOverLimit ? "library.notes.dictionary.limit" : "library.notes.dictionary.failed";
    throw new Error(i18n.t(text), { cause });
  });
  // The store is read again after the wait, so answers that came in meanwhile are kept, and the
  // copy leaves the earlier map unchanged.
  lookups.set(new Map(lookups.get()).set(key, meanings));
}

const areEntries = anyNumberOf(isJapaneseEntry);

async function lookUpJapanese({ word }: DictionaryQuery): Promise<DictionaryMeaning[]> {
  const forms = getDictionaryForms(word);
  const args = { p_forms: forms.map(({ form }) => form) };
  const entries: unknown = await callRpc("look_up_japanese_words", args);
  if (!areEntries(entries)) throw new TypeError("The dictionary sent no entries");
  return toJapaneseMeanings(entries, forms, MAX_MEANINGS).map(
    ({ headword, reading, pos, definition }) => ({
      headword: reading
        ? i18n.t("library.notes.dictionary.headwordReading", { headword, reading })
        : nullIfSame(headword, word),
      partOfSpeech: pos ? i18n.t(`library.notes.dictionary.japanesePos.${pos}`) : "",
      definition,
    }),
  );
}

async function lookUpMerriamWebster(query: DictionaryQuery): Promise<DictionaryMeaning[]> {
  const { word, source } = query;
  const dictionary: DictionaryLanguage = source === "spanish" ? "spanish" : "english";
  const reply: unknown = await invokeFunction("look-up-word", { word, dictionary });
  if (!isRecord(reply)) throw new TypeError("The dictionary sent no answer");
  // Any other status counts as an answer without meanings, which `lookUpWord` stores like the
  // rest.
  if (reply.status !== "found") return [];
  if (!Array.isArray(reply.senses)) throw new TypeError("The dictionary sent no senses");
  return listOf(reply.senses, toMeaning)
    .slice(0, MAX_MEANINGS)
    .map((meaning) => ({ ...meaning, headword: nullIfSame(meaning.headword, word) }));
}

/**
 * Null for a sense without a definition; a missing headword or part of speech becomes empty text
 * instead.
 */
function toMeaning(sense: unknown) {
  const { headword, partOfSpeech, definition } = isRecord(sense) ? sense : {};
  const text = textOrNull(definition);
  if (!text) return null;
  return {
    headword: textOrNull(headword) ?? "",
    partOfSpeech: textOrNull(partOfSpeech) ?? "",
    definition: text,
  };
}

function nullIfSame(headword: string, word: string): string | null {
  // "Voluminous" typed for "voluminous" gives null, while "run" found for "ran" is kept.
  return headword.toLowerCase() === word.toLowerCase() ? null : headword;
}
