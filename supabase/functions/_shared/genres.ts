// Libraries put several headings into one: "Fiction, science fiction, general". Each part counts.
const GENRES_BY_HEADING: Record<string, string> = {
  fantasy: "fantasy",
  "fantasy fiction": "fantasy",
  "science fiction": "science_fiction",
  "mystery fiction": "mystery",
  "mystery and detective stories": "mystery",
  "mystery & detective": "mystery",
  "detective and mystery stories": "mystery",
  thriller: "thriller",
  thrillers: "thriller",
  suspense: "thriller",
  "suspense fiction": "thriller",
  horror: "horror",
  "horror tales": "horror",
  "horror fiction": "horror",
  romance: "romance",
  "love stories": "romance",
  "romance fiction": "romance",
  historical: "historical_fiction",
  "historical fiction": "historical_fiction",
  literary: "literary_fiction",
  "literary fiction": "literary_fiction",
  contemporary: "contemporary_fiction",
  "contemporary fiction": "contemporary_fiction",
  humor: "humor",
  humorous: "humor",
  "humorous fiction": "humor",
  "humorous stories": "humor",
  classics: "classics",
  "classic literature": "classics",
  "short stories": "short_stories",
  poetry: "poetry",
  "comics & graphic novels": "comics",
  "comic books": "comics",
  "graphic novels": "comics",
  manga: "manga",
  "young adult fiction": "young_adult",
  "juvenile fiction": "childrens",
  "children's fiction": "childrens",
  "children's stories": "childrens",
  nonfiction: "nonfiction",
  "self-help": "self_help",
  "true crime": "true_crime",
};

/** What novels are about rather than what they are: a novel on history is no work of history. */
const GENRES_OF_FACTS: Record<string, string> = {
  biography: "biography",
  "biography & autobiography": "biography",
  autobiography: "biography",
  memoirs: "biography",
  history: "history",
  science: "science",
  "popular science": "science",
};

/** The slugs of our genres that the subject headings stand for. */
export function toGenres(headings: readonly string[]): string[] {
  const parts = headings.flatMap((heading) =>
    heading
      .toLowerCase()
      .split(/,|\/|--/)
      .map((part) => part.trim()),
  );
  const isFiction = parts.some((part) => /\bfiction\b/.test(part));
  const genres = isFiction ? GENRES_BY_HEADING : { ...GENRES_BY_HEADING, ...GENRES_OF_FACTS };
  return [
    ...new Set(parts.flatMap((part) => (Object.hasOwn(genres, part) ? (genres[part] ?? []) : []))),
  ];
}
