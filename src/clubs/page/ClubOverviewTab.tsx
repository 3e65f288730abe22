/*
 * Shows a member what goes on in the club: poll, current book, meetings, announcements and picks,
 * from top to bottom. The club's own data come from page and the rest from overview, both loaded
 * further up, so this component holds no state. Cards report changes through callbacks that make
 * the club read its data again, and whatever opens elsewhere, such as the picker or a book's
 * options, is asked for through show.
 */
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ClubMeetings } from "@/meetings/ClubMeetings";
import { ClubPickOverview } from "@/picks/ClubPickOverview";
import { ClubPollCard } from "@/picks/polls/ClubPollCard";
import { VoteNextCard } from "@/picks/VoteNextCard";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { getNextBookMeeting } from "../books/clubBooks";
import { isStaffRole } from "../clubs";
import { ClubSectionTitle } from "../ClubSectionTitle";
import type { ClubPartProps } from "../clubView";
import { ClubAnnouncements } from "./ClubAnnouncements";
import { CurrentBookCard } from "./CurrentBookCard";
import { UnsentAnnouncements } from "./UnsentAnnouncements";
import type { ClubOverviewState } from "./useClubOverview";

/**
 * ClubScreen's table of tabs is typed by these props, so the other tabs are handed the overview as
 * well, whether they use it or not.
 */
export interface ClubOverviewProps extends ClubPartProps {
  /**
   * Held by ClubScreen, so it outlasts this tab, which is unmounted when another one is chosen.
   */
  overview: ClubOverviewState;
}

/** What the club does now. */
export function ClubOverviewTab({ clubId, club, page, role, show, overview }: ClubOverviewProps) {
  const { t } = useTranslation();
  // Without an answer, what the picks would add stays away.
  const { poll, read, meetings, announcements, picks } = overview;
  // Staff get the buttons for choosing and changing the current book, and the cards below are told
  // so that they can offer more.
  const isStaff = isStaffRole(role);
  // The first book with this status counts. Without one, a note takes the card's place, and staff
  // get a button that opens the same picker as the entry in the header's menu.
  const current = page.books.find(({ status }) => status === "current");

  // Meetings that haven't arrived count as an empty list, so the book card can appear before its
  // next meeting is known. Both parts about announcements need a user id, and the unsent ones are
  // left out for staff. The vote card needs a single list that is both voted and enabled: a
  // disabled voted list beside an enabled one of another kind doesn't bring it up. Once picks are
  // there, ClubPickOverview is rendered even with its sections switched off, and then gets null or
  // an empty list for them.
  return (
    <View style={styles.tab}>
      <ClubPollCard
        clubId={clubId}
        state={poll}
        isStaff={isStaff}
        books={page.books}
        onBooksChanged={() => void club.refreshAfterWrite()}
        onRefused={() => void club.refresh()}
      />
      <View style={styles.section}>
        <ClubSectionTitle title={t("clubs.booksTab.readingNow")}>
          {isStaff && current && (
            <IconButton
              icon={Ellipsis}
              label={t("clubs.bookOptions", {
                title: current.works?.title ?? t("clubs.unavailableBook"),
              })}
              onPress={() => show({ optionsBook: current })}
              disabled={club.isBusy}
              isPlain
            />
          )}
        </ClubSectionTitle>
        {current ? (
          <CurrentBookCard
            book={current}
            meeting={getNextBookMeeting(meetings.upcoming.data ?? [], current.id)}
            read={read}
          />
        ) : (
          <>
            <ThemedText themeColor="textSecondary">{t("clubs.noCurrent")}</ThemedText>
            {isStaff && (
              <Button
                label={t("clubs.chooseCurrent")}
                variant="secondary"
                size="small"
                onPress={() => show({ picker: "current" })}
                disabled={club.isBusy}
              />
            )}
          </>
        )}
      </View>
      <ClubMeetings
        clubId={clubId}
        state={meetings}
        clubName={page.club.name}
        isStaff={isStaff}
        books={page.books}
        onChanged={() => void club.refresh()}
      />
      {picks?.lists.some((list) => list.kind === "voted" && list.is_enabled) && (
        <VoteNextCard onPress={() => show({ tab: "books" })} />
      )}
      {club.userId && !isStaff && <UnsentAnnouncements userId={club.userId} clubId={clubId} />}
      {club.userId && (
        <ClubAnnouncements
          clubId={clubId}
          state={announcements}
          userId={club.userId}
          isStaff={isStaff}
          onChanged={() => void club.refresh()}
        />
      )}
      {picks && (
        <ClubPickOverview
          featured={picks.sections.featured ? picks.featured_book : null}
          lists={picks.sections.picks ? picks.overview_lists : []}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tab: { gap: Spacing.four },
  section: { gap: Spacing.two },
});
