import { StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import { getStorageLevel, getStoragePercent, type StorageUse, useStorageText } from "../storage";

/** How much room the chat's messages take, and what happens when there is none left. */
export function ChatStorageCard({ use }: { use: StorageUse }) {
  const { t } = useTranslation();
  const storageText = useStorageText();
  const level = getStorageLevel(use);
  const limit = storageText.size(use.limitBytes);
  const usage = t("chat.storage.usage", { used: storageText.size(use.bytes), limit });

  return (
    <ThemedView type="backgroundElement" style={styles.card}>
      <ThemedText type="smallBold" role="heading">
        {t("chat.storage.title")}
      </ThemedText>
      <ProgressBar percent={getStoragePercent(use)} label={usage} />
      <ThemedText type="small">{usage}</ThemedText>
      {level !== "ok" && (
        <ThemedText type="smallBold">
          {t(level === "full" ? "chat.storage.statusFull" : "chat.storage.statusNearlyFull")}
        </ThemedText>
      )}
      <ThemedText type="small" themeColor="textSecondary">
        {t("chat.storage.limit", { limit, count: storageText.messageCount(use.limitBytes) })}
      </ThemedText>
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  card: { padding: Spacing.three, gap: Spacing.two, borderRadius: Spacing.three },
});
