-- 20,000 made-up readers with 50 books each, of which a fifth are this month's and half came with an import,
-- and 2,000 clubs with 20 members and 250 messages each. Triggers and keys would take an hour; what triggers
-- keep is written here.
begin;
set local session_replication_role = replica;
select setseed(0.5);

create temporary table reader on commit drop as
select number, md5('reader ' || number)::uuid as id from generate_series(1, 20000) number;

insert into auth.users (id, email, email_confirmed_at) select id, number || '@example.com', now() from reader;
insert into public.profiles (id, username, display_name, review_visibility)
select id, 'reader' || number, 'Reader ' || number, (array['friends', 'friends', 'everyone'])[1 + number % 3]
from reader;

-- Some books are on many shelves, most on few.
create temporary table shelf on commit drop as
select distinct on (reader.id, work.id)
  reader.id as user_id,
  work.id as work_id,
  place <= 10 as is_recent,
  place > 25 as is_imported,
  now() - case when place <= 10 then interval '3 days' else interval '40 days' end * place as day
from reader
cross join lateral (
  select place, ceil(100000 * random() ^ 2)::int as rank from generate_series(1, 50) place where reader.number > 0
) pick
join (select id, row_number() over (order by id) as rank from public.works) work using (rank);

insert into public.user_books (user_id, work_id, status, created_at)
select user_id, work_id, 'finished', day from shelf;
insert into public.readings (user_id, work_id, finished_on, file_ended_on, created_at)
select user_id, work_id, day, case when is_imported then day end, day from shelf;
insert into public.reviews (user_id, work_id, stars, created_at)
select user_id, work_id, 1 + ascii(work_id::text) % 5, day from shelf;
insert into public.wishlist_items (user_id, work_id, created_at)
select user_id, work_id, day from shelf where is_recent and ascii(work_id::text) % 4 = 0;
insert into private.library_books (
  user_id, work_id, status, finished_reads, last_finished_on, added_at, title, words, is_verified
)
select user_id, work_id, 'finished', 1, day, day, lower(title), lower(title), true
from shelf join public.works on works.id = work_id;

insert into public.friendships (requester_id, addressee_id, status)
select one.id, other.id, 'accepted'
from reader one join reader other on other.number between one.number + 1 and one.number + 10;

create temporary table club on commit drop as
select number, md5('club ' || number)::uuid as id from generate_series(1, 2000) number;

insert into public.clubs (id, name, visibility, is_listed, has_public_preview)
select id, 'Club ' || number, 'public', true, false from club;
insert into public.club_members (club_id, user_id, role)
select club.id, reader.id, case when reader.number % 20 = 0 then 'owner' else 'member' end
from club join reader on (reader.number - 1) / 20 = (club.number - 1) % 1000;
insert into public.club_events (club_id, title, starts_at)
select id, 'Chapter ' || week, now() + interval '1 week' * week from club, generate_series(1, 5) week;
insert into public.conversations (id, kind, club_id, last_message_at) select id, 'club', id, now() from club;
insert into public.conversation_members (conversation_id, user_id) select club_id, user_id from public.club_members;
insert into public.messages (conversation_id, sender_id, body, created_at)
select club_id, user_id, 'Line ' || line, now() - interval '1 hour' * (13 - line)
from public.club_members, generate_series(1, 13) line;

commit;
analyze;
