import { type Catalog, readCatalog } from "../../local/rest/catalog";
import { sql } from "../../local/testing/readers";

export type Row = Record<string, unknown> & { id: string };

/** Adds a row as the owner of the database: row rules and guards let it pass. */
export async function insert(table: string, values: Record<string, unknown>): Promise<Row> {
  const columns = Object.keys(values);
  const [row] = await sql<Row>(
    `insert into public.${table} (${columns.join()})
     values (${columns.map((_, index) => `$${index + 1}`).join()}) returning *`,
    Object.values(values),
  );
  if (!row) throw new Error(`Nothing was added to ${table}.`);
  return row;
}

export function addWork(values: Record<string, unknown> = {}): Promise<Row> {
  return insert("works", { title: "Emma", source: "open_library", status: "verified", ...values });
}

/** All tables and procedures that clients may name. */
export function readSchema(): Promise<Catalog> {
  const query = async <Item>(text: string) => ({ rows: await sql<Item>(text), fields: [] });
  return readCatalog({ query });
}
