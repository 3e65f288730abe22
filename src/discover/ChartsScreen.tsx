import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ChipChoice } from "@/ui/ChipChoice";
import { ChipLine } from "@/ui/ChipLine";
import { formatDay } from "@/ui/days";
import { EmptyNote } from "@/ui/EmptyNote";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { ChartRow } from "./ChartRow";
import { getLatestCharts, groupByGenre, type LatestCharts } from "./charts";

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
      {groups.length > 1 && (
        <ChipLine>
          <ChipChoice
            label={t("discover.filters.genresTitle")}
            options={groups.map(({ genre }) => genre)}
            nameOf={(genre) => groups.find((group) => group.genre === genre)?.genreName ?? genre}
            value={shown?.genre ?? null}
            onChange={setChosenGenre}
          />
        </ChipLine>
      )}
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
});
