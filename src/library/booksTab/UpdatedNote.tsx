import { useTranslation } from "@/backend/i18n";
import { UndoBar } from "@/ui/UndoBar";

import type { FinishDatesResult } from "../bulkChanges";

interface UpdatedNoteProps {
  result: FinishDatesResult;
  onDismiss: () => void;
}

/** Says how many books a change reached. */
export function UpdatedNote({ result, onDismiss }: UpdatedNoteProps) {
  const { t } = useTranslation();
  const { changed, kept } = result;
  return (
    <UndoBar
      message={t("library.select.done", { count: changed })}
      detail={kept > 0 ? t("library.select.keptFinishDates", { count: kept }) : null}
      onClose={onDismiss}
      closeLabel={t("library.select.dismissDone")}
    />
  );
}
