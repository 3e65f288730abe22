/** The genres in the order in which they are shown, each with the key of its name. */
export const GENRE_KEYS = {
  fantasy: "fantasy",
  science_fiction: "scienceFiction",
  mystery: "mystery",
  thriller: "thriller",
  horror: "horror",
  romance: "romance",
  historical_fiction: "historicalFiction",
  literary_fiction: "literaryFiction",
  contemporary_fiction: "contemporaryFiction",
  humor: "humor",
  classics: "classics",
  short_stories: "shortStories",
  poetry: "poetry",
  comics: "comics",
  manga: "manga",
  young_adult: "youngAdult",
  childrens: "childrens",
  nonfiction: "nonfiction",
  biography: "biography",
  history: "history",
  science: "science",
  self_help: "selfHelp",
  true_crime: "trueCrime",
} as const;

export type GenreSlug = keyof typeof GENRE_KEYS;

export const GENRE_SLUGS = Object.keys(GENRE_KEYS) as GenreSlug[];

export function isGenreSlug(value: unknown): value is GenreSlug {
  return typeof value === "string" && Object.hasOwn(GENRE_KEYS, value);
}

/** The genres among the values, each once, in the order in which they are shown. */
export function orderGenres(values: readonly unknown[]): GenreSlug[] {
  return GENRE_SLUGS.filter((slug) => values.includes(slug));
}
