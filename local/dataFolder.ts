/*
 * Keeps one local database folder between runs, guarded by a lock and by a saved hash of the SQL
 * files that define its schema. Opening takes the lock, compares the hashes, then starts afresh,
 * refuses, or reopens what is there. The hash is written only after a query has succeeded, so a
 * folder without one counts as unfinished.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

import { Backend } from "./backend";
import { listSqlFiles, projectFolder } from "./database";
import { hashOf, prepareImage } from "./image";
import { takeLock } from "./lock";

const folder = join(projectFolder, ".local/data");
/** Written last: without it the folder was never finished. */
const schemaFile = join(folder, "schema");

/** The backend with everything that was done before, or with the sample data at first. */
export async function openSavedBackend(): Promise<Backend> {
  lockDataFolder();
  const image = await prepareImage("sample", listSqlFiles(true));
  // The seed is left out here, so editing the sample data does not force a reset.
  const schema = await hashOf(listSqlFiles(false));
  const savedSchema = readText(schemaFile);
  if (savedSchema === null) removeData();
  else if (savedSchema !== schema) {
    throw new Error("The schema has changed since your local data was made: run `npm run reset`.");
  }

  try {
    const backend = await Backend.open(image, folder);
    await backend.database.query("select count(*) from auth.users");
    if (savedSchema === null) writeFileSync(schemaFile, schema, { flush: true });
    return backend;
  } catch (cause) {
    throw new Error("Your local data cannot be read: run `npm run reset` to start over.", {
      cause,
    });
  }
}

export function resetDataFolder(): void {
  lockDataFolder();
  // The saved hash goes with the rest, so the next opening finds none and begins with the sample
  // data.
  rmSync(folder, { recursive: true, force: true });
}

/** Two processes writing to one database would destroy it. */
function lockDataFolder(): void {
  mkdirSync(folder, { recursive: true });
  const owner = takeLock("data");
  if (owner !== null) {
    throw new Error(`The local backend is running already (process ${owner}): stop it first.`);
  }
}

function removeData(): void {
  for (const name of ["database", "files"]) {
    rmSync(join(folder, name), { recursive: true, force: true });
  }
}

function readText(file: string): string | null {
  try {
    return readFileSync(file, "utf8");
  } catch {
    return null;
  }
}
