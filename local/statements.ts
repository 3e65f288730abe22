interface Statement {
  text: string;
  /** Where it begins in the file, without the comments and white space before it. */
  start: number;
}

// Strings, quoted names, dollar quotes and comments may hold semicolons that end nothing.
const PARTS =
  /--[^\n]*|\/\*[\s\S]*?\*\/|\b[eE]'(?:[^'\\]|\\[\s\S]|'')*'|'(?:[^']|'')*'|"(?:[^"]|"")*"|\$(\w*)\$[\s\S]*?\$\1\$|;|\s+|[^\s;'"$/-]+|[\s\S]/g;

/** Cuts a file into its statements, so that an error can be told by its line. */
export function splitStatements(sql: string): Statement[] {
  const statements: Statement[] = [];
  let start: number | null = null;
  for (const { 0: part, index } of sql.matchAll(PARTS)) {
    if (part === ";") {
      if (start !== null) statements.push({ text: sql.slice(start, index), start });
      start = null;
    } else if (start === null && !/^(\s|--|\/\*)/.test(part)) {
      start = index;
    }
  }
  if (start !== null) statements.push({ text: sql.slice(start), start });
  return statements;
}
