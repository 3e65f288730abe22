import { createHash } from "node:crypto";
import { mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { basename, join } from "node:path";

import { loadSqlFiles, openDatabase, projectFolder } from "./database";

const imageFolder = join(projectFolder, ".local/images");

/**
 * The data folder of a database with these files loaded. It is made once, since creating a
 * database and loading the schema takes seconds.
 */
export async function prepareImage(kind: string, files: string[]): Promise<Blob> {
  const name = `${kind}-${await hashOf(files)}.tar`;
  const saved = await readFile(join(imageFolder, name)).catch(() => null);
  if (saved) return new Blob([saved]);

  const [platform, ...others] = files;
  const startFrom =
    platform && others.length > 0 ? await prepareImage("platform", [platform]) : null;
  const database = await openDatabase(
    startFrom ? { loadDataDir: startFrom } : { initDbStartParams: ["--wal-segsize=1"] },
  );
  try {
    await loadSqlFiles(database, startFrom ? others : files);
    await database.exec("checkpoint");
    const image = await database.dumpDataDir("none");
    await saveImage(kind, name, image);
    return image;
  } finally {
    await database.close();
  }
}

/** Changes with the files, their order and the database engine. */
export async function hashOf(files: string[]): Promise<string> {
  const engine = join(projectFolder, "node_modules/@electric-sql/pglite/package.json");
  const hash = createHash("sha256");
  for (const file of [engine, ...files])
    hash.update(`\n${basename(file)}\n`).update(await readFile(file));
  return hash.digest("hex").slice(0, 16);
}

/** Others may be preparing the same one: it appears complete or not at all. */
async function saveImage(kind: string, name: string, image: Blob): Promise<void> {
  await mkdir(imageFolder, { recursive: true });
  const draft = join(imageFolder, `${process.pid}.draft`);
  await writeFile(draft, Buffer.from(await image.arrayBuffer()));
  await rename(draft, join(imageFolder, name));
  const outdated = (await readdir(imageFolder)).filter(
    (other) => other.startsWith(`${kind}-`) && other !== name,
  );
  await Promise.all(outdated.map((other) => rm(join(imageFolder, other), { force: true })));
}
