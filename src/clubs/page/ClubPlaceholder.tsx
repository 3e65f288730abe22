/*
 * Draws grey blocks in the rough shape of a club's page until its data arrive. The lower half is a
 * component of its own, because a member's tabs can be shown while their content is still awaited;
 * the full placeholder ends with that same half.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PageCard } from "@/ui/PageCard";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Spacing } from "@/ui/theme";

/** A club's shape while it is awaited. */
export function ClubPlaceholder() {
  // A radius of 28 is half of 56, which makes the first block a circle.
  return (
    <>
      <View style={styles.header}>
        <PlaceholderBlock width={56} height={56} radius={28} />
        <View style={styles.texts}>
          <PlaceholderBlock width="60%" height={24} />
          <PlaceholderBlock width="45%" height={16} />
        </View>
      </View>
      <PlaceholderBlock height={52} radius={Spacing.three} />
      <ClubTabPlaceholder />
    </>
  );
}

/** What stands below a club's tabs, which may be known before. */
export function ClubTabPlaceholder() {
  // The role and label for screen readers sit on this half alone, so the full placeholder
  // announces the loading once and not twice.
  const { t } = useTranslation();
  return (
    <View role="progressbar" aria-label={t("common.loading")} style={styles.tab}>
      <PlaceholderBlock width="40%" height={24} />
      <PageCard>
        <View style={styles.book}>
          <PlaceholderBlock width={96} height={144} />
          <View style={styles.texts}>
            <PlaceholderBlock width="80%" height={20} />
            <PlaceholderBlock width="50%" height={16} />
          </View>
        </View>
      </PageCard>
    </View>
  );
}

/**
 * The texts take the width left beside the fixed block, and their percentages are measured from
 * that rest, not from the whole row.
 */
const styles = StyleSheet.create({
  header: { flexDirection: "row", gap: Spacing.three },
  texts: { flex: 1, gap: Spacing.two },
  tab: { gap: Spacing.three },
  book: { flexDirection: "row", gap: Spacing.three },
});
