/*
 * Works out from the catalog's foreign keys how an embedded table is joined to the one around it.
 * Candidates are keys between the two tables in either direction and, if no key is named, paths
 * through a third table. Exactly one candidate must remain; none or several end in a refusal.
 * Column pairs are turned so that the outer side comes first.
 */
import type { Catalog, ForeignKey, Table } from "./catalog";
import type { Relation } from "./query";
import { dataRefusal } from "./refusal";

/** How an embedded table hangs on the one around it. */
export interface Join {
  table: Table;
  /** Pairs of (outer column, embedded column); over a join table, pairs with its columns. */
  columns: [string, string][];
  /**
   * True if an outer row has at most one partner, as with a key that points outwards or one whose
   * columns are unique.
   */
  isToOne: boolean;
  /**
   * Null for a direct key. Otherwise the pairs here lead from the join table to the embedded one.
   */
  over: { table: Table; columns: [string, string][] } | null;
}

/** The one way from the outer table to the embedded one; more than one is refused. */
export function findJoin(catalog: Catalog, outer: Table, relation: Relation): Join {
  const joins = listJoins(catalog, outer, relation);
  const [join] = joins;
  const between = `'${outer.name}' and '${relation.name}'`;
  if (!join) {
    const details = `Searched for a foreign key between ${between}, but found none.`;
    throw dataRefusal(400, "PGRST200", `Could not find a relationship between ${between}`, details);
  }
  if (joins.length > 1) {
    throw dataRefusal(
      300,
      "PGRST201",
      `Could not embed because more than one relationship was found for ${between}`,
      null,
      "Name the foreign key: relation!key_name(...)",
    );
  }
  return join;
}

function listJoins(catalog: Catalog, outer: Table, { name, keyName }: Relation): Join[] {
  const table = catalog.tables.get(name);
  if (!table) return [];

  const direct = catalog.foreignKeys
    .filter((key) => keyName === null || key.name === keyName)
    .flatMap((key): Join[] => {
      const toOne = key.table === outer.name && key.target === name;
      const toMany = key.table === name && key.target === outer.name;
      return [
        ...(toOne ? [{ table, columns: pairs(key), isToOne: true, over: null }] : []),
        ...(toMany
          ? [{ table, columns: swap(pairs(key)), isToOne: isUnique(table, key), over: null }]
          : []),
      ];
    });
  // A named key leaves out the paths over other tables, which is how a request settles an
  // ambiguity.
  return keyName === null ? [...direct, ...listJoinsOverTables(catalog, outer, table)] : direct;
}

/** A table whose primary key holds keys to both others joins them. */
function listJoinsOverTables(catalog: Catalog, outer: Table, table: Table): Join[] {
  return [...catalog.tables.values()].flatMap((middle) => {
    // Keys outside the primary key do not count, so an ordinary table that happens to point at
    // both is no join table.
    const keys = catalog.foreignKeys.filter(
      (key) =>
        key.table === middle.name &&
        key.columns.every((column) => middle.primaryKey.includes(column)),
    );
    const toOuter = keys.filter((key) => key.target === outer.name);
    const toTable = keys.filter((key) => key.target === table.name);
    // Pairs up the keys to both sides. One key cannot serve as both, which matters when a table is
    // embedded in itself.
    return toOuter.flatMap((outerKey) =>
      toTable
        .filter((key) => key !== outerKey)
        .map((key) => ({
          table,
          columns: swap(pairs(outerKey)),
          isToOne: false,
          over: { table: middle, columns: pairs(key) },
        })),
    );
  });
}

function pairs(key: ForeignKey): [string, string][] {
  // The two column lists correspond by position.
  return key.columns.map((column, index) => [column, key.targetColumns[index] ?? ""]);
}

function swap(columns: [string, string][]): [string, string][] {
  return columns.map(([one, other]) => [other, one]);
}

/**
 * The sets of columns must be equal: uniqueness over (a, b) says nothing about a key on a alone.
 */
export function isUnique(table: Table, key: ForeignKey): boolean {
  return table.uniqueKeys.some(
    (columns) =>
      columns.length === key.columns.length &&
      columns.every((column) => key.columns.includes(column)),
  );
}
