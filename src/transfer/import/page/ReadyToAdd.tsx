import { useEffect } from "react";
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { announce } from "@/ui/announce";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { PageCard } from "@/ui/PageCard";
import { ThemedText } from "@/ui/ThemedText";

import { addBooks, type ImportTask } from "./importTask";
import { PartHeading } from "./PartHeading";
import { TaskProgress } from "./TaskProgress";
import type { CurrentImport } from "./useCurrentImport";

const LISTED_COUNTS = [
  "finished",
  "reading",
  "didNotFinish",
  "saved",
  "owned",
  "reviews",
  "notes",
] as const;

interface ReadyToAddProps {
  current: CurrentImport;
  task: ImportTask | null;
}

/** What the matched books will bring, and the button that adds them. */
export function ReadyToAdd({ current: { id, summary }, task }: ReadyToAddProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const title = t("imports.summary.title");
  useEffect(() => announce(title), [title]);
  const adding = task?.kind === "adding" ? task : null;

  return (
    <PageCard>
      <View>
        <PartHeading>{title}</PartHeading>
        {LISTED_COUNTS.filter((name) => summary[name] > 0).map((name) => (
          <ThemedText key={name}>{t(`imports.summary.${name}`, counted(summary[name]))}</ThemedText>
        ))}
        {summary.alreadyInLibrary > 0 && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("imports.summary.alreadyInLibrary", counted(summary.alreadyInLibrary))}
          </ThemedText>
        )}
      </View>
      {adding && adding.state !== "failed" ? (
        <TaskProgress task={adding} />
      ) : (
        <>
          <ErrorText message={adding?.error} />
          <Button
            label={t("imports.summary.add", counted(summary.matched))}
            onPress={() => addBooks(id, summary.matched)}
          />
        </>
      )}
    </PageCard>
  );
}
