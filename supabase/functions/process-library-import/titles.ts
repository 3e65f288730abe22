import { AFTER_NAMES } from "../_shared/authorNames.ts";

const ADDITIONS = /(: an? (novel|novella|memoir|thriller|romance|biography))?\s*(\([^()]*\))?\s*$/i;

/** "The Nightingale: A Novel (The Wars, #1)" is "The Nightingale" in every catalog. */
export function bareTitle(title: string): string {
  const text = title.replaceAll("&amp;", "&");
  return text.replace(ADDITIONS, "") || text;
}

/** What stands before the subtitle. */
export function mainTitle(title: string): string {
  return title.split(":")[0] ?? title;
}

/** The words as they are compared: in lower case, without accents and punctuation. */
export function foldWords(text: string): string {
  const letters = text.normalize("NFKD").replace(/[\p{M}'’]/gu, "");
  return letters
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();
}

export function lastNameOf(author: string): string {
  const names = foldWords(author).split(" ");
  return names.findLast((name) => !AFTER_NAMES.has(name)) ?? "";
}
