import type { Backend } from "../backend";
import { type Caller, hasExpired } from "../callers";
import type { Table } from "../rest/catalog";
import { quoteName } from "../rest/select";

type Row = Record<string, unknown>;

interface Change {
  table_name: string;
  type: "INSERT" | "UPDATE";
  record: Row;
  changed_at: Date;
}

/** What one channel wants to hear of. */
export interface Subscription {
  id: number;
  event: string;
  table: string;
  /** `column=eq.value` */
  filter: { column: string; value: string } | null;
}

export interface Subscriber {
  caller: Caller;
  /** What changed before is lost, as on a hosted project. */
  liveSince: Date | null;
  subscriptions: Subscription[];
  send: (ids: number[], data: object) => void;
  /** Tells that the channel is closed. */
  close: () => void;
}

/** Sends out what was changed since the last call. */
export async function sendChanges(backend: Backend, subscribers: Subscriber[]): Promise<void> {
  const { rows } = await backend.database.query<Change>(
    `with taken as (delete from realtime.changes returning *)
     select * from taken order by id`,
  );
  for (const change of rows) await sendChange(backend, change, subscribers);
}

async function sendChange(
  backend: Backend,
  change: Change,
  subscribers: Subscriber[],
): Promise<void> {
  const table = (await backend.catalog()).tables.get(change.table_name);
  if (!table) return;
  const data = describe(change, table);
  const isLate = ({ liveSince }: Subscriber) => !liveSince || liveSince > change.changed_at;
  for (const subscriber of subscribers) {
    if (isLate(subscriber)) continue;
    const { caller, subscriptions, send, close } = subscriber;
    if (caller.claims && hasExpired(caller.claims)) {
      close();
      continue;
    }
    const ids = subscriptions.filter((one) => isWanted(one, change)).map(({ id }) => id);
    if (ids.length > 0 && (await maySee(backend, caller, table, change))) send(ids, data);
  }
}

function isWanted({ event, table, filter }: Subscription, change: Change): boolean {
  return (
    table === change.table_name &&
    (event === "*" || event === change.type) &&
    (!filter || String(change.record[filter.column]) === filter.value)
  );
}

/** The row rules decide, asked as the subscriber. */
async function maySee(
  backend: Backend,
  caller: Caller,
  table: Table,
  { record }: Change,
): Promise<boolean> {
  const conditions = table.primaryKey.map(
    (column, index) => `${quoteName(column)} = $${index + 1}::text::${table.columns.get(column)}`,
  );
  const text = `select 1 from public.${quoteName(table.name)} where ${conditions.join(" and ")}`;
  const key = table.primaryKey.map((column) => String(record[column]));
  try {
    const { rows } = await backend.as(caller, (transaction) => transaction.query(text, key));
    return rows.length > 0;
  } catch {
    // Without any right to the table, the database refuses instead of finding nothing.
    return false;
  }
}

function describe({ type, record, changed_at }: Change, table: Table): object {
  return {
    schema: "public",
    table: table.name,
    type,
    commit_timestamp: changed_at.toISOString(),
    columns: Array.from(table.columns, ([name, type]) => ({ name, type })),
    record,
    errors: null,
  };
}
