import type { GenreSlug } from "./genres";

/** What Open Library calls each of our genres. */
export const GENRE_SUBJECTS: Record<GenreSlug, string> = {
  fantasy: "fantasy",
  science_fiction: "science fiction",
  mystery: "mystery",
  thriller: "thrillers",
  horror: "horror",
  romance: "romance",
  historical_fiction: "historical fiction",
  literary_fiction: "literary fiction",
  contemporary_fiction: "contemporary fiction",
  humor: "humor",
  classics: "classic literature",
  short_stories: "short stories",
  poetry: "poetry",
  comics: "graphic novels",
  manga: "manga",
  young_adult: "young adult fiction",
  childrens: "juvenile fiction",
  nonfiction: "nonfiction",
  biography: "biography",
  history: "history",
  science: "science",
  self_help: "self-help",
  true_crime: "true crime",
};
