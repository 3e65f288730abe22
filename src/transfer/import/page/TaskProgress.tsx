import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ImportTask } from "./importTask";

export function TaskProgress({ task }: { task: ImportTask }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { kind, total } = task;
  const counts = { done: counted(task.done).formatted, total: counted(total).formatted };
  const isSending = kind === "sending";
  return (
    <View style={styles.progress}>
      <ProgressBar
        percent={total > 0 ? (task.done / total) * 100 : 0}
        label={t(isSending ? "imports.title" : "imports.summary.title")}
      />
      <ThemedText>{t(isSending ? "imports.sending" : "imports.summary.adding", counts)}</ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: Spacing.two },
});
