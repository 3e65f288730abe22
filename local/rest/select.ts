/*
 * Builds the SQL that reads tables: a parsed `Reading` goes in, and a select comes out whose
 * result is already JSON. `selectRows` and `selectRelation` call each other, so relations nest as
 * deep as the reading does, while `listConditions` turns the filters of each level into
 * conditions. One `Query` is handed through all of it and must stay the same for a whole
 * statement, since it numbers both the bound values and the aliases.
 */
import type { Catalog, Table } from "./catalog";
import type { Condition, Operator, Reading, Relation } from "./query";
import { dataRefusal } from "./refusal";
import { findJoin, type Join } from "./relations";

/** `max_rows` in supabase/config.toml */
export const MOST_ROWS = 5000;

const COMPARISONS: Record<Exclude<Operator, "is">, string> = {
  eq: "=",
  neq: "<>",
  gt: ">",
  gte: ">=",
  lt: "<",
  lte: "<=",
  cs: "@>",
};

/** SQL in the making. Text of a request only ever enters it as a bound value. */
export class Query {
  readonly values: unknown[] = [];
  private aliasCount = 0;

  constructor(readonly catalog: Catalog) {}

  /**
   * `push` returns the new length, which is the number of the placeholder: the first value gives
   * `$1`. Values must keep their places once a number is in the text.
   */
  bind(value: string | string[]): string {
    return `$${this.values.push(value)}`;
  }

  /**
   * No alias repeats within a statement, so a table that is joined to itself can't hide its own
   * outer row.
   */
  nextAlias(): string {
    return `row_${++this.aliasCount}`;
  }
}

export function quoteName(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

export function findTable(catalog: Catalog, name: string): Table {
  const table = catalog.tables.get(name);
  if (table) return table;
  throw dataRefusal(
    404,
    "PGRST205",
    `Could not find the table 'public.${name}' in the schema cache`,
  );
}

/** The column's name in SQL. */
export function columnOf(table: Table, alias: string, column: string): string {
  if (table.columns.has(column)) return `${alias}.${quoteName(column)}`;
  throw dataRefusal(400, "42703", `column ${table.name}.${column} does not exist`);
}

/** The rows of a table as one JSON list. `source` stands in for the table after a write. */
export function selectAsJson(query: Query, table: Table, reading: Reading, source?: string) {
  const alias = query.nextAlias();
  const result = query.nextAlias();
  const rows = selectRows(query, table, alias, reading, {
    source: source ?? `public.${quoteName(table.name)}`,
    where: listConditions(query, table, alias, reading),
  });
  // `json_agg` over no rows is null, hence the empty list. `rows` counts what is in the body,
  // after limit and offset; `selectCount` counts all matches.
  return `select coalesce(json_agg(${result}), '[]')::text as body, count(*)::int as rows
    from (${rows}) ${result}`;
}

export function selectCount(query: Query, table: Table, reading: Reading): string {
  const alias = query.nextAlias();
  return `select count(*)::int as total from public.${quoteName(table.name)} ${alias}
    ${whereAll(listConditions(query, table, alias, reading))}`;
}

export function whereAll(conditions: string[]): string {
  return conditions.length > 0 ? `where ${conditions.join(" and ")}` : "";
}

function selectRows(
  query: Query,
  table: Table,
  alias: string,
  reading: Reading,
  { source, where }: { source: string; where: string[] },
): string {
  const columns = reading.columns.map(({ name, alias: shownName }) => {
    if (name === "*") return `${alias}.*`;
    // `count` means the aggregate only if the table has no column of that name.
    if (name === "count" && !table.columns.has(name)) return `count(*) as ${quoteName(shownName)}`;
    return `${columnOf(table, alias, name)} as ${quoteName(shownName)}`;
  });
  const relations = reading.relations.map(
    (relation) =>
      `(${selectRelation(query, table, alias, relation)}) as ${quoteName(relation.alias)}`,
  );
  const order = reading.order.map(({ column, direction, nulls }) =>
    [columnOf(table, alias, column), direction, nulls.replace("nulls", "nulls ")].join(" "),
  );
  // The cap holds at each level, also for the rows of a relation: a limit of 20 stays 20, while
  // 9000 or none gives 5000.
  return `select ${[...columns, ...relations].join(", ")} from ${source} ${alias} ${whereAll(where)}
    ${order.length > 0 ? `order by ${order.join(", ")}` : ""}
    limit ${Math.min(reading.limit ?? MOST_ROWS, MOST_ROWS)} offset ${reading.offset}`;
}

function selectRelation(query: Query, outer: Table, outerAlias: string, relation: Relation) {
  const join = findJoin(query.catalog, outer, relation);
  const alias = query.nextAlias();
  const result = query.nextAlias();
  const rows = selectRows(query, join.table, alias, relation, {
    source: `public.${quoteName(join.table.name)}`,
    where: [
      ...joinConditions(query, join, outerAlias, alias),
      ...listConditions(query, join.table, alias, relation),
    ],
  });
  // A to-one relation without a match yields null, not an empty list. Postgres fails if such a
  // subquery returns two rows, so `isToOne` must hold.
  return join.isToOne
    ? `select to_json(${result}) from (${rows}) ${result}`
    : `select coalesce(json_agg(${result}), '[]') from (${rows}) ${result}`;
}

function joinConditions(query: Query, join: Join, outer: string, inner: string): string[] {
  const { over } = join;
  // With a table in between, the outer row is tied to `near` and `near` to the inner row. The
  // `exists` around it keeps several linking rows from repeating one inner row.
  const near = over ? query.nextAlias() : inner;
  const toOuter = equal(join.columns, outer, near);
  if (!over) return toOuter;
  return [
    `exists (select 1 from public.${quoteName(over.table.name)} ${near}
      ${whereAll([...toOuter, ...equal(over.columns, near, inner)])})`,
  ];
}

function equal(columns: [string, string][], left: string, right: string): string[] {
  return columns.map(([one, other]) => `${left}.${quoteName(one)} = ${right}.${quoteName(other)}`);
}

/** The reading's own filters, and one for each inner relation: the row needs a match there. */
export function listConditions(query: Query, table: Table, alias: string, reading: Reading) {
  // An inner relation inside another inner one must match too. Below a relation that isn't inner,
  // it only thins out the nested rows.
  const matches = reading.relations
    .filter((relation) => relation.isInner)
    .map((relation) => {
      const join = findJoin(query.catalog, table, relation);
      const inner = query.nextAlias();
      const where = whereAll([
        ...joinConditions(query, join, alias, inner),
        ...listConditions(query, join.table, inner, relation),
      ]);
      return `exists (select 1 from public.${quoteName(join.table.name)} ${inner} ${where})`;
    });
  return [
    ...reading.conditions.map((condition) => toSql(query, table, alias, condition)),
    ...matches,
  ];
}

function toSql(query: Query, table: Table, alias: string, condition: Condition): string {
  const sql = toPlainSql(query, table, alias, condition);
  // The brackets keep an `or` group whole inside an `and` group, and let `not` cover all of it.
  return condition.isNegated ? `not (${sql})` : `(${sql})`;
}

function toPlainSql(query: Query, table: Table, alias: string, condition: Condition): string {
  if ("parts" in condition) {
    return condition.parts
      .map((part) => toSql(query, table, alias, part))
      .join(` ${condition.kind} `);
  }
  const column = columnOf(table, alias, condition.column);
  const type = table.columns.get(condition.column);
  // The whole list is one bound value, so its length doesn't change the text. An empty list
  // matches no row.
  if (condition.kind === "in") {
    return `${column} = any (${query.bind(condition.values)}::text[]::${type}[])`;
  }
  if (condition.operator === "is") return `${column} is ${toKeyword(condition.value)}`;
  // Postgres itself reads the text as the column's type: `eq` with 7 on an int4 column `id` gives
  // `row_1."id" = $1::text::int4`.
  return `${column} ${COMPARISONS[condition.operator]} ${query.bind(condition.value)}::text::${type}`;
}

function toKeyword(value: string): string {
  // A keyword can't be bound, so the word that enters the SQL comes from this list, not from the
  // request. `NULL` is accepted as `null`.
  const keyword = ["null", "true", "false"].find((word) => word === value.toLowerCase());
  if (keyword) return keyword;
  throw dataRefusal(400, "PGRST100", `"${value}" cannot follow "is"`);
}
