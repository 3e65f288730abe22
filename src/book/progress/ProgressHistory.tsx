import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getProgressHistory, type ReadingProgress } from "@/library/progress";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { ThemedText } from "@/ui/ThemedText";

import { ProgressItem } from "./ProgressItem";

/** Every update of the present read, to correct or delete. */
export function ProgressHistory({ progress }: { progress: ReadingProgress }) {
  const { t } = useTranslation();
  const {
    data: entries,
    error,
    reload,
  } = useLoad(() => getProgressHistory(progress.readingId), [progress.readingId], {
    fallback: t("book.progress.history.loadFailed"),
    refresh: JSON.stringify(progress),
  });

  if (!entries) return <LoadingOrError error={error} onRetry={() => void reload()} />;
  if (entries.length === 0) {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.progress.history.empty")}
      </ThemedText>
    );
  }
  return (
    <View>
      {entries.map((entry) => (
        <ProgressItem key={entry.id} entry={entry} onChanged={reload} />
      ))}
      <ErrorText message={error} />
    </View>
  );
}
