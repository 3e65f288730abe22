import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { Database, Tables } from "@/backend/schema";

type NamesIn<Columns> = Columns extends `${infer First},${infer Others}`
  ? First | NamesIn<Others>
  : Columns;
type RowOf<Table extends keyof Database["public"]["Tables"], Columns> = Pick<
  Tables<Table>,
  NamesIn<Columns> & keyof Tables<Table>
>;

/** The signed-in reader's row about a work in one of the tables that hold at most one each. */
export async function readOwnRow<
  Table extends "reviews" | "user_books" | "wishlist_items",
  Columns extends string,
>(table: Table, workId: string, columns: Columns): Promise<RowOf<Table, Columns> | null> {
  const userId = await requireUserId();
  const row = supabase
    .from(table as "reviews")
    .select<string>(columns)
    .eq("user_id", userId)
    .eq("work_id", workId);
  return dataOf(await row.maybeSingle<RowOf<Table, Columns>>());
}

/** A query of several rows. With `referencedTable` it is those embedded in them that take an order. */
export interface Sortable<Query> {
  order(
    column: string,
    options: { ascending?: boolean; nullsFirst?: boolean; referencedTable?: string },
  ): Query;
}
