import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { DOUBLE_TAP_MS } from "@/ui/doubleTap";
import { usePagedList } from "@/ui/hooks";

import {
  getReviewRows,
  type ImportReviewRow,
  REVIEW_PAGE_SIZE,
  skipRemainingRows,
} from "../imports";
import { useImportAction } from "./useImportAction";

interface ReviewRowsOptions {
  /** How many rows need their reader. */
  toCheck: number;
  /** Books that can't be added come into the list. */
  isAdding: boolean;
  /** Has the counts read again. */
  onChange: () => Promise<void>;
  /** Another device has settled a row, or ended the import. */
  onGone: () => Promise<void>;
}

/** The rows that need their reader, and what settles them. */
export function useReviewRows(
  importId: string,
  { toCheck, isAdding, onChange, onGone }: ReviewRowsOptions,
) {
  const { t } = useTranslation();
  const list = usePagedList(
    async (shown: readonly ImportReviewRow[]) => {
      if (toCheck === 0) return { items: [], hasMore: false };
      // Settled rows have left the backend's pages too.
      const page = Math.floor(shown.length / REVIEW_PAGE_SIZE);
      const items = await getReviewRows(importId, page);
      return { items, hasMore: items.length === REVIEW_PAGE_SIZE };
    },
    (row) => row.id,
    [importId],
    { refresh: String(isAdding), fallback: t("imports.errors.failed") },
  );
  const readAgain = () => Promise.all([onGone(), list.reload()]);
  const [settledId, setSettledId] = useState<number | null>(null);

  const settling = useImportAction(async (row: ImportReviewRow, settle: () => Promise<void>) => {
    setSettledId(row.id);
    // A double tap would also hit the row that moves up.
    await Promise.all([settle(), new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP_MS))]);
    await onChange();
    list.update((rows) => rows.filter(({ id }) => id !== row.id));
    if (list.items?.length === 1) void list.loadMore();
  }, readAgain);
  const skippingAll = useImportAction(async () => {
    await skipRemainingRows(importId);
    list.update(() => []);
    await onChange();
  }, readAgain);

  return {
    list,
    settle: settling.run,
    /** Of the row that was settled last. */
    settledId,
    isSettling: settling.isBusy,
    error: settling.error,
    skippingAll,
  };
}
