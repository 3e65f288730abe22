import type { GenreSlug } from "@/catalog/genres";

const BOOK_GENRE_CHIP_LIMIT = 3;

/** Lines that are only a link, a list marker or the address of a numbered link. */
const LEFT_OUT = [
  /^\s*(?:[-*]\s+)?\[[^\]]*\]\([^)]*\)\s*$/,
  /^\s*\*\s*$/,
  /^\s*\[\d+\]:\s*https?:/,
];

/** Catalog texts come with the marks of other sites: this leaves what a reader wants to see. */
export function cleanDescription(text: string | null | undefined): string | null {
  if (!text) return null;
  const [shown = ""] = text.replace(/\r\n?/g, "\n").split(/\n\s*-{5,}\s*(?:\n|$)/, 1);
  const lines = shown
    .split("\n")
    .filter((line) => !LEFT_OUT.some((form) => form.test(line)))
    .map(cleanLine);
  return (
    lines
      .join("\n")
      .replace(/\n{3,}/g, "\n\n")
      .trim() || null
  );
}

// Emphasis begins outside a word and ends outside one: "snake_case_names" and "2*3*4" stay.
const EMPHASIS = [
  /(^|[^\w*\\])\*\*(\S|\S.*?\S)\*\*(?![\w*])/g,
  /(^|[^\w\\])__(\S|\S.*?\S)__(?!\w)/g,
  /(^|[^\w*\\])\*([^\s*](?:[^*]*[^\s*\\])?)\*(?![\w*])/g,
  /(^|[^\w\\])_([^\s_](?:[^_]*[^\s_\\])?)_(?!\w)/g,
];

function cleanLine(line: string): string {
  const listItem = /^\s*\*\s+(?=\S)/.exec(line);
  let clean = listItem ? line.slice(listItem[0].length) : line;
  for (const pattern of EMPHASIS) clean = clean.replace(pattern, "$1$2");
  clean = clean
    .replace(/\\([[\]()_*])/g, "$1")
    .replace(/\[([^\]]+)\]\([^)]*\)/g, "$1")
    // "([source][1])"
    .replace(/\s*\(\[[^\]]*\]\[\d+\]\)/g, "")
    .trimEnd();
  return listItem ? `• ${clean}` : clean;
}

/** An edition's own title when it differs from the work's, which is then mentioned too. */
export function getDisplayTitle(
  workTitle: string,
  editionTitle: string | null,
): { title: string; original: string | null } {
  const own = editionTitle?.trim();
  if (!own || toComparable(own) === toComparable(workTitle)) {
    return { title: workTitle, original: null };
  }
  return { title: own, original: workTitle };
}

function toComparable(title: string): string {
  return title
    .normalize("NFKC")
    .toLocaleLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, "");
}

const YOUNG_READERS: GenreSlug[] = ["young_adult", "childrens"];
const BROAD_FICTION: GenreSlug[] = ["literary_fiction", "contemporary_fiction"];
const SPECIFIC_FICTION: GenreSlug[] = [
  "fantasy",
  "science_fiction",
  "mystery",
  "thriller",
  "horror",
  "romance",
  "historical_fiction",
  "short_stories",
];
const SPECIFIC_NONFICTION: GenreSlug[] = [
  "biography",
  "history",
  "science",
  "self_help",
  "true_crime",
];

/** The genres that say most about a book; a broad one goes where a narrower one says it better. */
export function pickBookGenres(genres: readonly GenreSlug[]): GenreSlug[] {
  const has = (group: readonly GenreSlug[]) => genres.some((genre) => group.includes(genre));
  const isBroad = (genre: GenreSlug) => BROAD_FICTION.includes(genre) || genre === "nonfiction";
  const isYoung = (genre: GenreSlug) => YOUNG_READERS.includes(genre);

  const broad = genres.filter((genre) =>
    genre === "nonfiction"
      ? !has(SPECIFIC_NONFICTION)
      : BROAD_FICTION.includes(genre) && !has(SPECIFIC_FICTION),
  );
  return [
    ...genres.filter((genre) => !isYoung(genre) && !isBroad(genre)),
    ...genres.filter(isYoung),
    ...broad,
  ].slice(0, BOOK_GENRE_CHIP_LIMIT);
}
