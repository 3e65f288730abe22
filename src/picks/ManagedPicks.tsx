import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ClubSectionTitle } from "@/clubs/ClubSectionTitle";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { FeaturedChoice } from "./FeaturedChoice";
import { ManagedPickList } from "./ManagedPickList";
import { NewPickListForm } from "./NewPickListForm";
import { SetAsideNominations } from "./SetAsideNominations";
import type { PickPartProps } from "./useClubPicks";

/** Where staff keep the club's lists, its featured book and what has been nominated. */
export function ManagedPicks(part: PickPartProps) {
  const { t } = useTranslation();
  const [isCreating, setIsCreating] = useState(false);
  const { lists } = part.settings;

  return (
    <>
      <View style={styles.section}>
        <ClubSectionTitle title={t("clubs.picks.listsTitle")} isInSheet>
          {!isCreating && (
            <Button
              label={t("clubs.picks.newList")}
              icon={Plus}
              variant="secondary"
              size="small"
              onPress={() => setIsCreating(true)}
            />
          )}
        </ClubSectionTitle>
        {isCreating && <NewPickListForm {...part} onClose={() => setIsCreating(false)} />}
        {lists.length === 0 && !isCreating && (
          <ThemedText themeColor="textSecondary">{t("clubs.picks.empty")}</ThemedText>
        )}
        {lists.map((list) => (
          <ManagedPickList key={list.id} {...part} list={list} />
        ))}
      </View>
      <FeaturedChoice {...part} />
      <SetAsideNominations {...part} />
    </>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.two } });
