import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatAppointment, formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ClubMeeting } from "./meetings";
import { formatMeetingWeekday, getClubTime, useMeetingDay } from "./meetingTimes";

interface MeetingHeadProps {
  meeting: ClubMeeting;
  /** Why it stands in full. */
  label: string | false;
}

/** What the meeting is, when and where. */
export function MeetingHead({ meeting, label }: MeetingHeadProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { title, starts_at: startsAt, location_text: place } = meeting;
  const when = useMeetingDay(startsAt);
  const clubTime = getClubTime(meeting, locale);

  return (
    <View style={styles.head}>
      <DateBlock startsAt={startsAt} />
      <View style={styles.text}>
        {label && (
          <ThemedText type="smallBold" themeColor="accent">
            {label}
          </ThemedText>
        )}
        <ThemedText role="heading" aria-level={3} style={styles.title}>
          {title}
        </ThemedText>
        <ThemedText aria-label={formatAppointment(startsAt, locale)}>
          {formatMeetingWeekday(startsAt, locale)}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {place ? t("clubs.meetings.whenAndWhere", { when, place }) : when}
        </ThemedText>
        {clubTime && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.meetings.clubTime", clubTime)}
          </ThemedText>
        )}
      </View>
    </View>
  );
}

/** A leaf of a calendar. */
function DateBlock({ startsAt }: { startsAt: string }) {
  const locale = useFormatLocale();
  const { accentSurface } = useTheme();

  return (
    <View aria-hidden style={[styles.date, { backgroundColor: accentSurface }]}>
      <ThemedText type="smallBold" themeColor="accent">
        {formatDate(startsAt, locale, "shortMonth").toLocaleUpperCase(locale)}
      </ThemedText>
      <ThemedText style={styles.day}>{formatDate(startsAt, locale, "dayOfMonth")}</ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", gap: Spacing.three },
  date: {
    alignSelf: "flex-start",
    alignItems: "center",
    minWidth: 56,
    padding: Spacing.two,
    borderRadius: Spacing.two,
  },
  day: { fontSize: 24, lineHeight: 28, fontWeight: 700 },
  text: { flex: 1 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: 700, marginBottom: Spacing.one },
});
