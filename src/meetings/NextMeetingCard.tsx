import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { notifyClubMeetingsChanged, onClubMeetingsChanged } from "@/clubs/changes";
import { openClubPage } from "@/navigation/navigation";
import { formatAppointment } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { useNow } from "@/ui/now";
import { PageCard } from "@/ui/PageCard";
import { PoliteNote } from "@/ui/PoliteNote";
import { PressRoomAround, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { MeetingRsvpButtons } from "./MeetingRsvpButtons";
import { chooseNextMeetingCard, withMyRsvp } from "./meetingRules";
import { getMyUpcomingMeetings, type MyUpcomingMeeting } from "./meetings";
import { useMeetingDay } from "./meetingTimes";
import { type MeetingAnswer, useMeetingAnswers } from "./useMeetingAnswers";

export type NextMeetingState = ReturnType<typeof useNextMeeting>;

/** The one meeting in all of the reader's clubs that matters now. */
export function useNextMeeting(userId: string) {
  const { t } = useTranslation();
  const { data, error, reload, update } = useLoad(getMyUpcomingMeetings, [userId], {
    on: "focus",
    fallback: t("clubs.meetings.loadFailed"),
  });
  // The meeting just answered stays until the reader leaves the page.
  const [pinnedId, setPinnedId] = useState<string | null>(null);
  useEffect(() => onClubMeetingsChanged(() => void reload()), [reload]);
  useFocusEffect(useCallback(() => () => setPinnedId(null), []));
  const meeting = useNow((now) => chooseNextMeetingCard(data ?? [], userId, pinnedId, now));

  return {
    userId,
    meeting,
    error,
    isKnown: data !== undefined || error !== null,
    pin: setPinnedId,
    update,
  };
}

interface NextMeetingCardProps {
  next: NextMeetingState;
  style?: StyleProp<ViewStyle>;
}

/** Nothing without a meeting. */
export function NextMeetingCard({ next, style }: NextMeetingCardProps) {
  const { userId, meeting, error, pin, update } = next;
  const { answerTo, errorWithout } = useMeetingAnswers(
    userId,
    (meetingId, mine) => {
      update((meetings) => withMyRsvp(meetings, meetingId, mine));
      notifyClubMeetingsChanged();
    },
    notifyClubMeetingsChanged,
  );
  const answerError = errorWithout([meeting]);
  if (!meeting && !error && !answerError) return null;
  return (
    <View style={[styles.meeting, style]}>
      {meeting && (
        <ComingMeeting
          key={meeting.id}
          meeting={meeting}
          answer={answerTo(meeting)}
          onChoose={() => pin(meeting.id)}
        />
      )}
      <ErrorText message={answerError} />
      <ErrorText message={error} />
    </View>
  );
}

interface ComingMeetingProps {
  meeting: MyUpcomingMeeting;
  answer: MeetingAnswer;
  onChoose: () => void;
}

function ComingMeeting({ meeting, answer, onChoose }: ComingMeetingProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { club_id: clubId, starts_at: startsAt, title } = meeting;
  const when = useMeetingDay(startsAt);
  const clubName = meeting.clubs?.name ?? "";
  const bookTitle = meeting.club_books?.works?.title;

  return (
    <PageCard>
      <View style={styles.top}>
        <ThemedText
          type="smallBold"
          themeColor="accent"
          role="heading"
          aria-level={2}
          style={styles.label}
        >
          {t("clubs.meetings.next")}
        </ThemedText>
        <ThemedText type="smallBold" themeColor="textSecondary">
          {when}
        </ThemedText>
      </View>
      <Pressable
        role="button"
        accessibilityHint={t("clubs.directory.open", { name: clubName })}
        onPress={() => openClubPage(clubId)}
        style={({ pressed }) => [styles.about, pressed && styles.pressed]}
      >
        <ThemedText type="subtitle" style={styles.club}>
          {clubName}
        </ThemedText>
        <ThemedText>{title}</ThemedText>
        <ThemedText style={styles.start}>{formatAppointment(startsAt, locale)}</ThemedText>
        {bookTitle && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.meetings.about", { title: bookTitle })}
          </ThemedText>
        )}
      </Pressable>
      <View style={styles.answer}>
        <ThemedText type="small" themeColor="textSecondary">
          {t("clubs.meetings.rsvpLabel")}
        </ThemedText>
        <MeetingRsvpButtons
          value={answer.value}
          onChange={(response) => {
            onChoose();
            answer.choose(response);
          }}
          disabled={answer.isSending}
        />
        <PoliteNote>
          {answer.value === "not_going" && !answer.isSending
            ? t("clubs.meetings.cantGoHidden")
            : null}
        </PoliteNote>
        <ErrorText message={answer.error} />
      </View>
    </PageCard>
  );
}

const styles = StyleSheet.create({
  meeting: { gap: Spacing.two },
  top: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  label: { flexGrow: 1, textTransform: "uppercase", letterSpacing: 0.5 },
  about: PressRoomAround,
  pressed: { opacity: 0.7 },
  club: { fontSize: 24, lineHeight: 32 },
  start: { fontWeight: 700 },
  answer: { gap: Spacing.two },
});
