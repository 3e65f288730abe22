import { useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { showTabStart } from "@/navigation/navigation";
import { announce } from "@/ui/announce";
import { Button } from "@/ui/Button";
import { formatDate } from "@/ui/days";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { EndImport } from "./EndImport";
import { FilledCard } from "./FilledCard";
import { PartHeading } from "./PartHeading";
import type { CurrentImport } from "./useCurrentImport";

interface FinishedImportProps {
  current: CurrentImport;
  isAdding: boolean;
  onGone: () => Promise<void>;
  onEnd: (isUndone: boolean) => void;
}

/** What came into the library, with the way there and the way back. */
export function FinishedImport({ current, isAdding, ...ending }: FinishedImportProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const locale = useFormatLocale();
  const { expiresAt, summary } = current;
  const added = t("imports.done.added", counted(summary.applied));
  useEffect(() => announce(added), [added]);

  return (
    <FilledCard isFestive>
      <View style={styles.text}>
        <PartHeading>{t("imports.done.title")}</PartHeading>
        <ThemedText>{added}</ThemedText>
        {summary.failed > 0 && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("imports.done.failed", counted(summary.failed))}
          </ThemedText>
        )}
        {expiresAt && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("imports.done.undoUntil", { date: formatDate(expiresAt, locale) })}
          </ThemedText>
        )}
      </View>
      <Button
        label={t("imports.done.viewBooks")}
        onPress={() => showTabStart("(books)", "/", { isLeavingPage: true })}
      />
      <EndImport importId={current.id} isUndo disabled={isAdding} {...ending} />
    </FilledCard>
  );
}

const styles = StyleSheet.create({
  text: { paddingBottom: Spacing.two },
});
