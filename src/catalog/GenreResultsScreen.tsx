import { useLocalSearchParams } from "expo-router";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { Screen } from "@/ui/Screen";

import { CatalogBookResults } from "./CatalogBookResults";
import { GENRE_KEYS, isGenreSlug } from "./genres";
import { GENRE_SUBJECTS } from "./genreSubjects";
import { getWorksByGenre } from "./works";

export function GenreResultsScreen() {
  const { genre } = useLocalSearchParams<{ genre: string }>();
  const { t } = useTranslation();

  if (!isGenreSlug(genre)) {
    return (
      <Screen>
        <ErrorText message={t("discover.genre.unknown")} />
      </Screen>
    );
  }
  return (
    <CatalogBookResults
      title={t(`discover.genres.${GENRE_KEYS[genre]}`)}
      emptyText={t("discover.genre.empty")}
      readPage={(cursor) => getWorksByGenre(genre, cursor)}
      openLibraryQuery={`subject:"${GENRE_SUBJECTS[genre]}"`}
    />
  );
}
