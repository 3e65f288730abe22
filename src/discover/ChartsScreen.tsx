import { useState } from "react";
import { useTranslation } from "react-i18next";
import { ScrollView, StyleSheet, View } from "react-native";

import { ChipChoice } from "@/ui/ChipChoice";
import { formatDay } from "@/ui/days";
import { EmptyNote } from "@/ui/EmptyNote";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { useColumnWidth } from "@/ui/layout";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { ChartRow } from "./ChartRow";
import { getLatestCharts, groupByGenre, type LatestCharts } from "./charts";

/** From this width on the genres stand in rows: a mouse can't pull them sideways. */
const ROOM_FOR_ROWS = 600;

export function ChartsScreen() {
  const { t } = useTranslation();
  const { data, error, isLoading, reload } = useLoad(getLatestCharts, [], {
    fallback: t("charts.loadFailed"),
  });
  return (
    <Screen>
      {data === undefined && (
        <LoadingOrError error={isLoading ? null : error} onRetry={() => void reload()} />
      )}
      {data?.entries.length ? (
        <Charts charts={data} />
      ) : (
        data !== undefined && <EmptyNote>{t("charts.empty")}</EmptyNote>
      )}
    </Screen>
  );
}

function Charts({ charts }: { charts: LatestCharts }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { accent } = useTheme();
  const [chosenGenre, setChosenGenre] = useState<string | null>(null);
  const groups = groupByGenre(charts.entries);
  const shown = groups.find(({ genre }) => genre === chosenGenre) ?? groups[0];
  const hasRoom = useColumnWidth() >= ROOM_FOR_ROWS;
  const genres = (
    <ChipChoice
      label={t("discover.filters.genresTitle")}
      options={groups.map(({ genre }) => genre)}
      nameOf={(genre) => groups.find((group) => group.genre === genre)?.genreName ?? genre}
      value={shown?.genre ?? null}
      onChange={setChosenGenre}
    />
  );

  return (
    <>
      <View>
        <ThemedText>{t("charts.subtitle")}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("charts.weekEnding", { date: formatDay(charts.endsOn, locale) })}
        </ThemedText>
      </View>
      {charts.isPreview && (
        <View style={[styles.preview, { borderColor: accent }]}>
          <ThemedText type="small">{t("charts.preview")}</ThemedText>
        </View>
      )}
      {groups.length > 1 &&
        (hasRoom ? (
          genres
        ) : (
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            style={styles.genres}
            contentContainerStyle={styles.genresContent}
          >
            {genres}
          </ScrollView>
        ))}
      <View>
        {shown?.entries.map((entry) => (
          <ChartRow key={entry.id} entry={entry} />
        ))}
      </View>
      <View>
        <ThemedText type="smallBold" role="heading">
          {t("charts.aboutTitle")}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("charts.aboutNote")}
        </ThemedText>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  preview: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three },
  // Reaches to the page's edges, so that nothing is cut off beside it.
  genres: { flexGrow: 0, marginHorizontal: -Spacing.three },
  genresContent: { paddingHorizontal: Spacing.three, paddingVertical: Spacing.one },
});
