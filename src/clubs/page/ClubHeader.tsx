import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Avatar } from "@/ui/Avatar";
import { ClampedText } from "@/ui/ClampedText";
import { formatDate } from "@/ui/days";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubPage } from "../clubPage";
import { clubAvatarUrl } from "../clubs";

const DESCRIPTION_LINES = 3;

/** Which club it is. Those who think of joining also learn whether anything happens there. */
export function ClubHeader({ page: { club, listing, role } }: { page: ClubPage }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const counted = useCounted();
  const lastActive = listing.last_active_at;

  return (
    <>
      <View style={styles.header}>
        <View aria-hidden>
          <Avatar url={clubAvatarUrl(listing.avatar_path)} name={club.name} size={56} />
        </View>
        <View style={styles.text}>
          <ThemedText type="subtitle" role="heading" style={styles.name}>
            {club.name}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.metadata", {
              visibility: t(`clubs.${club.visibility}`),
              members: t("clubs.memberCount", counted(listing.member_count)),
            })}
          </ThemedText>
          {!role && (
            <ThemedText type="small" themeColor="textSecondary">
              {lastActive
                ? t("clubs.directory.lastActive", { date: formatDate(lastActive, locale) })
                : t("clubs.directory.noActivity")}
            </ThemedText>
          )}
        </View>
      </View>
      {club.description && <ClampedText lines={DESCRIPTION_LINES}>{club.description}</ClampedText>}
    </>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.half },
  name: { fontSize: 24, lineHeight: 30 },
});
