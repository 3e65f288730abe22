import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { PartHeading } from "./PartHeading";
import type { CurrentImport } from "./useCurrentImport";
import { type MatchingPasses, useMatching } from "./useMatching";

interface MatchingRowsProps extends MatchingPasses {
  current: CurrentImport;
}

/** Shows how far the search for the file's books has come, and keeps it going. */
export function MatchingRows({ current, ...passes }: MatchingRowsProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { notice, error, retry } = useMatching(current.id, passes);
  const total = current.rowCount;
  const done = total - current.summary.pending;

  return (
    <>
      <View style={styles.progress}>
        <PartHeading>{t("imports.matching.title")}</PartHeading>
        <ProgressBar
          percent={total > 0 ? (done / total) * 100 : 0}
          label={t("imports.matching.title")}
        />
        <ThemedText>
          {t("imports.matching.progress", {
            done: counted(done).formatted,
            total: counted(total).formatted,
          })}
        </ThemedText>
      </View>
      <PoliteNote themeColor="textSecondary">
        {t(`imports.matching.${notice ?? "keepOpen"}`)}
      </PoliteNote>
      {error && <LoadingOrError error={error} onRetry={retry} />}
    </>
  );
}

const styles = StyleSheet.create({
  progress: { gap: Spacing.two },
});
