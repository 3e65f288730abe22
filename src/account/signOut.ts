import { supabase } from "@/backend/client";
import { encryptedSessionStorage } from "@/backend/sessionStorage";

import { toAccountError } from "./accountErrors";

type SignOutTask = () => Promise<unknown>;

const TASK_LIMIT_MS = 3000;
const tasks = new Set<SignOutTask>();

/** Has the task run before each sign-out, while the session still serves. Gives back its removal. */
export function addSignOutTask(task: SignOutTask): () => void {
  tasks.add(task);
  return () => void tasks.delete(task);
}

/** Runs the tasks side by side. One that fails or takes too long keeps nobody signed in. */
export async function runSignOutTasks(): Promise<void> {
  await Promise.all([...tasks].map(runWithinLimit));
}

async function runWithinLimit(task: SignOutTask): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise((resolve) => (timer = setTimeout(resolve, TASK_LIMIT_MS)));
  const run = Promise.resolve()
    .then(task)
    .catch(() => undefined);
  await Promise.race([run, limit]);
  clearTimeout(timer);
}

export async function signOut(): Promise<void> {
  await runSignOutTasks();
  const { error } = await supabase.auth.signOut();
  if (error) throw toAccountError(error, {});
}

/** Ends the session on this phone, also when the backend can't be reached. */
export async function endSessionHere(): Promise<void> {
  const isEnded = await supabase.auth.signOut({ scope: "local" }).then(
    ({ error }) => !error,
    () => false,
  );
  if (isEnded) return;

  // The client keeps a session that it couldn't end at the backend. With nothing stored, signing out
  // asks nobody and only tells the app.
  await encryptedSessionStorage.removeItem(supabase.auth["storageKey"]);
  await supabase.auth.signOut({ scope: "local" });
}
