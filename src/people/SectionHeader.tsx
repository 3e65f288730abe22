import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface SectionHeaderProps {
  title: string;
  /** Leads to all of what the section shows the first of. */
  onSeeAll?: () => void;
}

export function SectionHeader({ title, onSeeAll }: SectionHeaderProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.header}>
      <ThemedText type="smallBold" role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </ThemedText>
      {onSeeAll && (
        <Pressable
          role="button"
          aria-label={`${t("profile.seeAll")}: ${title}`}
          onPress={onSeeAll}
          style={({ pressed }) => [styles.seeAll, pressed && styles.pressed]}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {t("profile.seeAll")}
          </ThemedText>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  title: { flex: 1 },
  seeAll: { minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.7 },
});
