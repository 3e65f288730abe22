/*
 * Shows the shared read of a club's current book: where its schedule stands, who reads along, and
 * a button to join or open it. All three components draw from the one ClubRead they are given and
 * keep no copy of it. Joining goes through useAction, which supplies the button's busy state and
 * the error below it, and leads on to the read's own page. The schedule box takes itself away when
 * it has nothing to tell.
 */
import BookUser from "lucide-react-native/icons/book-user";
import CalendarDays from "lucide-react-native/icons/calendar-days";
import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import {
  calendarSectionIndex,
  formatDue,
  hasDueDates,
  isDueThisWeek,
  sectionsBehind,
} from "@/meetings/schedule/places";
import { formatSectionLabel } from "@/meetings/schedule/sections";
import { openPage, useOwnPage } from "@/navigation/navigation";
import { splitShown } from "@/rafts/members";
import type { ClubRead } from "@/rafts/records";
import { joinClubRead } from "@/rafts/sharedReads";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { useToday } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

/**
 * Further readers are summed up in a bubble with a number.
 */
const AVATARS_SHOWN = 3;

/**
 * Shared by the card's button, the row of readers and the step after joining, so all of them lead
 * to the same page.
 */
const openRead = (sharedReadId: string) =>
  openPage({ pathname: "/read-together/[sharedReadId]", params: { sharedReadId } });

/** Who of the club reads its current book along, and where its schedule stands. */
export function ClubReadCard({ read }: { read: ClubRead }) {
  const { t } = useTranslation();
  const ownPage = useOwnPage();
  // If joining fails, the error ends the action before the page is opened and is shown at the foot
  // of the card.
  const join = useAction(async () => {
    await joinClubRead(read.id);
    // The reader may have left while the request was on its way, and shouldn't be pulled to the
    // read from another page.
    if (ownPage.isShown()) openRead(read.id);
  });

  // Whoever has joined gets a button that just opens the read; for others the button joins first,
  // and a hint below explains it.
  return (
    <View style={styles.card}>
      <ScheduleState read={read} />
      <ReaderRow read={read} />
      {read.hasJoined ? (
        <Button
          label={t("sharedReads.club.open")}
          icon={MessageCircle}
          variant="secondary"
          onPress={() => openRead(read.id)}
        />
      ) : (
        <>
          <Button
            label={t("sharedReads.club.readAlong")}
            icon={BookUser}
            loading={join.isBusy}
            onPress={() => void join.run()}
          />
          <ThemedText type="small" themeColor="textSecondary" style={styles.hint}>
            {t("sharedReads.club.readAlongHint")}
          </ThemedText>
        </>
      )}
      <ErrorText message={join.error} />
    </View>
  );
}

/** The section due next, and whether the reader keeps up. */
function ScheduleState({ read }: { read: ClubRead }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { accent, accentSurface, success } = useTheme();
  // The position is the reader's own and may be missing; it is then counted as 0, the very start.
  const { sections, hasJoined, myPosition } = read;
  const today = useToday();
  // An index outside the list gives undefined, as an empty schedule would, which is why current is
  // read with a question mark below.
  const current = sections[calendarSectionIndex(sections, today)];
  // Three outcomes are told apart: null when the question doesn't arise, because the reader hasn't
  // joined or no section has a due date; 0 when they keep up; and a higher number for the sections
  // they are behind.
  const behind =
    hasJoined && hasDueDates(sections) ? sectionsBehind(sections, myPosition ?? 0, today) : null;
  // With no due date to show, only a reader who is behind still gets the box. At 2 behind it holds
  // that one line; at 0 or null it stays away, so the mark for being on track doesn't stand alone.
  if (!current?.dueOn && !behind) return null;

  // The number is turned into a boolean before it decides about the last line: a bare 0 left over
  // from the condition would be rendered as text outside a text component, which React Native
  // refuses.
  return (
    <View style={[styles.schedule, { backgroundColor: accentSurface }]}>
      {current?.dueOn && (
        <View style={styles.line}>
          <View aria-hidden>
            <CalendarDays size={16} color={accent} />
          </View>
          <ThemedText type="small" style={styles.text}>
            {t(
              isDueThisWeek(current, today)
                ? "readingSchedule.card.thisWeek"
                : "readingSchedule.card.current",
              {
                section: formatSectionLabel(current, t),
                due: formatDue(current.dueOn, today, locale, t),
              },
            )}
          </ThemedText>
        </View>
      )}
      {behind === 0 && (
        <View style={styles.line}>
          <View aria-hidden>
            <Check size={16} color={success} />
          </View>
          <ThemedText type="small" themeColor="success" style={styles.text}>
            {t("readingSchedule.card.onTrack")}
          </ThemedText>
        </View>
      )}
      {Boolean(behind) && (
        <ThemedText type="small" style={styles.behind}>
          {t("readingSchedule.card.behind", { count: behind ?? 0 })}
        </ThemedText>
      )}
    </View>
  );
}

/**
 * One large button with the readers' avatars and their number. It opens the read without joining,
 * so somebody who hasn't joined can get there too.
 */
function ReaderRow({ read }: { read: ClubRead }) {
  const { t } = useTranslation();
  const { background, backgroundSelected, textSecondary } = useTheme();
  const { id, readers, readerCount: count, memberCount: total } = read;
  // Yields the readers to draw, and the number for the bubble, which is left out at 0.
  const { shown, moreCount } = splitShown(readers, AVATARS_SHOWN, count);
  // Serves as the visible text and as the button's label. The avatars are hidden from screen
  // readers, which hear this one sentence, such as 4 readers of 12 members, instead of a row of
  // names.
  const text =
    count > 0
      ? t("sharedReads.club.readerCount", { count, total })
      : t("sharedReads.club.noReaders");

  // The avatars overlap from the second on, and a border in the page's background colour keeps
  // them apart. The bubble has the same border but a fill of its own, so that it stands out as a
  // number.
  return (
    <Pressable
      role="button"
      aria-label={text}
      onPress={() => openRead(id)}
      style={({ pressed }) => [styles.readers, pressed && styles.pressed]}
    >
      {count > 0 && (
        <View aria-hidden style={styles.line}>
          {shown.map((reader, index) => (
            <View
              key={reader.userId}
              style={[
                styles.ring,
                index > 0 && styles.overlapping,
                { borderColor: background, backgroundColor: background },
              ]}
            >
              <Avatar url={reader.avatarUrl} name={nameOrUsername(reader)} size={28} />
            </View>
          ))}
          {moreCount > 0 && (
            <View
              style={[
                styles.ring,
                styles.overlapping,
                styles.more,
                { borderColor: background, backgroundColor: backgroundSelected },
              ]}
            >
              <ThemedText type="smallBold">
                {t("sharedReads.club.moreAvatars", { count: moreCount })}
              </ThemedText>
            </View>
          )}
        </View>
      )}
      <ThemedText type="small" themeColor="textSecondary" style={styles.text}>
        {text}
      </ThemedText>
      <View aria-hidden>
        <ChevronRight size={18} color={textSecondary} />
      </View>
    </Pressable>
  );
}

/**
 * The sizes belong together: an avatar of 28 with a border of 2 on both sides makes 32, which is
 * the bubble's height and least width, and 16 is half of that, for a round edge. Whoever changes
 * the avatar's size has to change these too.
 */
const styles = StyleSheet.create({
  card: { gap: Spacing.two },
  schedule: { borderRadius: Spacing.two, padding: Spacing.two, gap: Spacing.one },
  line: { flexDirection: "row", alignItems: "center" },
  text: { flex: 1, marginLeft: Spacing.two },
  // In line with the texts that have a mark before them.
  behind: { marginLeft: Spacing.four },
  readers: { minHeight: 44, flexDirection: "row", alignItems: "center" },
  ring: { borderWidth: 2, borderRadius: 16 },
  overlapping: { marginLeft: -Spacing.two },
  more: {
    minWidth: 32,
    height: 32,
    paddingHorizontal: Spacing.one,
    justifyContent: "center",
    alignItems: "center",
  },
  hint: { textAlign: "center" },
  pressed: { opacity: 0.7 },
});
