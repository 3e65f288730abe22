import { sql } from "../local/testing/backend";

/** Gives the work with this title reviews by as many new readers. */
export async function addReviews(title: string, count: number): Promise<void> {
  await sql(
    `insert into auth.users (id, email, encrypted_password, email_confirmed_at, raw_user_meta_data)
     select md5('reviewer ' || number)::uuid, 'reviewer' || number || '@example.com', '', now(),
       jsonb_build_object('username', 'reviewer' || number)
     from generate_series(1, $1::int) as number`,
    [count],
  );
  await sql(
    `insert into public.reviews (user_id, work_id, stars, body)
     select md5('reviewer ' || number)::uuid, work.id, 1 + number % 5,
       repeat('A book for a long evening. ', 1 + number % 9)
     from (select id from public.works where title = $2 limit 1) as work,
       generate_series(1, $1::int) as number`,
    [count, title],
  );
}
