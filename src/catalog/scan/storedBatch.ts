import "expo-sqlite/localStorage/install";

import { type BatchState, parseBatch } from "./batch";

// Each reader of this device has a batch of their own.
const keyOf = (readerId: string | null) => `quillmere.scanBatch.${readerId ?? "guest"}`;

export function readStoredBatch(readerId: string | null): BatchState {
  let stored: string | null = null;
  try {
    stored = localStorage.getItem(keyOf(readerId));
  } catch {
    // A store that can't be read holds no batch.
  }
  return parseBatch(stored);
}

export function storeBatch(readerId: string | null, batch: BatchState): void {
  const key = keyOf(readerId);
  try {
    if (batch.items.length === 0) localStorage.removeItem(key);
    else localStorage.setItem(key, JSON.stringify(batch));
  } catch {
    // A full store only forgets the batch when the page closes.
  }
}
