import i18n from "@/backend/i18n";
import { todayIsoDay } from "@/ui/days";

import { decodeText } from "../decodeText";
import {
  type ImportFileResult,
  MAX_IMPORT_FILE_LENGTH,
  type ParsedImportFile,
  readImportFile,
} from "../importFile";
import type { ImportSource } from "../importRows";
import { pickTextFile } from "./pickTextFile";

/** A character takes up to three bytes, and so does the mark before the first. */
const MAX_FILE_SIZE = 3 * MAX_IMPORT_FILE_LENGTH + 3;

/** The file that the reader picks, or null; says why it can't be imported. */
export async function chooseImportFile(source: ImportSource): Promise<ParsedImportFile | null> {
  const picked = await pickTextFile();
  if (!picked) return null;
  // Reading it whole could already be too much for the phone.
  const file: ImportFileResult =
    picked.size > MAX_FILE_SIZE
      ? { ok: false, problem: "tooLarge" }
      : await readImportFile(decodeText(await picked.arrayBuffer()), source, todayIsoDay());
  if (file.ok) return file;
  const from = file.problem === "wrongSource" ? i18n.t(`imports.sources.${file.source}`) : "";
  throw new Error(i18n.t(`imports.problems.${file.problem}`, { source: from }));
}
