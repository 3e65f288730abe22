import { useEffect, useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { useStore } from "@/backend/store";
import { useLoad, useStable } from "@/ui/hooks";

import {
  getCurrentImport,
  getImportSummary,
  type ImportStatus,
  type ImportSummary,
  type LibraryImport,
} from "../imports";
import { closeTask, importTask } from "./importTask";

export interface CurrentImport extends LibraryImport {
  summary: ImportSummary;
}

/** The reader's import, and what this device is doing for it. */
export function useCurrentImport() {
  const { t } = useTranslation();
  const { data, error, update, ...loading } = useLoad(readCurrentImport, [], {
    fallback: t("imports.errors.failed"),
  });
  const task = useStore(importTask);
  const [endError, setEndError] = useState<string | null>(null);

  const reload = useStable(() => {
    // If it has gone by now, another device has ended it.
    if (data) setEndError(t("imports.errors.unavailable"));
    return loading.reload();
  });

  useEffect(() => {
    if (task?.state !== "ended") return;
    void reload().then(() => {
      setEndError(task.error);
      closeTask(task);
    });
  }, [task, reload]);

  /** After a step that changed where rows stand, and maybe the import. */
  const refresh = useStable(async (status?: ImportStatus) => {
    if (!data) return;
    try {
      const summary = await getImportSummary(data.id);
      update((last) =>
        last?.id === data.id ? { ...last, status: status ?? last.status, summary } : last,
      );
    } catch {
      // The import may have ended on another device; else this says what is wrong.
      await reload();
    }
  });

  const hasExpired = data?.status === "expired";
  return {
    /** Undefined until it is known, null without one. */
    current: hasExpired ? null : data,
    error,
    task,
    reload,
    refresh,
    /** Why there is none any more, unless it was ended here. */
    endError: hasExpired ? t("imports.errors.expired") : endError,
    /** It was cancelled or undone. */
    forget: () => {
      setEndError(null);
      update(() => null);
    },
  };
}

async function readCurrentImport(): Promise<CurrentImport | null> {
  const current = await getCurrentImport();
  return current && { ...current, summary: await getImportSummary(current.id) };
}
