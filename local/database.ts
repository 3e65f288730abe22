import { readdirSync, readFileSync } from "node:fs";
import { join, relative } from "node:path";

import { PGlite, type PGliteOptions, type Transaction } from "@electric-sql/pglite";
import { pg_trgm } from "@electric-sql/pglite/contrib/pg_trgm";
import { pgcrypto } from "@electric-sql/pglite/contrib/pgcrypto";
import { unaccent } from "@electric-sql/pglite/contrib/unaccent";

import { splitStatements } from "./statements";

export const projectFolder = join(__dirname, "..");

/** What the services need of a database. */
export type Database = Pick<PGlite, "query" | "exec" | "transaction" | "listen" | "close">;

// It writes to all its buffers when it starts, which takes a second with as many as it has by default.
const startParams = [...PGlite.defaultStartParams, "-c", "shared_buffers=32MB"];

export function openDatabase(options: PGliteOptions = {}): Promise<PGlite> {
  return PGlite.create({ startParams, ...options, extensions: { pg_trgm, pgcrypto, unaccent } });
}

/** The files that make a database, in the order in which they are loaded. */
export function listSqlFiles(withSeed: boolean): string[] {
  const migrationFolder = join(projectFolder, "supabase/migrations");
  const migrations = readdirSync(migrationFolder)
    .filter((name) => name.endsWith(".sql"))
    .sort()
    .map((name) => join(migrationFolder, name));
  return [
    join(__dirname, "platform.sql"),
    ...migrations,
    join(__dirname, "realtime/changes.sql"),
    ...(withSeed ? [join(projectFolder, "supabase/seed.sql")] : []),
  ];
}

/** Loads each file in a transaction of its own. An error names the file and the line. */
export async function loadSqlFiles(database: Database, files: string[]): Promise<void> {
  for (const file of files) {
    await database.transaction((transaction) => loadSqlFile(transaction, file));
  }
}

async function loadSqlFile(transaction: Transaction, file: string): Promise<void> {
  const text = readFileSync(file, "utf8");
  for (const statement of splitStatements(text)) {
    try {
      await transaction.exec(statement.text);
    } catch (error) {
      throw new Error(describeSqlError(error, file, text, statement.start), { cause: error });
    }
  }
}

function describeSqlError(error: unknown, file: string, text: string, start: number): string {
  const { message, detail, hint, where, position } = error as Record<string, string | undefined>;
  const offset = start + (position ? Number(position) - 1 : 0);
  const line = text.slice(0, offset).split("\n").length;
  const place = `${relative(projectFolder, file)}:${line}`;
  return [`${place}: ${message}`, detail, hint, where?.split("\n")[0]].filter(Boolean).join(" | ");
}
