import type { Context } from "./context.ts";

interface DueFile {
  id: number;
  bucket_id: string;
  path: string;
}

/** Removes stored files that nothing names any more. What fails stays on the list for the next time. */
export async function removeDueFiles({ service }: Context): Promise<void> {
  const { data, error } = await service.rpc("service_due_files", { p_limit: 100 });
  if (error) throw error;

  const files = data as DueFile[];
  for (const bucket of new Set(files.map((file) => file.bucket_id))) {
    const inBucket = files.filter((file) => file.bucket_id === bucket);
    const removal = await service.storage.from(bucket).remove(inBucket.map((file) => file.path));
    if (removal.error) continue;
    const ids = inBucket.map((file) => file.id);
    const { error: listError } = await service.rpc("service_forget_files", { p_ids: ids });
    if (listError) throw listError;
  }
}
