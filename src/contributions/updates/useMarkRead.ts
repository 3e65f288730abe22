/*
 * Marks an update as read on the backend and, once that has succeeded, in the list that the
 * caller's `change` updates.
 */
import { useState } from "react";

import { useAction } from "@/ui/hooks";

import { type CatalogUpdate, markCatalogNotificationRead } from "../catalogUpdates";

export type MarkRead = ReturnType<typeof useMarkRead>;

/** Marks one update after the other as read, and keeps which one it was. */
export function useMarkRead(
  change: (apply: (updates: CatalogUpdate[]) => CatalogUpdate[]) => void,
) {
  const [updateId, setUpdateId] = useState<string | null>(null);
  const { run, isBusy, error } = useAction(async (id: string) => {
    // Set before the request, so that the right row shows the progress, and kept afterwards for
    // its error.
    setUpdateId(id);
    await markCatalogNotificationRead(id);
    // The device's own time; the rows only check that it isn't null.
    const readAt = new Date().toISOString();
    change((updates) =>
      updates.map((update) => (update.id === id ? { ...update, read_at: readAt } : update)),
    );
  });
  return { run, updateId, isBusy, error };
}
