import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { Spacing } from "@/ui/theme";

/** Stands beside the books that are there already. */
export function LoadFailure({ onRetry }: { onRetry: () => Promise<void> }) {
  const { t } = useTranslation();
  return (
    <View style={styles.failure}>
      <ErrorText message={t("library.loadFailed")} />
      <Button
        label={t("common.retry")}
        variant="secondary"
        size="small"
        onPress={() => void onRetry()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { alignItems: "flex-start", gap: Spacing.two, paddingVertical: Spacing.two },
});
