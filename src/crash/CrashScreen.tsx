import { type ErrorBoundaryProps, useSegments } from "expo-router";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { useTranslation } from "@/backend/i18n";
import { useKeptPages } from "@/navigation/useKeptPages";
import { Button } from "@/ui/Button";
import { useStable } from "@/ui/hooks";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { recordCrashRoute, reportError } from "./reporting";

/** Stands in for the whole app when a screen can't be drawn. */
export function CrashScreen({ error, retry }: ErrorBoundaryProps) {
  const { t } = useTranslation();
  const { background } = useTheme();
  const segments = useSegments();
  const noteRetry = useKeptPages();

  // A page that fails at once was never drawn, so nobody has recorded it yet.
  const report = useStable(() => {
    recordCrashRoute(segments);
    reportError(error, { source: "render" });
  });
  useEffect(report, [error, report]);

  function tryAgain() {
    noteRetry();
    void retry();
  }

  return (
    <SafeAreaView style={[styles.screen, { backgroundColor: background }]}>
      <View style={styles.content}>
        <ThemedText type="subtitle" role="heading">
          {t("crashReports.crashScreen.title")}
        </ThemedText>
        <ThemedText>{t("crashReports.crashScreen.body")}</ThemedText>
        <Button label={t("common.retry")} onPress={tryAgain} />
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
