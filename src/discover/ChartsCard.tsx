import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ChartsTeaser } from "./charts";

/** The way to the weekly charts. */
export function ChartsCard({ teaser }: { teaser: ChartsTeaser }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const locale = useFormatLocale();
  const date = formatDay(teaser.endsOn, locale);
  return (
    <Pressable
      role="link"
      accessibilityHint={t("charts.card.hint")}
      onPress={() => openPage("/charts")}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: palette.backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.text}>
        <View style={styles.titleRow}>
          <ThemedText type="smallBold">{t("charts.title")}</ThemedText>
          {teaser.isPreview && (
            <View style={[styles.badge, { borderColor: palette.accent }]}>
              <ThemedText type="small" themeColor="accent" style={styles.badgeText}>
                {t("charts.card.preview")}
              </ThemedText>
            </View>
          )}
        </View>
        <ThemedText type="small" themeColor="textSecondary">
          {t("charts.card.subtitleWithDate", { date })}
        </ThemedText>
      </View>
      <View aria-hidden>
        <ChevronRight size={20} color={palette.textSecondary} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    padding: Spacing.three,
    borderRadius: Spacing.three,
  },
  text: { flex: 1, gap: Spacing.half },
  titleRow: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  badge: { borderWidth: 1, borderRadius: Spacing.two, paddingHorizontal: Spacing.two },
  badgeText: { fontSize: 12, lineHeight: 16 },
  pressed: { opacity: 0.7 },
});
