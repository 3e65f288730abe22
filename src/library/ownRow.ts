import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { Tables } from "@/backend/schema";

/** The signed-in reader's row about a work in one of the tables that hold at most one each. */
export async function readOwnRow<
  Table extends "book_favorites" | "reviews" | "user_books" | "wishlist_items",
  Column extends string & keyof Tables<Table>,
>(table: Table, workId: string, ...columns: Column[]): Promise<Pick<Tables<Table>, Column> | null> {
  const userId = await requireUserId();
  const row = supabase
    .from(table as "reviews")
    .select(columns.join())
    .eq("user_id", userId)
    .eq("work_id", workId);
  return dataOf(await row.maybeSingle<Pick<Tables<Table>, Column>>());
}
