import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { Screen } from "@/ui/Screen";
import { FormWidth } from "@/ui/theme";

import { ImportJob } from "./ImportJob";
import { ImportSetup } from "./ImportSetup";
import { TaskProgress } from "./TaskProgress";
import { useCurrentImport } from "./useCurrentImport";
import { useStartImport } from "./useStartImport";

/** Shows the reader's import, or lets them start one. */
export function ImportScreen() {
  const { t } = useTranslation();
  const currentImport = useCurrentImport();
  const { current, error, task, reload, forget } = currentImport;
  const [isStartingAnother, setIsStartingAnother] = useState(false);
  const [wasUndone, setWasUndone] = useState(false);

  const start = useStartImport(() => {
    setIsStartingAnother(false);
    setWasUndone(false);
  });

  if (task && task.state !== "failed" && (task.kind === "sending" || !current)) {
    return (
      <Screen maxWidth={FormWidth}>
        <TaskProgress task={task} />
      </Screen>
    );
  }
  if (current && !isStartingAnother) {
    return (
      <ImportJob
        key={current.id}
        {...currentImport}
        current={current}
        onEnd={(isUndone) => {
          setWasUndone(isUndone);
          forget();
        }}
        onStartAnother={() => {
          start.clearError();
          setIsStartingAnother(true);
        }}
      />
    );
  }
  return (
    <Screen maxWidth={FormWidth}>
      {current === undefined && !error ? (
        <LoadingIndicator />
      ) : (
        <>
          <PoliteNote themeColor="textSecondary">
            {wasUndone ? t("imports.done.undone") : null}
          </PoliteNote>
          {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
          {current === null && <ErrorText message={currentImport.endError} />}
          <ImportSetup start={start} />
        </>
      )}
    </Screen>
  );
}
