import CalendarDays from "lucide-react-native/icons/calendar-days";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { pickWorkCoverUrl } from "@/catalog/covers";
import type { ClubBook } from "@/clubs/clubs";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { useLoad } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { getSectionProgress } from "./meetings";
import { formatSectionLabel, type ScheduleSection } from "./schedule/sections";

/** The book that a meeting is about. */
export function MeetingBook({ book }: { book: ClubBook }) {
  const { t } = useTranslation();
  const { work_id: workId, works: work } = book;
  if (!work) return null;

  return (
    <Pressable
      role="link"
      onPress={() => openBookPage(workId)}
      style={({ pressed }) => [styles.book, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <BookCover url={pickWorkCoverUrl(work.covers)} title={work.title} width={20} />
      </View>
      <ThemedText type="smallBold" style={styles.text}>
        {t("clubs.meetings.about", { title: work.title })}
      </ThemedText>
    </Pressable>
  );
}

/** The part of the book that it discusses, and how many readers have it behind them. */
export function MeetingSection({ section }: { section: ScheduleSection }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const { data: progress } = useLoad(() => getSectionProgress(section.id), [section.id]);

  return (
    <View
      style={[
        styles.section,
        { backgroundColor: palette.backgroundElement },
        !progress && styles.withoutProgress,
      ]}
    >
      <View aria-hidden style={styles.icon}>
        <CalendarDays size={18} color={palette.textSecondary} />
      </View>
      <View style={styles.text}>
        <ThemedText type="smallBold">
          {t("readingSchedule.meeting.discussing", { section: formatSectionLabel(section, t) })}
        </ThemedText>
        {progress && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("readingSchedule.meeting.through", {
              count: progress.through,
              total: progress.readers,
            })}
          </ThemedText>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  book: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  pressed: { opacity: 0.7 },
  text: { flex: 1, minWidth: 0 },
  section: {
    flexDirection: "row",
    gap: Spacing.two,
    padding: Spacing.two + Spacing.one,
    borderRadius: Spacing.two,
  },
  // As high as with the line that may come yet, so that nothing below moves.
  withoutProgress: { paddingVertical: Spacing.two + Spacing.one + 10 },
  icon: { marginTop: 1 },
});
