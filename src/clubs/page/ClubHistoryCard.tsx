import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type ClubHistory, getClubHistory, hasClubHistory } from "../clubPage";
import { ClubSectionTitle } from "../ClubSectionTitle";

/** What the club has read and how often it met; nothing before it has done either. */
export function ClubHistoryCard({ clubId }: { clubId: string }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { data: history = null } = useLoad(() => getClubHistory(clubId), [clubId]);
  if (!hasClubHistory(history)) return null;

  return (
    <View style={styles.section}>
      <View>
        <ClubSectionTitle title={t("clubs.history.title")} />
        <ThemedText type="small" themeColor="textSecondary">
          {t("clubs.history.since", {
            date: formatDate(history.since, locale, "monthOfYear"),
          })}
        </ThemedText>
      </View>
      <PageCard>
        <View style={styles.figures}>
          {listFigures(history).map(({ key, value }) => (
            <Figure
              key={key}
              label={t(`clubs.history.${key}`)}
              value={value.toLocaleString(locale)}
            />
          ))}
        </View>
      </PageCard>
    </View>
  );
}

function listFigures({ booksFinished, meetingsHeld, pages, typicalAttendance }: ClubHistory) {
  return [
    { key: "books", value: booksFinished },
    { key: "meetings", value: meetingsHeld },
    ...(pages > 0 ? [{ key: "pages", value: pages } as const] : []),
    ...(typicalAttendance ? [{ key: "attendance", value: typicalAttendance } as const] : []),
  ] as const;
}

function Figure({ label, value }: { label: string; value: string }) {
  return (
    <View accessible role="img" aria-label={`${label}: ${value}`} style={styles.figure}>
      <ThemedText style={styles.value}>{value}</ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {label}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  figures: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.three },
  figure: { flexGrow: 1, flexBasis: 96 },
  value: { fontSize: 22, lineHeight: 28, fontWeight: 600 },
});
