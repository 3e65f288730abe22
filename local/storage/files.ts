import { mkdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";

import { projectFolder } from "../database";

/** The bytes of stored files, each under an id of its own. */
export interface Files {
  save: (id: string, bytes: Uint8Array) => Promise<void>;
  read: (id: string) => Promise<Uint8Array>;
  remove: (id: string) => Promise<void>;
}

/** Photos that come with the sample data. Such a file has the id "sample-" and its name. */
const sampleFolder = join(projectFolder, "local/samplePhotos");

/** Files that the sample data names are read from the project; all others lie where the reader's do. */
export function withSamplePhotos(files: Files): Files {
  return {
    ...files,
    read: (id) =>
      id.startsWith("sample-")
        ? readFile(join(sampleFolder, `${id.slice("sample-".length)}.jpg`))
        : files.read(id),
  };
}

export function filesIn(folder: string): Files {
  return {
    async save(id, bytes) {
      await mkdir(folder, { recursive: true });
      const draft = join(folder, `${id}.draft`);
      await writeFile(draft, bytes, { flush: true });
      await rename(draft, join(folder, id));
    },
    read: (id) => readFile(join(folder, id)),
    remove: (id) => rm(join(folder, id), { force: true }),
  };
}

export function filesInMemory(): Files {
  const saved = new Map<string, Uint8Array>();
  return {
    save: async (id, bytes) => void saved.set(id, bytes),
    read: async (id) => saved.get(id) ?? new Uint8Array(),
    remove: async (id) => void saved.delete(id),
  };
}
