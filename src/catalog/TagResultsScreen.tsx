import { useLocalSearchParams } from "expo-router";

import { useTranslation } from "@/backend/i18n";

import { CatalogBookResults } from "./CatalogBookResults";
import { getWorksByTag } from "./works";

export function TagResultsScreen() {
  const { tag } = useLocalSearchParams<{ tag: string }>();
  const { t } = useTranslation();
  return (
    <CatalogBookResults
      title={t("discover.tag.title", { tag })}
      emptyText={t("discover.tag.empty")}
      readPage={(cursor) => getWorksByTag(tag, cursor)}
      openLibraryQuery={`subject:"${tag.replaceAll('"', "")}"`}
    />
  );
}
