import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { ClubMeetings } from "@/meetings/ClubMeetings";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { isStaffRole } from "../clubs";
import { ClubAnnouncements } from "./ClubAnnouncements";
import { ClubSectionTitle } from "./ClubSectionTitle";
import type { ClubPartProps } from "./clubView";
import { CurrentBookCard } from "./CurrentBookCard";

/** What the club does now. */
export function ClubOverviewTab({ clubId, club, page, role, show }: ClubPartProps) {
  const { t } = useTranslation();
  const isStaff = isStaffRole(role);
  const current = page.books.find(({ status }) => status === "current");

  return (
    <View style={styles.tab}>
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
          <CurrentBookCard book={current} />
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
        clubName={page.club.name}
        isStaff={isStaff}
        books={page.books}
        onChanged={() => void club.refresh()}
      />
      {club.userId && (
        <ClubAnnouncements
          clubId={clubId}
          userId={club.userId}
          isStaff={isStaff}
          onChanged={() => void club.refresh()}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tab: { gap: Spacing.four },
  section: { gap: Spacing.two },
});
