import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatAppointment } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useNow } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { getMyRsvp, isAwaitingAnswer } from "./meetingRules";
import type { ClubMeeting } from "./meetings";

interface LaterMeetingRowProps {
  meeting: ClubMeeting;
  userId: string | null;
  onOpen: () => void;
}

/** A meeting after the next one, or one that was cancelled, which can't be opened. */
export function LaterMeetingRow({ meeting, userId, onOpen }: LaterMeetingRowProps) {
  const { t } = useTranslation();
  const when = formatAppointment(meeting.starts_at, useFormatLocale());
  const myRsvp = getMyRsvp(meeting.club_event_rsvps, userId);
  const isAwaited = useNow((now) => isAwaitingAnswer(meeting, myRsvp, now));

  if (meeting.cancelled_at) {
    return (
      <View style={styles.cancelled}>
        <ThemedText themeColor="textSecondary">{meeting.title}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("clubs.meetings.cancelledOn", { when })}
        </ThemedText>
      </View>
    );
  }
  return (
    <Pressable
      role="button"
      accessibilityHint={t("clubs.meetings.openHint")}
      onPress={onOpen}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.text}>
        <ThemedText>{meeting.title}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {when}
        </ThemedText>
      </View>
      <ThemedText
        type={isAwaited ? "smallBold" : "small"}
        themeColor={isAwaited ? "accent" : "textSecondary"}
      >
        {t(`clubs.meetings.answer.${myRsvp ?? "none"}`)}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  cancelled: { paddingVertical: Spacing.two },
  row: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
  },
  pressed: { opacity: 0.7 },
  text: { flex: 1 },
});
