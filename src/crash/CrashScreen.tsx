import type { ErrorBoundaryProps } from "expo-router";
import { useEffect } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { Button } from "@/ui/Button";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { reportError } from "./reporting";

/** Stands in for the whole app when a screen can't be drawn. */
export function CrashScreen({ error, retry }: ErrorBoundaryProps) {
  const { t } = useTranslation();
  const { background } = useTheme();

  useEffect(() => {
    reportError(error, { source: "render" });
  }, [error]);

  return (
    <SafeAreaView style={[styles.screen, { backgroundColor: background }]}>
      <View style={styles.content}>
        <ThemedText type="subtitle" role="heading">
          {t("crashReports.crashScreen.title")}
        </ThemedText>
        <ThemedText>{t("crashReports.crashScreen.body")}</ThemedText>
        <Button label={t("common.retry")} onPress={() => void retry()} />
      </View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: "center", alignItems: "center" },
  content: {
    width: "100%",
    maxWidth: MaxContentWidth,
    padding: Spacing.four,
    gap: Spacing.three,
  },
});
