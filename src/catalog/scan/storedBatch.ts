import { Platform } from "react-native";

import { deviceStore } from "@/backend/deviceStore";

import { type BatchState, parseBatch } from "./batch";

// Each reader of this device has a batch of their own.
const keyOf = (readerId: string | null) => `quillmere.scanBatch.${readerId ?? "guest"}`;

export function readStoredBatch(readerId: string | null): BatchState {
  return parseBatch(deviceStore.getItem(keyOf(readerId)));
}

export function storeBatch(readerId: string | null, batch: BatchState): void {
  const key = keyOf(readerId);
  if (batch.items.length === 0) deviceStore.removeItem(key);
  else deviceStore.setItem(key, JSON.stringify(batch));
}

/** Told when another window of the browser has changed the batch. A phone has one window. */
export function onStoredBatchChange(readerId: string | null, listener: () => void): () => void {
  if (Platform.OS !== "web") return () => undefined;
  const check = ({ key }: StorageEvent) => {
    if (key === keyOf(readerId)) listener();
  };
  window.addEventListener("storage", check);
  return () => window.removeEventListener("storage", check);
}
