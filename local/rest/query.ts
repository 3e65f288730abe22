/*
 * Turns the parameters of a request's address into a tree of readings, with one node for the table
 * asked for and one for each table embedded in it. `select` is read first and makes the tree; the
 * other parameters then find their node by a dotted path and add filters, order or limits to it.
 * Nested text goes through one `TextReader`, whose position the read functions share and move
 * forward. Text that does not fit ends in a refusal with status 400. Names are not checked against
 * the database here.
 */
import type { Refusal } from "../http";
import { dataRefusal } from "./refusal";

/** What is read of one table: its columns, and the tables embedded in each row. */
export interface Reading {
  columns: Column[];
  relations: Relation[];
  conditions: Condition[];
  order: Order[];
  limit: number | null;
  offset: number;
}

/**
 * A relation is itself a reading, so relations nest, and filters, order and limits attach to an
 * embedded table just as to the outer one.
 */
export interface Relation extends Reading {
  /**
   * The key in the answer, and the name by which parameter paths find the relation.
   */
  alias: string;
  name: string;
  /** The foreign key that is meant, where several join the two tables. */
  keyName: string | null;
  /**
   * True for the hint `!inner`. The hint `!left` is accepted and changes nothing.
   */
  isInner: boolean;
}

interface Column {
  alias: string;
  /** `*` for all. */
  name: string;
}

interface Order {
  column: string;
  direction: "" | "asc" | "desc";
  nulls: "" | "nullsfirst" | "nullslast";
}

export type Condition = Group | Comparison | Choice;

interface Group {
  kind: "and" | "or";
  isNegated: boolean;
  parts: Condition[];
}

interface Comparison {
  kind: "compare";
  isNegated: boolean;
  column: string;
  operator: Operator;
  value: string;
}

interface Choice {
  kind: "in";
  isNegated: boolean;
  column: string;
  values: string[];
}

/**
 * `in` is missing because its value is a list; `splitOperator` adds it.
 */
const OPERATORS = ["eq", "neq", "gt", "gte", "lt", "lte", "is", "cs"] as const;
export type Operator = (typeof OPERATORS)[number];

/**
 * Keys that are no filters: `select` is read before the loop, the other two by the code for
 * writes. Unskipped, they would be parsed as conditions on columns of these names.
 */
const OTHER_PARAMETERS = ["select", "columns", "on_conflict"];

export function parseReading(parameters: URLSearchParams): Reading {
  // This must come before the loop, since paths are looked up among the relations found here,
  // wherever `select` stands in the address.
  const root = new TextReader(parameters.get("select") ?? "*").readWhole(readSelect);

  for (const [key, value] of parameters) {
    if (OTHER_PARAMETERS.includes(key)) continue;
    // `labels.place=eq.2` gives the path `labels` and the name `place`; a key without a dot leaves
    // the path empty and stays at the root.
    const path = key.split(".");
    const name = path.pop() ?? "";
    const reading = path.reduce(findRelation, root);
    // Repeated keys add up for order and conditions, while a later limit or offset replaces the
    // earlier one.
    if (name === "order") reading.order.push(...value.split(",").map(parseOrder));
    else if (name === "limit") reading.limit = parseCount(value);
    else if (name === "offset") reading.offset = parseCount(value);
    else if (name === "and" || name === "or") {
      const parts = new TextReader(value).readWhole(readGroup);
      reading.conditions.push({ kind: name, isNegated: false, parts });
    } else reading.conditions.push(parseFilter(name, value));
  }
  return root;
}

/**
 * Looks for the alias, so `labels:t_labels(kind)` is reached as `labels` and not as `t_labels`.
 */
function findRelation(reading: Reading, name: string): Relation {
  const relation = reading.relations.find((one) => one.alias === name);
  if (relation) return relation;
  throw dataRefusal(400, "PGRST108", `'${name}' is not an embedded resource in this request`);
}

function parseCount(text: string): number {
  // Up to nine digits keep the number within 32 bits; signs, fractions and empty text are refused.
  if (/^\d{1,9}$/.test(text)) return Number(text);
  throw malformed(`"${text}" is no count of rows`);
}

function parseOrder(text: string): Order {
  // `size.desc.nullslast` gives all three parts; `size.nullslast` leaves the direction empty.
  const match = /^([^.]+)(?:\.(asc|desc))?(?:\.(nullsfirst|nullslast))?$/.exec(text);
  if (!match?.[1]) throw malformed(`"${text}" is no order`);
  return {
    column: match[1],
    direction: (match[2] ?? "") as Order["direction"],
    nulls: (match[3] ?? "") as Order["nulls"],
  };
}

/** `column=op.value`: everything after the operator is the value, quotes and commas included. */
function parseFilter(column: string, text: string): Condition {
  const { isNegated, operator, rest } = splitOperator(text);
  if (operator !== "in") return { kind: "compare", isNegated, column, operator, value: rest };
  return { kind: "in", isNegated, column, values: new TextReader(rest).readWhole(readList) };
}

function splitOperator(text: string): {
  isNegated: boolean;
  operator: Operator | "in";
  rest: string;
} {
  // `not.is.null` splits into negated, `is` and `null`. The last group takes line breaks too, so a
  // value of several lines stays whole.
  const match = /^(not\.)?([a-z]+)\.([\s\S]*)$/.exec(text);
  const operator = [...OPERATORS, "in" as const].find((one) => one === match?.[2]);
  if (!match || !operator) throw malformed(`"${text}" is no filter`);
  return { isNegated: match[1] !== undefined, operator, rest: match[3] ?? "" };
}

function malformed(details: string): Refusal {
  return dataRefusal(400, "PGRST100", "The query could not be read", details);
}

/** Reads nested lists from left to right. */
class TextReader {
  private position = 0;
  private depth = 0;

  constructor(private readonly text: string) {}

  readWhole<Result>(read: (reader: TextReader) => Result): Result {
    const result = read(this);
    // Text left over is an error, or `id)` would pass as `id`.
    if (this.position < this.text.length) this.fail();
    return result;
  }

  isAt(text: string): boolean {
    return this.text.startsWith(text, this.position);
  }

  take(text: string): boolean {
    if (!this.isAt(text)) return false;
    this.position += text.length;
    return true;
  }

  expect(text: string): void {
    if (!this.take(text)) this.fail();
  }

  /** What stands in brackets. The embedded database breaks at some hundreds within each other. */
  readInside<Result>(read: (reader: TextReader) => Result): Result {
    this.expect("(");
    // Counts the brackets open at this moment, not those read so far: the 51st within each other
    // fails, while many side by side pass. It also bounds the recursion of the read functions.
    if (++this.depth > 50) this.fail();
    const result = read(this);
    this.expect(")");
    this.depth--;
    return result;
  }

  /** The longest piece from here on that the pattern (a sticky one) describes. */
  match(pattern: RegExp): string {
    // A sticky pattern matches exactly at `lastIndex` or not at all. Without a match the piece is
    // empty and the position stays.
    pattern.lastIndex = this.position;
    const piece = pattern.exec(this.text)?.[0] ?? "";
    this.position += piece.length;
    return piece;
  }

  fail(): never {
    throw malformed(`"${this.text}" cannot be read from character ${this.position + 1} on`);
  }
}

function readSelect(reader: TextReader): Reading {
  const reading = emptyReading();
  if (reader.take(")")) reader.fail();
  do {
    const first = readName(reader);
    // `title:name` gives the alias `title` and the name `name`; without a colon both are the same.
    const name = reader.take(":") ? readName(reader) : first;
    const hints: string[] = [];
    while (reader.take("!")) hints.push(readName(reader));
    if (reader.isAt("(")) {
      // Hints may stand in either order; the first that is neither `inner` nor `left` names the
      // foreign key.
      const keyName = hints.find((hint) => hint !== "inner" && hint !== "left") ?? null;
      const isInner = hints.includes("inner");
      const inner = reader.readInside(readSelect);
      reading.relations.push({ alias: first, name, keyName, isInner, ...inner });
    } else if (hints.length > 0) {
      // A hint makes sense on a relation, so `id!inner` without brackets is refused.
      reader.fail();
    } else {
      reading.columns.push({ alias: first, name });
    }
  } while (reader.take(","));
  return reading;
}

function emptyReading(): Reading {
  return { columns: [], relations: [], conditions: [], order: [], limit: null, offset: 0 };
}

function readName(reader: TextReader): string {
  const name = reader.match(/\*|[A-Za-z_][A-Za-z0-9_]*/y);
  return name || reader.fail();
}

/** `(a.eq.x,and(b.eq.y,c.in.(d,e)))` */
function readGroup(reader: TextReader): Condition[] {
  return reader.readInside(() => {
    const parts: Condition[] = [];
    do parts.push(readCondition(reader));
    while (reader.take(","));
    return parts;
  });
}

function readCondition(reader: TextReader): Condition {
  // The bracket ahead is tested but not taken, so a column called `and`, as in `and.eq.1`, is
  // still read as a column.
  const group = reader.match(/(not\.)?(and|or)(?=\()/y);
  if (group) {
    const kind = group.endsWith("and") ? "and" : "or";
    return { kind, isNegated: group.startsWith("not."), parts: readGroup(reader) };
  }
  const column = readName(reader);
  reader.expect(".");
  // Takes just the operator with its dot, for instance `not.in.`. The value stays in the reader,
  // because its end depends on quotes, commas and brackets.
  const { isNegated, operator } = splitOperator(reader.match(/(not\.)?[a-z]+\./y));
  return operator === "in"
    ? { kind: "in", isNegated, column, values: readList(reader) }
    : { kind: "compare", isNegated, column, operator, value: readValue(reader) };
}

/** `(a,b,"c,d")` */
function readList(reader: TextReader): string[] {
  reader.expect("(");
  // `()` is an empty list, whereas `("")` holds one empty text.
  if (reader.take(")")) return [];
  const values: string[] = [];
  do values.push(readValue(reader));
  while (reader.take(","));
  reader.expect(")");
  return values;
}

/** A value in quotes may hold commas and brackets; so may an array in braces. */
function readValue(reader: TextReader): string {
  // The quotes go and escapes are resolved: `"a\"b"` becomes `a"b`.
  const quoted = reader.match(/"(?:[^"\\]|\\[\s\S])*"/y);
  if (quoted) return quoted.slice(1, -1).replace(/\\([\s\S])/g, "$1");
  // An array keeps its braces and inner quotes. Other text ends before a comma or bracket and may
  // be empty.
  return reader.match(/\{(?:"(?:[^"\\]|\\[\s\S])*"|[^"}])*\}/y) || reader.match(/[^,()]*/y);
}
