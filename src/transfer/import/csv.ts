const QUOTE = 0x22;
const COMMA = 0x2c;
const LINE_FEED = 0x0a;
const CARRIAGE_RETURN = 0x0d;
const BYTE_ORDER_MARK = 0xfeff;

export function parseCsv(text: string): string[][] {
  const nextRow = openCsv(text);
  const rows: string[][] = [];
  for (let row = nextRow(); row; row = nextRow()) rows.push(row);
  return rows;
}

/** Gives one row after the other, then null, so that a long file can be read in pieces. */
export function openCsv(text: string): () => string[] | null {
  let position = text.charCodeAt(0) === BYTE_ORDER_MARK ? 1 : 0;
  let width = 0;

  /** Ends before the comma or line feed that ends the cell. */
  function readCell(): string {
    let at = position;
    let start = at;
    let cell = "";
    for (;;) {
      const code = text.charCodeAt(at);
      // All that matters here comes up to the comma, and most characters come after it.
      if (code > COMMA) {
        at++;
      } else if (code === COMMA || code === LINE_FEED || at >= text.length) {
        position = at;
        return cell + text.slice(start, at);
      } else if (code === QUOTE) {
        // Also in the middle of a cell, where other readers take it for a character.
        cell += text.slice(start, at);
        start = at + 1;
        at = text.indexOf('"', start);
        while (at !== -1 && text.charCodeAt(at + 1) === QUOTE) {
          cell += text.slice(start, at + 1);
          start = at + 2;
          at = text.indexOf('"', start);
        }
        // The last quote may be missing.
        if (at === -1) at = text.length;
        cell += text.slice(start, at);
        start = ++at;
      } else if (code === CARRIAGE_RETURN) {
        cell += text.slice(start, at);
        start = ++at;
      } else {
        at++;
      }
    }
  }

  return () => {
    while (position < text.length) {
      // Most rows are as long as the one before, and an array that needn't grow is quicker.
      const row = new Array<string>(width);
      let count = 0;
      do {
        row[count++] = readCell();
      } while (text.charCodeAt(position++) === COMMA);
      row.length = width = count;
      if (count > 1 || row[0] !== "") return row;
    }
    return null;
  };
}
