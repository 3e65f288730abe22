import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS, type GenreSlug } from "@/catalog/genres";
import { getLifetimeStats } from "@/stats/stats";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PickRow } from "@/ui/PickRow";
import { SearchField } from "@/ui/SearchField";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { getDiscoverGenres } from "./feed";
import { canonicalizeGenres, GENRE_LIMIT } from "./feedRecords";
import {
  ALL_SOURCES_ON,
  DISCOVER_SOURCE_KEYS,
  type DiscoverSources,
  findByName,
  suggestGenres,
} from "./filters";

export interface FilterSheetProps {
  genres: readonly GenreSlug[];
  /** What the feed draws on. Without it there are only genres to choose. */
  sources?: DiscoverSources | null;
  onApply: (genres: GenreSlug[], sources: DiscoverSources | null) => void;
  disabled?: boolean;
  onClose: () => void;
}

/** Nothing chosen here counts before it is applied. Drawn only while it is open. */
export function FilterSheet(props: FilterSheetProps) {
  const { onApply, disabled = false, onClose } = props;
  const { t, i18n } = useTranslation();
  const [chosen, setChosen] = useState<readonly GenreSlug[]>(props.genres);
  const [sources, setSources] = useState(props.sources ?? null);
  const [query, setQuery] = useState("");
  const { data, error, isLoading, reload } = useLoad(readGenres, [], {
    fallback: t("discover.filters.loadFailed"),
  });
  const available = data?.available;

  const nameOf = (slug: GenreSlug) => t(`discover.genres.${GENRE_KEYS[slug]}`);
  const isFull = chosen.length >= GENRE_LIMIT;
  const listed = findByName(available ?? [], query, nameOf, i18n.language);
  const suggestion = suggestGenres(data?.mine ?? [], available ?? [], chosen);

  function toggle(slug: GenreSlug) {
    if (chosen.includes(slug)) setChosen(chosen.filter((one) => one !== slug));
    else if (!isFull) setChosen([...chosen, slug]);
  }

  return (
    <BottomSheet
      visible
      title={t(sources ? "discover.filters.discoverTitle" : "discover.filters.title")}
      onClose={onClose}
      footer={
        <>
          <Button
            label={t("discover.filters.clearAll")}
            variant="secondary"
            onPress={() => {
              setChosen([]);
              setSources(sources && ALL_SOURCES_ON);
            }}
          />
          <Button
            label={t(sources ? "discover.filters.showBooks" : "common.apply")}
            disabled={disabled || !available}
            onPress={() => {
              onApply(canonicalizeGenres(chosen), sources);
              onClose();
            }}
          />
        </>
      }
    >
      {sources && (
        <View style={styles.section}>
          <SectionHeading>{t("discover.filters.show")}</SectionHeading>
          <View style={styles.chips}>
            {DISCOVER_SOURCE_KEYS.map((key) => (
              <Chip
                key={key}
                label={t(`discover.filters.sources.${key}`)}
                isSelected={sources[key]}
                onPress={() => setSources({ ...sources, [key]: !sources[key] })}
              />
            ))}
          </View>
        </View>
      )}

      <View style={styles.section}>
        <View style={styles.headingRow}>
          {sources && <SectionHeading>{t("discover.filters.genresTitle")}</SectionHeading>}
          <ThemedText
            type="small"
            themeColor="textSecondary"
            aria-live="polite"
            style={styles.count}
          >
            {t("discover.filters.chosen", { chosen: chosen.length, max: GENRE_LIMIT })}
          </ThemedText>
        </View>
        {chosen.length > 0 && (
          <View style={styles.chips}>
            {chosen.map((slug) => (
              <Chip
                key={slug}
                icon={X}
                label={nameOf(slug)}
                accessibilityLabel={t("discover.filters.removeGenre", { name: nameOf(slug) })}
                isSelected
                onPress={() => toggle(slug)}
              />
            ))}
          </View>
        )}
        <SearchField
          label={t("discover.filters.searchLabel")}
          placeholder={t("discover.filters.searchPlaceholder")}
          value={query}
          onChange={setQuery}
          clearLabel={t("library.shelfSearch.clear")}
        />
        {isFull && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("discover.filters.limit", { count: GENRE_LIMIT })}
          </ThemedText>
        )}
      </View>

      {!available && (
        <LoadingOrError error={isLoading ? null : error} onRetry={() => void reload()} />
      )}
      {suggestion.slugs.length > 0 && !query.trim() && (
        <View style={styles.section}>
          <SectionHeading>
            {t(
              suggestion.kind === "yours"
                ? "discover.filters.yourGenres"
                : "discover.filters.popularGenres",
            )}
          </SectionHeading>
          <View style={styles.chips}>
            {suggestion.slugs.map((slug) => (
              <Chip
                key={slug}
                label={nameOf(slug)}
                isSelected={false}
                disabled={isFull}
                onPress={() => toggle(slug)}
              />
            ))}
          </View>
        </View>
      )}
      {available && (
        <View style={styles.section}>
          {!query.trim() && <SectionHeading>{t("discover.filters.allGenres")}</SectionHeading>}
          {listed.length === 0 && (
            <ThemedText themeColor="textSecondary" aria-live="polite">
              {t("discover.filters.noMatch", { query: query.trim() })}
            </ThemedText>
          )}
          <View>
            {listed.map((slug) => (
              <PickRow
                key={slug}
                label={nameOf(slug)}
                isSelected={chosen.includes(slug)}
                disabled={isFull && !chosen.includes(slug)}
                onPress={() => toggle(slug)}
              />
            ))}
          </View>
        </View>
      )}
    </BottomSheet>
  );
}

/** Both at once, so that the suggestions don't change under the finger. Without the reader's own it works too. */
async function readGenres() {
  const [available, stats] = await Promise.all([
    getDiscoverGenres(),
    getLifetimeStats().catch(() => null),
  ]);
  return { available, mine: stats?.topGenres.map(({ slug }) => slug) ?? [] };
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  headingRow: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  count: { marginLeft: "auto" },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
