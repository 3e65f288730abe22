import { foldText } from "@/backend/text";
import type { GenreSlug } from "@/catalog/genres";
import type { MySettings } from "@/people/mySettings";

/** What the feed draws on, in the order in which it is shown. */
export const DISCOVER_SOURCE_KEYS = [
  "showFriendActivity",
  "showClubActivity",
  "showTrendingBooks",
] as const;

export type DiscoverSourceKey = (typeof DISCOVER_SOURCE_KEYS)[number];
export type DiscoverSources = Pick<MySettings, DiscoverSourceKey>;

export const ALL_SOURCES_ON: DiscoverSources = {
  showFriendActivity: true,
  showClubActivity: true,
  showTrendingBooks: true,
};

export function getHiddenSources(sources: DiscoverSources | null): DiscoverSourceKey[] {
  return sources ? DISCOVER_SOURCE_KEYS.filter((key) => !sources[key]) : [];
}

/** Only the switches that differ, as they are to be saved. */
export function getChangedSources(
  before: DiscoverSources,
  after: DiscoverSources,
): Partial<DiscoverSources> {
  const changed = DISCOVER_SOURCE_KEYS.filter((key) => before[key] !== after[key]);
  return Object.fromEntries(changed.map((key) => [key, after[key]]));
}

const SUGGESTED_GENRE_COUNT = 6;

export interface GenreSuggestion {
  kind: "yours" | "popular";
  slugs: GenreSlug[];
}

/** What to choose next: the genres that the reader reads most, then those that come first for everyone. */
export function suggestGenres(
  mine: readonly string[],
  available: readonly GenreSlug[],
  excluded: readonly GenreSlug[],
  count: number = SUGGESTED_GENRE_COUNT,
): GenreSuggestion {
  const eligible = available.filter((slug) => !excluded.includes(slug));
  const first = mine.flatMap((slug) => eligible.find((one) => one === slug) ?? []);
  const slugs = [...new Set([...first, ...eligible])].slice(0, count);
  return { kind: first.length > 0 ? "yours" : "popular", slugs };
}

/** The values whose names contain the query, in any case and with or without accents; by name. */
export function findByName<Value>(
  values: readonly Value[],
  query: string,
  nameOf: (value: Value) => string,
  language: string,
): Value[] {
  const wanted = foldText(query.trim());
  const { compare } = new Intl.Collator(language, { sensitivity: "base" });
  return values
    .filter((value) => foldText(nameOf(value)).includes(wanted))
    .sort((one, other) => compare(nameOf(one), nameOf(other)));
}
