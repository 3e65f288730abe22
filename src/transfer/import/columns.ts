export function columnNames(header: readonly string[]): string[] {
  return header.map((cell) => cell.trim().toLowerCase());
}

type ColumnReader = (row: readonly string[], ...names: string[]) => string | undefined;

/** Reads a row's cell in the first of the named columns that the file has. */
export function makeColumnReader(header: readonly string[]): ColumnReader {
  const names = columnNames(header);
  const places = new Map(names.map((name, place) => [name, place] as const).reverse());
  return (row, ...asked) => {
    for (const name of asked) {
      const place = places.get(name.toLowerCase());
      if (place !== undefined) return row[place] ?? "";
    }
    return undefined;
  };
}
