/** Prints the rows in columns; the first column is the widest, numbers stand to the right. */
export function printTable(header: string[], rows: string[][]): void {
  const widths = header.map((_, column) =>
    Math.max(...[header, ...rows].map((row) => row[column]?.length ?? 0)),
  );
  const print = (row: string[]) =>
    console.log(
      row
        .map((cell, column) =>
          column === 0 ? cell.padEnd(widths[0] ?? 0) : cell.padStart(widths[column] ?? 0),
        )
        .join("   "),
    );
  console.log();
  print(header);
  console.log("-".repeat(widths.reduce((sum, width) => sum + width + 3, -3)));
  rows.forEach(print);
}

export function inMs(milliseconds = NaN): string {
  return `${milliseconds.toFixed(milliseconds < 10 ? 1 : 0)} ms`;
}

export function inMegabytes(bytes: number): string {
  return `${(bytes / 1e6).toFixed(2)} MB`;
}
