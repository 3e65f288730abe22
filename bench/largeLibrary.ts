import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";

/** A reader with this many books: a third each on the shelf, saved and finished. */
export async function addReaderWithBooks(count: number): Promise<Reader> {
  const reader = await addReader();
  const books = (third: number) => `
    from (select id, row_number() over (order by id) as place from public.works) as work
    where place <= ${count} and place % 3 = ${third}`;
  for (const statement of [
    `insert into public.owned_copies (user_id, work_id) select $1, id ${books(0)}`,
    `insert into public.wishlist_items (user_id, work_id) select $1, id ${books(1)}`,
    `insert into public.user_books (user_id, work_id, status) select $1, id, 'finished' ${books(2)}`,
  ]) {
    await sql(statement, [reader.id]);
  }
  return reader;
}
