-- The caller's friends who read the work now or have finished it, as far as each shows it.
create function public.get_book_friend_readers(p_work_id uuid)
returns table (
  user_id uuid,
  username text,
  display_name text,
  avatar_path text,
  status text
)
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
begin
  return query
  select person.id, person.username, person.display_name, person.avatar_path, shown.status
  from private.friends_of(reader_id) friend_id
  join private.library_books book on book.user_id = friend_id and book.work_id = p_work_id
  join public.profiles person on person.id = friend_id
  cross join lateral (
    select case
      when book.status = 'reading' and private.can_see_area(person.id, 'activity', reader_id)
        then 'reading'
      when book.is_finished and private.can_see_area(person.id, 'finished', reader_id)
        then 'finished'
    end as status
  ) shown
  where shown.status is not null and private.can_see_work(p_work_id, reader_id)
  order by shown.status desc, private.shown_name(person), person.id;
end;
$$;

grant execute on function public.get_book_friend_readers to authenticated;


-- A page of a work's reviews: the caller's own, then friends', then those that readers like most, then the newest.
-- An edit makes none newer, else their writer could lift them all at any time.
create function public.get_book_review_page(
  p_work_id uuid,
  p_filter text,
  p_limit int default 10,
  p_offset int default 0
)
returns table (
  review_id uuid,
  user_id uuid,
  username text,
  display_name text,
  avatar_path text,
  is_mine boolean,
  is_friend boolean,
  stars numeric,
  body text,
  has_spoilers boolean,
  updated_at timestamptz,
  like_count int,
  reply_count int,
  has_liked boolean
)
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
begin
  if (p_filter in ('all', 'friends', 'high', 'low', 'written')) is not true then
    perform private.refuse('These reviews can''t be sorted that way.');
  elsif not private.can_see_work(p_work_id, reader_id) then
    return;
  end if;

  return query
  with friends as materialized (
    select private.friends_of(reader_id) as id
  ),
  likes as (
    select review_likes.review_id, count(*)::int as total, bool_or(review_likes.user_id = reader_id) as mine
    from public.review_likes
    join public.reviews on reviews.id = review_likes.review_id and reviews.work_id = p_work_id
    group by review_likes.review_id
  ),
  -- Sorted before it is asked who may see them, so that only the reviews up to this page are asked about.
  sorted as materialized (
    select
      review.id, review.user_id, review.stars, review.body, review.has_spoilers, review.created_at,
      coalesce(review.updated_at, review.created_at) as updated_at,
      review.user_id = reader_id as is_mine,
      review.user_id in (select id from friends) as is_friend,
      coalesce(likes.total, 0) as like_count,
      coalesce(likes.mine, false) as has_liked
    from public.reviews review
    join public.profiles writer on writer.id = review.user_id
    left join likes on likes.review_id = review.id
    where review.work_id = p_work_id
      -- Most writers show theirs to friends alone: strangers' needn't be asked about one by one.
      and (
        writer.review_visibility = 'everyone'
        or review.user_id = reader_id
        or review.user_id in (select id from friends)
        or review.user_id in (select followed_id from public.follows where follower_id = reader_id)
      )
      and (review.stars is not null or review.body ~ '\S')
      and case p_filter
        when 'friends' then review.user_id in (select id from friends)
        when 'high' then review.stars >= 4
        when 'low' then review.stars <= 2
        when 'written' then review.body ~ '\S'
        else true
      end
    order by is_mine desc, is_friend desc, like_count desc, review.created_at desc, review.id
  ),
  page as (
    select * from sorted
    where private.can_see_area(sorted.user_id, 'review', reader_id)
    limit least(greatest(p_limit, 1), 100)
    offset greatest(p_offset, 0)
  )
  select
    page.id, page.user_id, person.username, person.display_name, person.avatar_path, page.is_mine,
    page.is_friend, page.stars, page.body, page.has_spoilers, page.updated_at, page.like_count,
    (
      select count(*)::int
      from public.review_replies reply
      where reply.review_id = page.id
        and (page.is_mine or reply.user_id not in (select private.people_behind_blocks()))
    ),
    page.has_liked
  from page
  join public.profiles person on person.id = page.user_id
  order by page.is_mine desc, page.is_friend desc, page.like_count desc, page.created_at desc, page.id;
end;
$$;

grant execute on function public.get_book_review_page to authenticated;


-- The time spent on the open read, in all and since a moment. A stretch across it counts from there.
create function public.get_reading_time(p_work_id uuid, p_since timestamptz)
returns table (reading_id uuid, seconds_since bigint, seconds_total bigint)
language sql
stable
security definer
set search_path = ''
as $$
  select
    open.id,
    coalesce(sum(extract(epoch from greatest(ended_at - greatest(started_at, p_since), '0')))::bigint, 0),
    coalesce(sum(extract(epoch from ended_at - started_at))::bigint, 0)
  from (select private.open_reading(private.me(), p_work_id) as id) open
  left join private.reading_sessions on reading_sessions.reading_id = open.id
  where open.id is not null
  group by open.id;
$$;

grant execute on function public.get_reading_time to authenticated;


-- Adds a timed stretch to the read that it belongs to: the open one, or one that has ended since. What is logged
-- already counts once: the phone sends a stretch again when it got no answer, and another one may have timed a part.
create function public.log_reading_session(
  p_work_id uuid,
  p_started_at timestamptz,
  p_ended_at timestamptz
)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
  read_id uuid;
begin
  perform private.lock_library();

  if p_ended_at > now() + interval '5 minutes' then
    perform private.refuse('Your phone''s date or time seems wrong. Check it and try again.');
  elsif (
    p_started_at between p_ended_at - interval '8 hours' and p_ended_at - interval '60 seconds'
  ) is not true then
    perform private.refuse('A reading session takes from one minute to eight hours.');
  end if;

  -- Never to a read that was begun later, unless there is no other: then the phone's clock is slow.
  select readings.id into read_id
  from public.readings
  where user_id = reader_id and work_id = p_work_id
    and (
      coalesce(private.last_day_of(finished_on, finished_on_precision), stopped_on)
        >= (p_started_at at time zone 'utc')::date - 1
    ) is not false
  order by
    created_at < p_started_at + interval '5 minutes' desc,
    status = 'reading' desc,
    created_at desc
  limit 1;

  if read_id is null then
    perform private.refuse('Start reading this book first.');
  end if;

  insert into private.reading_sessions (reading_id, started_at, ended_at)
  select read_id, lower(part), upper(part)
  from (
    select unnest(
      tstzmultirange(tstzrange(p_started_at, p_ended_at))
      - coalesce(range_agg(tstzrange(sessions.started_at, sessions.ended_at)), '{}')
    ) as part
    from private.reading_sessions as sessions
    join public.readings on readings.id = sessions.reading_id
    where readings.user_id = reader_id and readings.work_id = p_work_id
  ) as new
  where upper(part) - lower(part) > interval '1 second';
end;
$$;

grant execute on function public.log_reading_session to authenticated;
