import { SaxesParser } from "saxes";

/** A row of `private.japanese_entries`. */
export interface DictionaryEntry {
  sequence: number;
  headword: string;
  reading: string | null;
  forms: string[];
  is_common: boolean;
  senses: Sense[];
}

interface Sense {
  pos: string[];
  glosses: string[];
}

/** An entry as the file tells it, element by element. */
interface OpenEntry {
  sequence: number;
  spellings: string[];
  readings: Reading[];
  isCommon: boolean;
  senses: Sense[];
}

interface Reading {
  text: string;
  /** The spellings it belongs to; none means all of them. */
  spellings: string[];
  isOfNone: boolean;
}

/** Marks of the words that people know; the other marks only rank what is rare. */
const COMMON = /^(news1|ichi1|spec1|spec2|gai1)$/;
const BATCH_SIZE = 1000;

/** Runs one statement, always on the same connection. */
export type Run = (text: string, values?: unknown[]) => Promise<unknown>;

/**
 * Puts the file's entries in place of those that were there, and gives their number. Readers find the old
 * ones until the last is in; a file that breaks off changes nothing.
 */
export async function loadDictionary(xml: AsyncIterable<string>, run: Run): Promise<number> {
  await run("begin");
  try {
    await run("delete from private.japanese_entries");
    let count = 0;
    for await (const entries of readEntries(xml)) {
      await run(
        `insert into private.japanese_entries (sequence, headword, reading, forms, is_common, senses)
         select * from jsonb_to_recordset($1) as entry (
           sequence int, headword text, reading text, forms text[], is_common boolean, senses jsonb
         )`,
        [JSON.stringify(entries)],
      );
      count += entries.length;
    }
    if (count === 0) throw new Error("The file holds no dictionary entries.");
    await run("commit");
    return count;
  } catch (error) {
    await run("rollback");
    throw error;
  }
}

/** The entries of a JMdict file, some at a time: the whole would fill the memory. */
async function* readEntries(xml: AsyncIterable<string>): AsyncGenerator<DictionaryEntry[]> {
  let entries: DictionaryEntry[] = [];
  const parser = createParser((entry) => entries.push(entry));
  for await (const text of xml) {
    parser.write(text);
    if (entries.length < BATCH_SIZE) continue;
    yield entries;
    entries = [];
  }
  parser.close();
  if (entries.length > 0) yield entries;
}

function createParser(take: (entry: DictionaryEntry) => void): SaxesParser {
  const parser = new SaxesParser();
  let entry = openEntry();
  let text = "";
  let isEnglish = true;

  parser.on("doctype", (doctype) => {
    // The file writes its tags as entities such as &v5k;, which stand for a sentence. We want the tag.
    for (const [, tag = ""] of doctype.matchAll(/<!ENTITY\s+(\S+)/g)) parser.ENTITIES[tag] = tag;
  });
  parser.on("opentag", ({ name, attributes }) => {
    text = "";
    if (name === "entry") entry = openEntry();
    else if (name === "r_ele") entry.readings.push({ text: "", spellings: [], isOfNone: false });
    else if (name === "sense") entry.senses.push({ pos: [], glosses: [] });
    else if (name === "gloss") isEnglish = (attributes["xml:lang"] ?? "eng") === "eng";
  });
  parser.on("text", (part) => {
    text += part;
  });
  parser.on("closetag", ({ name }) => {
    if (name === "entry") {
      const finished = closeEntry(entry);
      if (finished) take(finished);
    } else if (name !== "gloss" || isEnglish) {
      addElement(entry, name, text.trim());
    }
  });
  return parser;
}

function openEntry(): OpenEntry {
  return { sequence: 0, spellings: [], readings: [], isCommon: false, senses: [] };
}

function addElement(entry: OpenEntry, name: string, text: string): void {
  const reading = entry.readings.at(-1);
  const sense = entry.senses.at(-1);
  if (name === "ent_seq") entry.sequence = Number(text);
  else if (name === "keb") entry.spellings.push(text);
  else if (name === "ke_pri" || name === "re_pri") entry.isCommon ||= COMMON.test(text);
  else if (name === "reb" && reading) reading.text = text;
  else if (name === "re_nokanji" && reading) reading.isOfNone = true;
  else if (name === "re_restr") reading?.spellings.push(text);
  else if (name === "pos") sense?.pos.push(text);
  else if (name === "gloss") sense?.glosses.push(text);
}

/** Null for an entry that says nothing in English. */
function closeEntry({ sequence, spellings, readings, isCommon, senses }: OpenEntry) {
  const [spelling] = spellings;
  const texts = readings.map(({ text }) => text);
  const headword = spelling ?? texts[0];
  const ofSpelling = readings.find(
    (reading) =>
      !reading.isOfNone &&
      (reading.spellings.length === 0 || reading.spellings.some((text) => text === spelling)),
  );

  let pos: string[] = [];
  const told = senses.flatMap((sense) => {
    // A sense without tags has those of the one before it.
    if (sense.pos.length > 0) pos = sense.pos;
    return sense.glosses.length > 0 ? [{ pos, glosses: sense.glosses }] : [];
  });
  if (!headword || told.length === 0) return null;
  return {
    sequence,
    headword,
    reading: (spelling && ofSpelling?.text) || null,
    forms: [...new Set([...spellings, ...texts])],
    is_common: isCommon,
    senses: told,
  };
}
