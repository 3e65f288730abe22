/*
 * Draws a card that is one large button and calls `onPress` wherever it is touched. It holds no
 * state and doesn't know the destination; the parent decides where the press leads.
 */
import ChevronRight from "lucide-react-native/icons/chevron-right";
import ThumbsUp from "lucide-react-native/icons/thumbs-up";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

/** Leads to where members vote. */
export function VoteNextCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { accent, textSecondary } = useTheme();
  // The `Pressable` wraps the whole card, so the padding and icons respond too. When not pressed,
  // the style is `false`, which React Native ignores. Both icons are hidden from screen readers,
  // leaving the title and hint as the button's spoken name.
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => pressed && styles.pressed}>
      <PageCard>
        <View style={styles.line}>
          <View aria-hidden>
            <ThumbsUp size={24} color={accent} />
          </View>
          <View style={styles.text}>
            <ThemedText type="smallBold">{t("clubs.voteNext.title")}</ThemedText>
            <ThemedText type="small" themeColor="textSecondary">
              {t("clubs.voteNext.hint")}
            </ThemedText>
          </View>
          <View aria-hidden>
            <ChevronRight size={20} color={textSecondary} />
          </View>
        </View>
      </PageCard>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
});
