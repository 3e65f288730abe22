import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { isStaffRole } from "@/clubs/clubs";
import { ClubSectionTitle } from "@/clubs/ClubSectionTitle";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { Nominations } from "./Nominations";
import { PickListRow } from "./PickListRow";
import type { PickPartProps } from "./useClubPicks";

/** Where members choose what the club reads next. */
export function MemberPicks(part: PickPartProps) {
  const { t } = useTranslation();
  const lists = part.settings.lists.filter((list) => list.is_enabled);

  if (lists.length === 0) {
    return (
      isStaffRole(part.role) && (
        <View>
          <ClubSectionTitle title={t("clubs.booksTab.choosing")} />
          <ThemedText themeColor="textSecondary">{t("clubs.picks.setUpVoting")}</ThemedText>
        </View>
      )
    );
  }
  return (
    <>
      {lists.some(({ kind }) => kind === "voted") && <Nominations {...part} />}
      <View>
        <ClubSectionTitle title={t("clubs.picks.listsTitle")} />
        <View style={styles.lists}>
          {lists.map((list) => (
            <PickListRow key={list.id} {...part} list={list} />
          ))}
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({ lists: { gap: Spacing.two } });
