import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import { useAppUpdate } from "./AppUpdateProvider";
import { UpdateButton } from "./UpdateButton";

export function UpdateBanner() {
  const { t } = useTranslation();
  const { status, isBannerVisible, dismissBanner } = useAppUpdate();

  if (!isBannerVisible || status.kind !== "available") return null;
  return (
    <ThemedView type="accentSurface" style={styles.banner} aria-live="polite">
      <View style={styles.message}>
        <ThemedText type="small" style={styles.text}>
          {t("updates.available")}
        </ThemedText>
        <IconButton icon={X} label={t("updates.dismiss")} onPress={dismissBanner} isPlain />
      </View>
      <UpdateButton release={status.release} size="small" />
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  banner: { borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.two },
  message: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  text: { flex: 1 },
});
