import { existsSync } from "node:fs";
import { join } from "node:path";

import type { Transaction } from "@electric-sql/pglite";

import type { Caller } from "./callers";
import { type Database, openDatabase } from "./database";
import { type Catalog, readCatalog } from "./rest/catalog";
import { type Files, filesIn, filesInMemory, withSamplePhotos } from "./storage/files";

/** What all services work on. The database has one connection: transactions wait for each other. */
export class Backend {
  /** Settings of the edge functions beside those of the environment. */
  functionSettings: Record<string, string> = {};
  private hearChanges: (() => void) | null = null;
  private savedCatalog: Promise<Catalog> | null = null;

  private constructor(
    public database: Database,
    readonly files: Files,
    private readonly image: Blob,
  ) {}

  /** Without a folder everything is kept in memory and gone with the process. */
  static async open(image: Blob, folder?: string): Promise<Backend> {
    const dataDir = folder && join(folder, "database");
    const isSaved = dataDir && existsSync(join(dataDir, "PG_VERSION"));
    const database = await openDatabase({ dataDir, loadDataDir: isSaved ? undefined : image });
    const files = folder ? filesIn(join(folder, "files")) : filesInMemory();
    return new Backend(database, withSamplePhotos(files), image);
  }

  /** Puts a database in its first state into the place of this one. */
  async startAfresh(): Promise<void> {
    await this.changeTo(await openDatabase({ loadDataDir: this.image }));
  }

  async changeTo(database: Database): Promise<void> {
    const before = this.database;
    this.database = database;
    this.forgetCatalog();
    if (this.hearChanges) await this.onChanges(this.hearChanges);
    await before.close();
  }

  /** Calls the listener after each transaction that changed a table with realtime events. */
  async onChanges(listener: () => void): Promise<void> {
    this.hearChanges = listener;
    await this.database.listen("realtime_changes", listener);
  }

  /** Runs a transaction with the rights and claims of the caller. Never wait for others inside. */
  as<Result>(
    caller: Caller,
    work: (transaction: Transaction) => Promise<Result>,
    { isReadOnly = false } = {},
  ): Promise<Result> {
    return this.database.transaction(async (transaction) => {
      if (isReadOnly) await transaction.query("set transaction read only");
      await become(transaction, caller);
      return work(transaction);
    });
  }

  catalog(): Promise<Catalog> {
    return (this.savedCatalog ??= readCatalog(this.database));
  }

  forgetCatalog(): void {
    this.savedCatalog = null;
  }
}

/** Answers the part of the address that follows the service's prefix. */
export type Service = (backend: Backend, request: Request, path: string) => Promise<Response>;

/** For the rest of the transaction. */
export async function become(transaction: Transaction, { role, claims }: Caller): Promise<void> {
  await transaction.query(
    "select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)",
    [role, claims ? JSON.stringify(claims) : ""],
  );
}
