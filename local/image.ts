import { createHash } from "node:crypto";
import { mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { basename, join } from "node:path";
import { crc32 } from "node:zlib";

import { loadSqlFiles, openDatabase, projectFolder } from "./database";
import { releaseLock, takeLock } from "./lock";

const imageFolder = join(projectFolder, ".local/images");

/**
 * The data folder of a database with these files loaded. It is made once, since creating a
 * database and loading the schema takes seconds. Others who need it meanwhile wait for it.
 */
export async function prepareImage(kind: string, files: string[]): Promise<Blob> {
  const name = `${kind}-${await hashOf(files)}`;
  const file = join(imageFolder, `${name}.tar`);
  await mkdir(imageFolder, { recursive: true });
  let awaited: number | null = null;
  for (;;) {
    const saved = await readImage(file);
    if (saved) return saved;
    const owner = takeLock(kind);
    if (owner === null) break;
    if (owner !== awaited) console.log(`Waiting for process ${owner}, which loads the schema ...`);
    awaited = owner;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }

  try {
    const image = await createImage(files);
    await saveImage(file, image);
    await removeImages(kind, name);
    return image;
  } finally {
    releaseLock(kind);
  }
}

/** Null when there is none, or a damaged one: its last bytes are the checksum of the others. */
async function readImage(file: string): Promise<Blob | null> {
  const saved = await readFile(file).catch(() => Buffer.alloc(0));
  const image = saved.subarray(0, -4);
  return checksumOf(image).equals(saved.subarray(-4)) ? new Blob([image]) : null;
}

async function saveImage(file: string, image: Blob): Promise<void> {
  const bytes = Buffer.from(await image.arrayBuffer());
  const draft = `${file}.draft`;
  await writeFile(draft, Buffer.concat([bytes, checksumOf(bytes)]), { flush: true });
  await rename(draft, file);
}

function checksumOf(bytes: Buffer): Buffer {
  const sum = Buffer.alloc(4);
  sum.writeUInt32LE(crc32(bytes));
  return sum;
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
    (name) => name.startsWith(`${kind}-`) && name !== `${exceptName}.tar`,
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
