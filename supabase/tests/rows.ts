import { type Catalog, readCatalog } from "../../local/rest/catalog";
import { sql } from "../../local/testing/backend";
import type { Reader } from "../../local/testing/people";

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

/** A private club with these members, one or several of a role. Nobody else finds it. */
export async function addClub(
  members: { [role in "owner" | "moderator" | "member"]?: Reader | Reader[] },
  values: Record<string, unknown> = {},
): Promise<Row> {
  const hidden = { visibility: "private", is_listed: false, has_public_preview: false };
  const club = await insert("clubs", { name: "Porch Lights", ...hidden, ...values });
  for (const [role, readers] of Object.entries(members)) {
    for (const { id } of [readers].flat()) {
      await insert("club_members", { club_id: club.id, user_id: id, role });
    }
  }
  return club;
}

/** Asks a procedure as this reader; gives its reply, or the message of a refusal. */
export async function call<Data = unknown>(
  { client }: Pick<Reader, "client">,
  name: string,
  args: Record<string, unknown> = {},
): Promise<Data> {
  const { data, error } = await client.rpc(name, args);
  return (error ? error.message : data) as Data;
}

/** All tables and procedures that clients may name. */
export function readSchema(): Promise<Catalog> {
  const query = async <Item>(text: string) => ({ rows: await sql<Item>(text), fields: [] });
  return readCatalog({ query });
}
