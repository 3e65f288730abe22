import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useMinutesText } from "@/library/durationTexts";
import { formatDate, parseDay } from "@/ui/days";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { useToday } from "@/ui/now";
import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import { getWeekStart } from "../goalPace";
import { RECENT_WEEKS, type ReadingStats } from "../records";
import { columns } from "./columns";
import { StatTiles } from "./StatTiles";

interface ReadingHabitsProps {
  stats: ReadingStats;
  isCurrentYear: boolean;
}

/** On how many days there was reading, and for how many weeks in a row by now. */
export function ReadingHabits({ stats, isCurrentYear }: ReadingHabitsProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const formatMinutes = useMinutesText();
  const hasStreak = isCurrentYear && stats.showsStreak;
  if (stats.readingDays === 0 && !(hasStreak && stats.weeklyStreak > 0)) return null;

  const tiles = [
    { label: t("stats.habits.readingDays"), value: counted(stats.readingDays).formatted },
  ];
  if (stats.pagesPerReadingDay !== null && stats.pagesPerReadingDay > 0) {
    const value = counted(stats.pagesPerReadingDay).formatted;
    tiles.push({ label: t("stats.habits.pagesPerDay"), value });
  }
  if (stats.minutesListened > 0) {
    const value = formatMinutes(stats.minutesListened);
    tiles.push({ label: t("stats.habits.timeListened"), value });
  }
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("stats.habits.title")}
      </ThemedText>
      <View style={[columns.row, styles.cards]}>
        {hasStreak && <StreakCard stats={stats} />}
        <StatTiles tiles={tiles} />
      </View>
    </View>
  );
}

function StreakCard({ stats }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const counted = useCounted();
  const firstWeek = getWeekStart(parseDay(useToday()), RECENT_WEEKS - 1);
  const { weeklyStreak, recentWeeks, isMe } = stats;
  const readWeeks = recentWeeks.filter(Boolean).length;

  return (
    <ThemedView type="backgroundElement" style={[columns.half, styles.card]}>
      <ThemedText style={styles.streak}>
        {weeklyStreak > 0
          ? t("stats.habits.streak", counted(weeklyStreak))
          : t("stats.habits.noStreak")}
      </ThemedText>
      <View style={styles.strip}>
        <View
          accessible
          role="img"
          aria-label={t("stats.habits.weeks", counted(readWeeks))}
          style={styles.weeks}
        >
          {recentWeeks.map((hasReading, week) => (
            <WeekDot key={week} hasReading={hasReading} />
          ))}
        </View>
        <View aria-hidden style={styles.weeks}>
          <ThemedText type="small" themeColor="textSecondary">
            {formatDate(firstWeek, locale, "dayOfYear")}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t("stats.habits.thisWeek")}
          </ThemedText>
        </View>
      </View>
      {isMe && <StreakHelp />}
    </ThemedView>
  );
}

function WeekDot({ hasReading }: { hasReading: boolean }) {
  const { accent, textSecondary } = useTheme();
  const look = hasReading
    ? { backgroundColor: accent, borderColor: accent }
    : { borderColor: textSecondary };
  return <View style={[styles.dot, look]} />;
}

function StreakHelp() {
  const { t } = useTranslation();
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      {isShown && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("stats.habits.streakHelp")}
        </ThemedText>
      )}
      <TextLink
        label={t(isShown ? "stats.habits.hideHelp" : "stats.habits.showHelp")}
        accessibilityLabel={t("stats.habits.showHelp")}
        aria-expanded={isShown}
        isInText
        onPress={() => setIsShown(!isShown)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  cards: { rowGap: Spacing.two },
  card: {
    justifyContent: "space-between",
    padding: Spacing.three,
    gap: Spacing.two,
    borderRadius: Spacing.three,
  },
  streak: { fontSize: 20, lineHeight: 28, fontWeight: 600 },
  // Further apart the weeks wouldn't read as one row.
  strip: { maxWidth: 420, gap: Spacing.one },
  weeks: { flexDirection: "row", justifyContent: "space-between" },
  dot: { width: 14, height: 14, borderRadius: 7, borderWidth: 2 },
});
