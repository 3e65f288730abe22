import { StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { useTranslation } from "@/backend/i18n";
import type { AppRelease } from "@/navigation/releases";
import { UpdateButton } from "@/navigation/UpdateButton";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

/** Covers the whole app until the new version is installed; it can't be closed. */
export function UpdateRequiredScreen({ release }: { release: AppRelease }) {
  const { t } = useTranslation();
  const { background } = useTheme();

  return (
    <SafeAreaView style={[styles.cover, { backgroundColor: background }]} aria-modal>
      <View style={styles.content}>
        <ThemedText type="subtitle" role="heading">
          {t("updates.requiredTitle")}
        </ThemedText>
        <ThemedText>{t("updates.requiredBody")}</ThemedText>
        <UpdateButton release={release} />
      </View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, justifyContent: "center", alignItems: "center" },
  content: {
    width: "100%",
    maxWidth: MaxContentWidth,
    padding: Spacing.four,
    gap: Spacing.three,
  },
});
