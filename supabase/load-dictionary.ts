// Fills the Japanese dictionary from a JMdict file, packed or not:
//   npm run dictionary -- JMdict_e.gz
// DATABASE_URL names the project's database; without it the data of `npm start` get the dictionary.
import { createReadStream } from "node:fs";
import { pipeline, type Readable } from "node:stream";
import { createGunzip } from "node:zlib";

import pg from "pg";

import { openSavedBackend } from "../local/dataFolder";
import { runCommand } from "../local/runCommand";
import { loadDictionary, type Run } from "./jmdict";

runCommand(async () => {
  const [file] = process.argv.slice(2);
  if (!file) throw new Error("Name the JMdict file: npm run dictionary -- JMdict_e.gz");

  const { run, close } = await connect(process.env.DATABASE_URL);
  try {
    const count = await loadDictionary(readText(file), run);
    console.log(`The dictionary has ${count} entries.`);
  } finally {
    await close();
  }
});

function readText(file: string): Readable {
  const bytes = createReadStream(file);
  // Unlike `pipe`, this hands on what goes wrong with the file.
  const plain = file.endsWith(".gz") ? pipeline(bytes, createGunzip(), () => {}) : bytes;
  return plain.setEncoding("utf8");
}

async function connect(url: string | undefined): Promise<{ run: Run; close: () => Promise<void> }> {
  if (!url) {
    const { database } = await openSavedBackend();
    return { run: (text, values) => database.query(text, values), close: () => database.close() };
  }
  const client = new pg.Client({ connectionString: url });
  await client.connect();
  return { run: (text, values) => client.query(text, values), close: () => client.end() };
}
