import Download from "lucide-react-native/icons/download";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useStore } from "@/backend/store";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { PageCard } from "@/ui/PageCard";
import { PoliteNote } from "@/ui/PoliteNote";
import { Screen } from "@/ui/Screen";
import { FormWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { exportLibrary, forgetLastExport, libraryExport } from "./libraryExport";

const KINDS = ["goodreads", "full"] as const;
const SUPPORT_EMAIL = process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? "support@quillmere.example";

export function ExportScreen() {
  const { t } = useTranslation();
  const counted = useCounted();
  const { running, rowCount, readyFile, error } = useStore(libraryExport);
  useEffect(() => forgetLastExport, []);

  return (
    <Screen maxWidth={FormWidth}>
      <ThemedText themeColor="textSecondary">{t("imports.export.intro")}</ThemedText>
      {KINDS.map((kind) => {
        const isRunning = running?.kind === kind;
        return (
          <PageCard key={kind}>
            <View style={styles.text}>
              <ThemedText role="heading">{t(`imports.export.${kind}.title`)}</ThemedText>
              <ThemedText type="small" themeColor="textSecondary">
                {t(`imports.export.${kind}.body`)}
              </ThemedText>
            </View>
            <Button
              label={t(`imports.export.${kind}.button`)}
              variant={kind === "goodreads" ? "primary" : "secondary"}
              icon={Download}
              loading={isRunning}
              disabled={running !== null}
              onPress={() => void exportLibrary(kind)}
            />
            <PoliteNote themeColor="textSecondary">
              {isRunning ? t("imports.export.gathering", counted(rowCount)) : null}
            </PoliteNote>
          </PageCard>
        );
      })}
      <PoliteNote>{readyFile && t("imports.export.ready", { file: readyFile })}</PoliteNote>
      <ErrorText message={error} />
      <ThemedText type="small" themeColor="textSecondary">
        {t("imports.export.notIncluded", { email: SUPPORT_EMAIL })}
      </ThemedText>
    </Screen>
  );
}

const styles = StyleSheet.create({
  text: { gap: Spacing.one },
});
