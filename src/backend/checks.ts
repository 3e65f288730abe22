import { exactKeys, isRecord } from "./readers";

// For replies that are taken whole or not at all: each check also tells the type of what passes it.

export type Check<Value> = (value: unknown) => value is Value;
export type Checked<Of> = Of extends Check<infer Value> ? Value : never;

export const isText: Check<string> = (value) => typeof value === "string";

export const isFlag: Check<boolean> = (value) => typeof value === "boolean";

export const isWhole: Check<number> = (value): value is number => Number.isSafeInteger(value);

export function countUpTo(limit: number): Check<number> {
  return (value): value is number => isWhole(value) && value >= 0 && value <= limit;
}

export const isCount = countUpTo(Number.MAX_SAFE_INTEGER);

export function oneOf<const Value>(...values: readonly Value[]): Check<Value> {
  return (value): value is Value => values.some((known) => known === value);
}

export function orNull<Value>(check: Check<Value>): Check<Value | null> {
  return (value): value is Value | null => value === null || check(value);
}

export function either<One, Other>(one: Check<One>, other: Check<Other>): Check<One | Other> {
  return (value): value is One | Other => one(value) || other(value);
}

export function listOfUpTo<Item>(limit: number, check: Check<Item>): Check<Item[]> {
  return (value): value is Item[] =>
    Array.isArray(value) && value.length <= limit && value.every((item) => check(item));
}

export const anyNumberOf = <Item>(check: Check<Item>) => listOfUpTo(Infinity, check);

type Shape = Record<string, Check<unknown>>;
type Shaped<By extends Shape> = { [Key in keyof By]: Checked<By[Key]> };

/** A record with these keys; others may stand beside them. */
export function recordWith<By extends Shape>(shape: By): Check<Shaped<By>> {
  return (value): value is Shaped<By> =>
    isRecord(value) && Object.entries(shape).every(([key, check]) => check(value[key]));
}

/** A record with exactly these keys. */
export function recordOf<By extends Shape>(shape: By): Check<Shaped<By>> {
  const hasFields = recordWith(shape);
  return (value): value is Shaped<By> => hasFields(value) && exactKeys(value, Object.keys(shape));
}

/** A record with any keys. */
export function mapOf<Value>(check: Check<Value>): Check<Record<string, Value>> {
  return (value): value is Record<string, Value> =>
    isRecord(value) && Object.values(value).every(check);
}

/** What passes the check and also holds to a rule between its fields. */
export function where<Value>(check: Check<Value>, rule: (value: Value) => boolean): Check<Value> {
  return (value): value is Value => check(value) && rule(value);
}
