import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { FormWidth } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ImportStatus } from "../imports";
import { EndImport } from "./EndImport";
import { ImportReview } from "./ImportReview";
import type { ImportTask } from "./importTask";
import { MatchingRows } from "./MatchingRows";
import { TaskProgress } from "./TaskProgress";
import type { CurrentImport } from "./useCurrentImport";

export interface ImportJobProps {
  current: CurrentImport;
  /** What this device does for it, or what went wrong there. */
  task: ImportTask | null;
  /** Why the import couldn't be read again. */
  error: string | null;
  reload: () => Promise<void>;
  /** Shows where the rows stand now, and the import's new status. */
  refresh: (status?: ImportStatus) => Promise<void>;
  onEnd: (isUndone: boolean) => void;
  onStartAnother: () => void;
}

/** One import, from the moment its rows are sent until its reader has finished with it. */
export function ImportJob(props: ImportJobProps) {
  const { current, task, error, refresh, reload, onEnd } = props;
  // The next part of the page doesn't come in the place of a question under the reader's finger.
  const [isAsking, setIsAsking] = useState(false);
  if (!isAsking && current.status !== "uploading" && current.status !== "matching") {
    return <ImportReview {...props} />;
  }
  return (
    <Screen maxWidth={FormWidth}>
      {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {current.status === "uploading" ? (
        <UnsentRows task={task} />
      ) : (
        <MatchingRows current={current} onPass={refresh} onGone={reload} />
      )}
      <EndImport importId={current.id} onAsk={setIsAsking} onGone={reload} onEnd={onEnd} />
    </Screen>
  );
}

/** Rows that this device still has can be sent again. */
function UnsentRows({ task }: { task: ImportTask | null }) {
  const { t } = useTranslation();
  if (task?.kind !== "sending") return <ThemedText>{t("imports.interrupted")}</ThemedText>;
  return (
    <>
      <TaskProgress task={task} />
      <ErrorText message={task.error} />
      <Button label={t("common.retry")} onPress={task.repeat} />
    </>
  );
}
