import { exactKeys, isRecord } from "@/backend/readers";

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

/** A record with exactly these keys. */
export function recordOf<Shape extends Record<string, Check<unknown>>>(
  shape: Shape,
): Check<{ [Key in keyof Shape]: Checked<Shape[Key]> }> {
  return (value): value is { [Key in keyof Shape]: Checked<Shape[Key]> } =>
    isRecord(value) &&
    exactKeys(value, Object.keys(shape)) &&
    Object.entries(shape).every(([key, check]) => check(value[key]));
}

/** What passes the check and also holds to a rule between its fields. */
export function where<Value>(check: Check<Value>, rule: (value: Value) => boolean): Check<Value> {
  return (value): value is Value => check(value) && rule(value);
}
