import { createHash } from "node:crypto";
import { mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { basename, join } from "node:path";

import { loadSqlFiles, openDatabase, projectFolder } from "./database";
import { takeLock } from "./lock";

const imageFolder = join(projectFolder, ".local/images");

/**
 * The data folder of a database with these files loaded. It is made once, since creating a
 * database and loading the schema takes seconds. Others who need it meanwhile wait for it.
 */
export async function prepareImage(kind: string, files: string[]): Promise<Blob> {
  const name = `${kind}-${await hashOf(files)}`;
  const file = join(imageFolder, `${name}.tar`);
  const lock = join(imageFolder, `${name}.lock`);
  await mkdir(imageFolder, { recursive: true });
  for (;;) {
    const saved = await readFile(file).catch(() => null);
    if (saved) return new Blob([saved]);
    if (takeLock(lock) === null) break;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }

  try {
    const image = await createImage(files);
    await writeFile(`${file}.draft`, Buffer.from(await image.arrayBuffer()));
    await rename(`${file}.draft`, file);
    await removeImages(kind, name);
    return image;
  } finally {
    await rm(lock, { force: true });
  }
}

async function createImage([platform = "", ...others]: string[]): Promise<Blob> {
  const database = await openDatabase(
    others.length > 0
      ? { loadDataDir: await prepareImage("platform", [platform]) }
      : { initDbStartParams: ["--wal-segsize=1"] },
  );
  try {
    await loadSqlFiles(database, others.length > 0 ? others : [platform]);
    await database.exec("checkpoint");
    return await database.dumpDataDir("none");
  } finally {
    await database.close();
  }
}

async function removeImages(kind: string, exceptName: string): Promise<void> {
  const names = (await readdir(imageFolder)).filter(
    (name) => name.startsWith(`${kind}-`) && name.endsWith(".tar") && !name.startsWith(exceptName),
  );
  await Promise.all(names.map((name) => rm(join(imageFolder, name), { force: true })));
}

/** Changes with the files, their order and the database engine. */
export async function hashOf(files: string[]): Promise<string> {
  const engine = join(projectFolder, "node_modules/@electric-sql/pglite/package.json");
  const hash = createHash("sha256");
  for (const file of [engine, ...files]) {
    hash.update(`\n${basename(file)}\n`).update(await readFile(file));
  }
  return hash.digest("hex").slice(0, 16);
}
