-- Importing

-- An import of this reader in one of these states, held until the transaction ends. A completed one
-- counts until it expires; the others last on while something is done with them.
create function private.hold_import(p_user_id uuid, p_import_id uuid, variadic p_states text[])
returns public.library_imports
language plpgsql
set search_path = ''
as $$
declare
  held public.library_imports;
begin
  select * into held
  from public.library_imports
  where id = p_import_id and user_id = p_user_id and status = any (p_states)
    and (status <> 'completed' or expires_at > now())
  for update;

  if held.id is null then
    perform private.refuse('import_unavailable');
  elsif held.status <> 'completed' and held.expires_at < now() + interval '29 days' then
    update public.library_imports set expires_at = now() + interval '30 days' where id = held.id;
  end if;
  return held;
end;
$$;


-- Ends some imports that have expired, and removes what is left of them: their rows, and the texts of what they
-- added. Which rows those were, and with which finish, Discover still asks for a while.
create function private.clear_old_imports()
returns void
language plpgsql
set search_path = ''
as $$
declare
  old_ids uuid[] := array(
    select id from public.library_imports where expires_at <= now() limit 2 for update skip locked
  );
begin
  delete from public.library_import_rows where import_id = any (old_ids);
  update private.import_changes
  set stored = jsonb_build_object('finished_on', stored -> 'finished_on')
  where import_id = any (old_ids);
  update public.library_imports
  set
    status = case when status in ('uploading', 'matching', 'reviewing') then 'expired' else status end,
    expires_at = null
  where id = any (old_ids);
end;
$$;


create function public.start_library_import(p_source text, p_options jsonb)
returns text
language plpgsql
security definer
set search_path = ''
as $$
declare
  me uuid := private.me();
  new_id uuid;
begin
  perform private.lock('imports:' || me);

  if (p_source in ('goodreads', 'storygraph')) is not true then
    perform private.refuse('Choose where your books are.');
  elsif (
    p_options ->> 'reviews' in ('reviews', 'notes', 'skip') and p_options ->> 'notes' in ('notes', 'skip')
  ) is not true then
    perform private.refuse('Choose what to do with reviews and notes.');
  elsif exists (
    select from public.library_imports
    where user_id = me and status in ('uploading', 'matching', 'reviewing')
  ) then
    perform private.refuse('import_in_progress');
  elsif (
    -- One whose rows never all arrived doesn't count, within reason.
    select count(*)
    from public.library_imports
    where user_id = me and row_count > 0 and created_at > now() - interval '1 day'
  ) >= 3 or not private.within_rate('library_import', 20, '1 day') then
    perform private.refuse('import_rate_limited');
  end if;

  perform private.clear_old_imports();

  insert into public.library_imports (user_id, source, options)
  values (
    me,
    p_source,
    jsonb_build_object('ratings', 'ignore', 'reviews', p_options -> 'reviews', 'notes', p_options -> 'notes')
  )
  returning id into new_id;
  return new_id;
end;
$$;


-- A text of a row within its length, or null for anything else and when nothing is left.
create function private.import_text(p_value jsonb, p_length int)
returns text
language sql
immutable
set search_path = ''
as $$
  select nullif(trim(left(private.typed_text(p_value #>> '{}'), p_length)), '') where jsonb_typeof(p_value) = 'string';
$$;

create function private.import_number(p_value jsonb, p_least numeric, p_most numeric)
returns numeric
language sql
immutable
set search_path = ''
as $$
  select least(p_value::numeric, p_most)
  where jsonb_typeof(p_value) = 'number' and p_value::numeric >= p_least;
$$;

-- A day on which a book may have been read. The reader's today may be ahead of the server's.
create function private.import_day(p_value jsonb)
returns date
language sql
stable
set search_path = ''
as $$
  select day
  from (select private.safe_date(p_value #>> '{}')) as given (day)
  where day between '1450-01-01' and (now() at time zone 'utc')::date + 1;
$$;

-- What a file says of a book, as far as it can be true.
create function private.import_fields(p_fields jsonb)
returns jsonb
language sql
stable
set search_path = ''
as $$
  select jsonb_build_object(
    'shelf',
    case when p_fields ->> 'shelf' in ('read', 'reading', 'to_read', 'did_not_finish') then p_fields -> 'shelf' end,
    'reads',
    (
      select coalesce(
        jsonb_agg(
          jsonb_build_object(
            'startedOn', case when (started_on > ended_on) is not true then started_on end,
            'endedOn', ended_on
          )
          order by place
        ),
        '[]'
      )
      from (
        select place, private.import_day(read -> 'startedOn'), private.import_day(read -> 'endedOn')
        from jsonb_array_elements(
          case when jsonb_typeof(p_fields -> 'reads') = 'array' then p_fields -> 'reads' end
        ) with ordinality as listed (read, place)
        limit 50
      ) as reads (place, started_on, ended_on)
      where num_nonnulls(started_on, ended_on) > 0
    ),
    'readCount', coalesce(private.import_number(p_fields -> 'readCount', 0, 50), 0),
    'rating',
    (
      select rating
      from (select round(private.import_number(p_fields -> 'rating', 0.01, 6), 2)) as given (rating)
      where rating <= 5
    ),
    'review', private.import_text(p_fields -> 'review', 10000),
    'hasSpoilers', p_fields -> 'hasSpoilers' is not distinct from 'true',
    'notes', private.import_text(p_fields -> 'notes', 5000),
    'owned', p_fields -> 'owned' is not distinct from 'true',
    'format',
    case when private.is_book_format(p_fields ->> 'format') then p_fields -> 'format' end,
    'tags',
    (
      select coalesce(jsonb_agg(tag order by place), '[]')
      from (
        select private.import_text(value, 50), place
        from jsonb_array_elements(
          case when jsonb_typeof(p_fields -> 'tags') = 'array' then p_fields -> 'tags' end
        ) with ordinality as listed (value, place)
        limit 20
      ) as tags (tag, place)
      where tag is not null
    )
  );
$$;

-- Whatever breaks a limit is cut or left out, so that one odd row never keeps back the others. The same
-- row again takes the place of the first.
create function public.add_library_import_rows(p_import_id uuid, p_rows jsonb)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  held public.library_imports;
  all_bytes int;
begin
  held := private.hold_import(private.me(), p_import_id, 'uploading');
  all_bytes := held.received_bytes + octet_length(p_rows::text);
  if (jsonb_typeof(p_rows) = 'array' and jsonb_array_length(p_rows) <= 200) is not true then
    perform private.refuse('Send up to 200 rows at a time.');
  -- Room for the longest file that the app reads. Rows that are sent again take their place on the disk again.
  elsif all_bytes > 50000000 then
    perform private.refuse('That''s more than a library file holds.');
  end if;
  update public.library_imports set received_bytes = all_bytes where id = p_import_id;

  insert into public.library_import_rows
    (import_id, row_number, external_id, title, author, isbn_13, isbn_10, fields)
  select distinct on (number)
    p_import_id,
    number,
    private.import_text(sent -> 'externalId', 64),
    private.import_text(sent -> 'title', 500),
    private.import_text(sent -> 'author', 300),
    isbn,
    private.isbn_10(isbn),
    private.import_fields(sent -> 'fields')
  from jsonb_array_elements(p_rows) with ordinality as listed (sent, place)
  cross join lateral private.import_number(sent -> 'rowNumber', 1, 10001) as number
  cross join lateral (
    select coalesce(private.isbn_13(sent ->> 'isbn13'), private.isbn_13(sent ->> 'isbn10'))
  ) as known (isbn)
  where number <= 10000 and number % 1 = 0 and private.import_text(sent -> 'title', 500) is not null
  order by number, place desc
  on conflict (import_id, row_number) do update
  set
    external_id = excluded.external_id,
    title = excluded.title,
    author = excluded.author,
    isbn_13 = excluded.isbn_13,
    isbn_10 = excluded.isbn_10,
    fields = excluded.fields;
end;
$$;


create function public.finish_library_import_upload(p_import_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  held public.library_imports;
begin
  held := private.hold_import(private.me(), p_import_id, 'uploading', 'matching', 'reviewing');
  -- Only the answer to the first call was lost.
  if held.status <> 'uploading' then
    return;
  end if;

  update public.library_imports
  set
    status = 'matching',
    row_count = (select count(*) from public.library_import_rows where import_id = p_import_id)
  where id = p_import_id;
end;
$$;


-- Where a row puts its book. On a shelf that only the other service has, a book with a day on which it was
-- finished is a finished one, and one that nothing else is known of is saved, so that none gets lost.
create function private.import_shelf(p_fields jsonb)
returns text
language sql
immutable
as $$
  select case
    when p_fields ->> 'shelf' is not null then p_fields ->> 'shelf'
    when p_fields @? '$.reads[*].endedOn ? (@ != null)' then 'read'
    when not (p_fields ->> 'owned')::boolean then 'to_read'
  end;
$$;

create function public.get_library_import_summary(p_import_id uuid)
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  own public.library_imports;
begin
  select * into own from public.library_imports where id = p_import_id and user_id = private.me();
  if own.id is null then
    perform private.refuse('import_unavailable');
  end if;

  return (
    select jsonb_build_object(
      'pending', count(*) filter (where status = 'pending'),
      'matched', count(*) filter (where status = 'matched'),
      'needsReview', count(*) filter (where status = 'needs_review'),
      'notFound', count(*) filter (where status = 'not_found'),
      'skipped', count(*) filter (where status = 'skipped'),
      'applied', count(*) filter (where status = 'applied'),
      'failed', count(*) filter (where status = 'failed')
    )
    from public.library_import_rows
    where import_id = p_import_id
  ) || (
    select jsonb_build_object(
      'finished', count(*) filter (where shelf = 'read'),
      'reading', count(*) filter (where shelf = 'reading'),
      'didNotFinish', count(*) filter (where shelf = 'did_not_finish'),
      'saved', count(*) filter (where shelf = 'to_read'),
      'owned', count(*) filter (where (fields ->> 'owned')::boolean),
      'reviews', count(fields ->> 'review') filter (where own.options ->> 'reviews' = 'reviews'),
      'notes', count(*) filter (
        where (own.options ->> 'notes' = 'notes' and fields ->> 'notes' is not null)
          or (own.options ->> 'reviews' = 'notes' and fields ->> 'review' is not null)
      ),
      'alreadyInLibrary', count(known.place)
    )
    from public.library_import_rows as book
    cross join lateral private.import_shelf(fields) as shelf
    left join private.library_books as known on known.user_id = own.user_id and known.work_id = book.work_id
    where import_id = p_import_id and book.status = 'matched'
  );
end;
$$;


-- Skips a row that needs its reader. It names no work: the right one is chosen among the row's candidates.
create function public.resolve_library_import_row(p_row_id bigint, p_work_id uuid default null)
returns void
language plpgsql
security definer
set search_path = ''
as $$
begin
  perform private.hold_import(
    private.me(),
    (select import_id from public.library_import_rows where id = p_row_id),
    'reviewing', 'completed'
  );

  update public.library_import_rows
  set status = 'skipped'
  where id = p_row_id and status <> 'applied' and p_work_id is null;
  if not found then
    perform private.refuse('import_unavailable');
  end if;
end;
$$;

create function public.skip_library_import_rows(p_import_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
as $$
begin
  perform private.hold_import(private.me(), p_import_id, 'reviewing', 'completed');
  update public.library_import_rows
  set status = 'skipped'
  where import_id = p_import_id and status in ('needs_review', 'not_found', 'failed');
end;
$$;


-- Adding to the library

-- Notes rows of a table that were added for these books, so that they can be taken back.
create function private.note_additions(p_import_id uuid, p_row_ids bigint[], p_table text, p_added jsonb[])
returns void
language sql
set search_path = ''
as $$
  select private.remove_old('private.import_changes', 'created_at', '120 days', 200);

  insert into private.import_changes (import_id, row_id, table_name, row_key, stored)
  select
    p_import_id,
    book.id,
    p_table,
    case
      when added ? 'id' then jsonb_build_object('id', added -> 'id')
      else jsonb_build_object('user_id', added -> 'user_id', 'work_id', added -> 'work_id')
    end,
    -- A slip with its date that was corrected is no change.
    added - '{redated_on,redated_id}'::text[]
  from unnest(p_added) as added
  join public.library_import_rows as book
    on book.id = any (p_row_ids) and book.work_id = (added ->> 'work_id')::uuid;
$$;

-- An end within a week of one that is there is the same read, noted in both services. So is one that a file
-- brought and its reader has corrected since.
create function private.has_read_around(p_user_id uuid, p_work_id uuid, p_day date)
returns boolean
language sql
stable
set search_path = ''
as $$
  select exists (
    select from public.readings
    where user_id = p_user_id and work_id = p_work_id and status <> 'reading'
      and (
        ended_on <= p_day + 7
          and coalesce(stopped_on, private.last_day_of(finished_on, finished_on_precision)) >= p_day - 7
        or file_ended_on between p_day - 7 and p_day + 7
      )
  );
$$;

-- The reads with an end of which the rows tell. The latest of a book that was given up is the stop.
create function private.imported_reads(p_row_ids bigint[])
returns table (
  work_id uuid, shelf text, started_on date, ended_on date, is_stopped boolean, is_latest boolean, finishes int
)
language sql
stable
set search_path = ''
as $$
  select
    work_id, shelf, started_on, ended_on, shelf = 'did_not_finish' and is_latest, is_latest,
    -- How many finishes the file counts, with or without a day.
    greatest(
      read_count, count(*) filter (where not (shelf = 'did_not_finish' and is_latest)) over (partition by work_id)
    )::int
  from (
    select
      work_id,
      coalesce(private.import_shelf(fields), '') as shelf,
      (fields ->> 'readCount')::numeric as read_count,
      (read ->> 'startedOn')::date as started_on,
      (read ->> 'endedOn')::date as ended_on,
      row_number() over (partition by id order by read ->> 'endedOn' desc, place desc) = 1 as is_latest
    from public.library_import_rows
    cross join lateral jsonb_array_elements(fields -> 'reads') with ordinality as reads (read, place)
    where id = any (p_row_ids) and read ->> 'endedOn' is not null
  ) as listed;
$$;

-- Adds to the reads that are there what the rows know of them, and notes how they were before.
create function private.complete_reads(p_import public.library_imports, p_row_ids bigint[])
returns void
language plpgsql
set search_path = ''
set timezone = 'UTC'
as $$
declare
  me uuid := p_import.user_id;
  additions jsonb[] := '{}';
  before public.readings;
  read record;
begin
  -- A read that is open here and ended there, unless it began later. Without a day the file only knows better
  -- than an older one.
  for read in
    select work_id, started_on, ended_on, is_stopped
    from private.imported_reads(p_row_ids) as listed
    where is_latest and shelf in ('read', 'did_not_finish') and not private.has_read_around(me, work_id, ended_on)
    union all
    select work_id, null, null, false
    from public.library_import_rows
    where id = any (p_row_ids) and private.import_shelf(fields) = 'read'
      and not fields @? '$.reads[*].endedOn ? (@ != null)'
      and greatest((fields ->> 'readCount')::numeric, 1) > (
        select count(*) from public.readings
        where user_id = me and readings.work_id = library_import_rows.work_id and status = 'finished'
      )
  loop
    select * into before
    from public.readings
    where user_id = me and work_id = read.work_id and status = 'reading'
      and case
        when read.ended_on is null then changed_on is null
        else (coalesce(started_on, changed_on) <= read.ended_on) is not false
      end;
    if found then
      update public.readings
      set
        started_on = coalesce(started_on, read.started_on),
        file_ended_on = read.ended_on,
        file_source = p_import.source
      where id = before.id;
      perform private.set_status(
        me, read.work_id, case when read.is_stopped then 'did_not_finish' else 'finished' end,
        read.ended_on, read.ended_on, p_is_undated => read.ended_on is null
      );
      additions := additions || (
        select to_jsonb(readings) || jsonb_build_object('before', to_jsonb(before))
        from public.readings
        where id = before.id
      );
    end if;
  end loop;

  -- A finish without a day, or an end with one that was corrected in the other service since, where the file
  -- would make more of them than it counts: some name the latest only. A day that the reader has corrected here
  -- stays.
  with missing as (
    select *, row_number() over (partition by work_id, is_stopped order by ended_on desc) as place
    from private.imported_reads(p_row_ids) as listed
    where not private.has_read_around(me, work_id, ended_on)
  ),
  loose as (
    select *, row_number() over (partition by work_id, status order by file_ended_on desc, created_at, id) as place
    from public.readings as own
    where user_id = me and status <> 'reading' and work_id in (select work_id from missing)
      and (is_finished_undated or file_source = p_import.source) and not exists (
        -- Another row may have brought it: files list each edition by itself.
        select from private.imported_reads(array(
          select id from public.library_import_rows
          where import_id = p_import.id and work_id = any (array(select work_id from missing))
        )) as listed
        where listed.work_id = own.work_id
          and own.file_ended_on between listed.ended_on - 7 and listed.ended_on + 7
      )
  ),
  completed as (
    update public.readings as own
    set
      finished_on = case when not is_stopped then ended.on_day end,
      stopped_on = case when is_stopped then ended.on_day end,
      started_on = begun.started_on,
      told_at = case when own.changed_on is null then ended.on_day else own.told_at end,
      file_ended_on = missing.ended_on,
      file_source = p_import.source
    from loose as old
    join missing using (work_id, place)
    cross join lateral (
      select case when old.ended_on is distinct from old.file_ended_on then old.ended_on else missing.ended_on end
    ) as ended (on_day)
    cross join lateral (
      select coalesce(
        case when old.ended_on = old.file_ended_on then missing.started_on end,
        old.started_on,
        missing.started_on
      )
    ) as begun (started_on)
    where own.id = old.id
      and is_stopped = (old.status = 'did_not_finish')
      and (begun.started_on <= missing.ended_on) is not false
      and (is_stopped or place <= (
        select count(*)
        from public.readings as known
        where user_id = me and work_id = old.work_id and status = 'finished'
          -- What was noted here alone takes no other finish's day.
          and (old.is_finished_undated or is_finished_undated or file_source = p_import.source or exists (
            select from private.imported_reads(p_row_ids) as listed
            where listed.work_id = known.work_id
              and known.ended_on between listed.ended_on - 7 and listed.ended_on + 7
          ))
      ) + (
        select count(*) from missing as other where other.work_id = old.work_id and not other.is_stopped
      ) - finishes)
    returning to_jsonb(own) || jsonb_build_object('before', to_jsonb(old) - 'place') as change
  )
  select additions || array_agg(change) into additions from completed;
  perform private.note_additions(p_import.id, p_row_ids, 'readings', additions);

  -- The day on which a read began, which only some files tell. Its end stays the reader's own.
  with completed as (
    update public.readings as own
    set started_on = listed.started_on
    from private.imported_reads(p_row_ids) as listed
    join public.readings as old on old.user_id = me and old.work_id = listed.work_id
    where own.id = old.id and old.status <> 'reading' and old.started_on is null
      and listed.started_on <= old.ended_on
      and old.ended_on between listed.ended_on - 7 and listed.ended_on + 7
    returning to_jsonb(own) || jsonb_build_object('before', to_jsonb(old)) as change
  )
  select array_agg(change) into additions from completed;
  perform private.note_additions(p_import.id, p_row_ids, 'read_starts', additions);
end;
$$;

-- Adds what the rows bring and the reader lacks, and notes each addition. What is there stays as it is.
-- No two rows may be of the same book.
create function private.add_imported_books(p_import public.library_imports, p_row_ids bigint[])
returns void
language plpgsql
set search_path = ''
-- Times are noted as text.
set timezone = 'UTC'
as $$
declare
  me uuid := p_import.user_id;
  keeps_reviews boolean := p_import.options ->> 'reviews' = 'reviews';
  notes_reviews boolean := p_import.options ->> 'reviews' = 'notes';
  keeps_notes boolean := p_import.options ->> 'notes' = 'notes';
  additions jsonb[];
begin
  if exists (
    select from public.library_import_rows
    where id = any (p_row_ids) and private.can_see_work(work_id, me) is not true
  ) then
    perform private.refuse('That book isn''t available.');
  end if;

  perform private.complete_reads(p_import, p_row_ids);

  with added as (
    insert into public.user_books as own (user_id, work_id, status, status_without_reads)
    select
      me, work_id, case shelf when 'read' then 'finished' else shelf end,
      case
        when shelf = 'did_not_finish' and not fields @? '$.reads[*].endedOn ? (@ != null)' then shelf
        else 'not_started'
      end
    from public.library_import_rows
    cross join lateral private.import_shelf(fields) as shelf
    where id = any (p_row_ids) and shelf in ('read', 'reading', 'did_not_finish')
    on conflict (user_id, work_id) do update
    set status = excluded.status, status_without_reads = excluded.status_without_reads, updated_at = now()
    where own.status = 'not_started' and (own.reset_at is null or excluded.status = 'reading')
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'user_books', additions);

  with added as (
    insert into public.readings
      (user_id, work_id, started_on, finished_on, stopped_on, file_ended_on, file_source)
    select
      me, work_id, started_on, case when not is_stopped then ended_on end, case when is_stopped then ended_on end,
      ended_on, p_import.source
    from private.imported_reads(p_row_ids)
    where not private.has_read_around(me, work_id, ended_on)
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'readings', additions);

  -- Finishes whose day isn't known, older than what the reader has noted here, and the read that is
  -- going on.
  with added as (
    insert into public.readings (user_id, work_id, started_on, is_finished_undated, created_at, told_at)
    select
      me, book.work_id, null::date, true, coalesce(own.first_at - interval '1 second', clock_timestamp()),
      -- The newer file knows better than older ones, but not than its reader.
      own.told_at + interval '1 microsecond'
    from public.library_import_rows as book
    cross join lateral (
      select
        count(*) filter (where status = 'finished') as finished, min(created_at) as first_at,
        max(told_at) filter (where changed_on is null) as told_at
      from public.readings
      where readings.user_id = me and readings.work_id = book.work_id
    ) as own
    cross join lateral generate_series(
      own.finished + 1, greatest(floor((book.fields ->> 'readCount')::numeric), 1)::bigint
    )
    where book.id = any (p_row_ids) and private.import_shelf(book.fields) = 'read'
    union all
    select
      me, book.work_id,
      (
        select max((read ->> 'startedOn')::date)
        from jsonb_array_elements(book.fields -> 'reads') as read
        where read ->> 'endedOn' is null
      ),
      false,
      clock_timestamp(),
      null::timestamp
    from public.library_import_rows as book
    join public.user_books as own on own.user_id = me and own.work_id = book.work_id and own.status = 'reading'
    where book.id = any (p_row_ids) and book.fields ->> 'shelf' = 'reading'
      and private.open_reading(me, book.work_id) is null
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'readings', additions);

  update public.user_books
  set status = private.status_by_reads(me, work_id), updated_at = now()
  where user_id = me
    and work_id = any (array(select work_id from public.library_import_rows where id = any (p_row_ids)))
    and status <> private.status_by_reads(me, work_id);

  with added as (
    insert into public.wishlist_items (user_id, work_id)
    select me, book.work_id
    from public.library_import_rows as book
    where book.id = any (p_row_ids) and private.import_shelf(book.fields) = 'to_read' and not exists (
      select from private.library_books as own
      where own.user_id = me and own.work_id = book.work_id
        and (
          own.place in ('reading', 'finished', 'stopped')
          -- Both know it as owned: that it isn't saved here is no lack.
          or own.place = 'collection' and (book.fields ->> 'owned')::boolean
        )
    )
    on conflict do nothing
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'wishlist_items', additions);

  -- What an earlier file had saved and this one has begun.
  with removed as (
    delete from public.wishlist_items as own
    using public.library_import_rows as book
    where book.id = any (p_row_ids) and own.user_id = me and own.work_id = book.work_id
      and private.import_shelf(book.fields) <> 'to_read' and not own.wants_to_own
      and exists (
        select from private.import_changes
        where table_name = 'wishlist_items'
          and row_key = jsonb_build_object('user_id', own.user_id, 'work_id', own.work_id)
      )
    returning own.*
  )
  select array_agg(to_jsonb(removed)) into additions from removed;
  perform private.note_additions(p_import.id, p_row_ids, 'unsaved_books', additions);

  with added as (
    insert into public.owned_copies (user_id, work_id, edition_id, format)
    select me, book.work_id, editions.id, coalesce(book.fields ->> 'format', editions.format)
    from public.library_import_rows as book
    -- A copy of a known edition has its format.
    left join public.editions on editions.id = book.edition_id and editions.work_id = book.work_id
      and (editions.format = book.fields ->> 'format') is not false
    where book.id = any (p_row_ids) and (book.fields ->> 'owned')::boolean and not exists (
      select from public.owned_copies as own where own.user_id = me and own.work_id = book.work_id
    )
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'owned_copies', additions);

  with added as (
    insert into private.imported_ratings (user_id, work_id, rating)
    select me, work_id, (fields ->> 'rating')::numeric
    from public.library_import_rows
    where id = any (p_row_ids) and fields ->> 'rating' is not null
    on conflict do nothing
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'imported_ratings', additions);

  -- The text joins stars that stand alone.
  with written as (
    update public.reviews as own
    set body = book.fields ->> 'review', has_spoilers = (book.fields ->> 'hasSpoilers')::boolean
    from public.library_import_rows as book
    where keeps_reviews and book.id = any (p_row_ids) and book.fields ->> 'review' is not null
      and own.user_id = me and own.work_id = book.work_id and trim(own.body) <> '' is not true
    returning own.id, own.work_id, own.body, own.has_spoilers
  )
  select array_agg(to_jsonb(written)) into additions from written;
  perform private.note_additions(p_import.id, p_row_ids, 'review_texts', additions);

  with added as (
    insert into public.reviews (user_id, work_id, body, has_spoilers, created_at)
    select
      me, work_id, fields ->> 'review', (fields ->> 'hasSpoilers')::boolean,
      private.imported_review_time(me, work_id)
    from public.library_import_rows
    where keeps_reviews and id = any (p_row_ids) and fields ->> 'review' is not null
    on conflict (user_id, work_id) do nothing
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'reviews', additions);

  -- A review is longer than a note may be.
  with added as (
    insert into public.book_notes (user_id, work_id, kind, body)
    select me, book.work_id, 'note', piece
    from public.library_import_rows as book
    cross join lateral (
      select book.fields ->> 'notes' where keeps_notes
      union all
      select book.fields ->> 'review' where notes_reviews
    ) as texts (body)
    cross join lateral generate_series(1, char_length(body), 5000) as start
    cross join lateral substr(body, start, 5000) as piece
    where book.id = any (p_row_ids) and piece ~ '\S' and not exists (
      select from public.book_notes as own
      where own.user_id = me and own.work_id = book.work_id
      -- Our own spreadsheet joins the notes of a book.
      having bool_or(own.body = piece)
        or string_agg(own.body, e'\n\n' order by created_at, own.id) filter (where kind = 'note') = piece
    )
    returning *
  )
  select array_agg(to_jsonb(added)) into additions from added;
  perform private.note_additions(p_import.id, p_row_ids, 'book_notes', additions);

  update public.library_import_rows set status = 'applied' where id = any (p_row_ids);
end;
$$;

-- Adds some of the matched rows. From the first one on the import can be undone, whatever becomes of
-- the rest.
create function public.apply_library_import(p_import_id uuid, p_limit int default 100)
returns jsonb
language plpgsql
security definer
set search_path = ''
as $$
declare
  held public.library_imports;
  row_ids bigint[];
  failed_ids bigint[] := '{}';
  row_id bigint;
begin
  perform private.lock_library(private.me());
  held := private.hold_import(private.me(), p_import_id, 'reviewing', 'completed');

  -- A second row of the same book comes later, when the first has added what it brings.
  row_ids := array(
    select min(id)
    from public.library_import_rows
    where import_id = p_import_id and status = 'matched'
    group by coalesce(work_id::text, id::text)
    order by min(row_number)
    limit least(greatest(coalesce(p_limit, 100), 1), 100)
  );

  begin
    perform private.add_imported_books(held, row_ids);
  exception when others then
    -- At least one of them can't be added. Each by itself shows which.
    foreach row_id in array row_ids loop
      begin
        perform private.add_imported_books(held, array[row_id]);
      exception when others then
        failed_ids := failed_ids || row_id;
      end;
    end loop;
    update public.library_import_rows set status = 'failed' where id = any (failed_ids);
  end;

  if held.status = 'reviewing' and cardinality(row_ids) > cardinality(failed_ids) then
    update public.library_imports
    set status = 'completed', expires_at = now() + interval '30 days'
    where id = p_import_id;
  end if;

  return jsonb_build_object(
    'applied', cardinality(row_ids) - cardinality(failed_ids),
    'failed', cardinality(failed_ids),
    'remaining', (
      select count(*) from public.library_import_rows where import_id = p_import_id and status = 'matched'
    )
  );
end;
$$;

-- The reads that an import completed, in one step or several, as they were before.
create function private.restore_completed_reads(p_import_id uuid)
returns void
language plpgsql
set search_path = ''
as $$
declare
  change record;
  before public.readings;
  since public.readings;
begin
  for change in
    select old as before, own, stored, completed.created_at
    from (
      select
        (array_agg(stored -> 'before' order by id))[1] as before,
        (array_agg(stored - 'before' order by id desc))[1] as stored,
        min(created_at) as created_at
      from private.import_changes
      where import_id = p_import_id and table_name in ('readings', 'read_starts') and stored ? 'before'
      group by row_key
    ) as completed
    cross join lateral jsonb_populate_record(null::public.readings, completed.before) as old
    join public.readings as own on own.id = old.id
      and to_jsonb(own) @> (
        stored - case when old.status = 'reading' then array['started_on', 'started_on_precision'] else '{}' end
      )
  loop
    before := change.before;
    if before.status = 'reading' then
      -- A start that its reader has corrected since stays.
      if not to_jsonb(change.own) @> change.stored then
        before.started_on := (change.own).started_on;
        before.started_on_precision := (change.own).started_on_precision;
      end if;
      -- It would have gone on: what its reader has begun or ended since is the same read.
      select * into since
      from public.readings
      where user_id = before.user_id and work_id = before.work_id and id <> before.id
        and created_at > change.created_at
        and (changed_on is not null or status = 'reading')
        and (private.last_day_of(ended_on, finished_on_precision) >= before.started_on) is not false
      order by created_at
      limit 1;
      if found then
        update public.progress_updates set reading_id = before.id where reading_id = since.id;
        update private.reading_sessions set reading_id = before.id where reading_id = since.id;
        update public.book_notes set reading_id = before.id where reading_id = since.id;
        delete from public.readings where id = since.id;
        -- Where the old start isn't known, the day on which the reader went on is none either, but one they named is.
        if (since.started_on < coalesce(before.started_on, since.created_at::date - 1)) is not true then
          since.started_on := before.started_on;
          since.started_on_precision := before.started_on_precision;
        end if;
        since.id := before.id;
        before := since;
      elsif not exists (
        select
        from private.telling_read(before.user_id, before.work_id) as telling
        join private.import_changes as told on told.row_key = jsonb_build_object('id', telling.id)
        where told.import_id = p_import_id and told.table_name = 'readings' and telling.status <> 'reading'
          and (told.stored ->> 'told_at')::timestamp is not distinct from telling.told_at
      ) then
        -- Its reader has told of another read instead, or set the book to not started.
        before.stopped_on := greatest(before.started_on, change.created_at::date);
      end if;
    end if;

    update public.readings
    set
      started_on = before.started_on,
      started_on_precision = before.started_on_precision,
      finished_on = before.finished_on,
      finished_on_precision = before.finished_on_precision,
      is_finished_undated = before.is_finished_undated,
      stopped_on = before.stopped_on,
      total_pages = coalesce(before.total_pages, total_pages),
      total_minutes = coalesce(before.total_minutes, total_minutes),
      before_change = before.before_change,
      changed_on = before.changed_on,
      told_at = before.told_at,
      file_ended_on = before.file_ended_on,
      file_source = before.file_source
    where id = before.id;
  end loop;
end;
$$;

-- Removes what the import added and its reader hasn't touched since.
create function private.take_back_import(p_import_id uuid)
returns void
language plpgsql
set search_path = ''
set timezone = 'UTC'
as $$
declare
  removed_ids uuid[];
begin
  delete from public.book_notes as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'book_notes'
    and own.id = (change.row_key ->> 'id')::uuid and to_jsonb(own) @> change.stored;

  -- Stars that were added from the import go, unless the review has changed since.
  update public.reviews as own
  set stars = null
  from private.import_changes as change
  where change.import_id = p_import_id and change.table_name in ('reviews', 'review_stars')
    and change.stored ->> 'stars' is not null
    and own.id = (change.row_key ->> 'id')::uuid and to_jsonb(own) @> change.stored;

  -- The reader's own stars stay, also on a review of which the import brought the text.
  update public.reviews as own
  set body = null, has_spoilers = false
  from private.import_changes as change
  where change.import_id = p_import_id and change.table_name in ('reviews', 'review_texts')
    and own.id = (change.row_key ->> 'id')::uuid
    and own.body = change.stored ->> 'body'
    and own.has_spoilers = (change.stored ->> 'has_spoilers')::boolean;

  delete from public.reviews as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name in ('reviews', 'review_texts', 'review_stars')
    and own.id = (change.row_key ->> 'id')::uuid and num_nonnulls(own.stars, own.body) = 0;

  delete from private.imported_ratings as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'imported_ratings'
    and own.user_id = (change.row_key ->> 'user_id')::uuid
    and own.work_id = (change.row_key ->> 'work_id')::uuid
    and to_jsonb(own) @> change.stored;

  delete from public.wishlist_items as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'wishlist_items'
    and own.user_id = (change.row_key ->> 'user_id')::uuid
    and own.work_id = (change.row_key ->> 'work_id')::uuid
    and to_jsonb(own) @> change.stored;

  delete from public.owned_copies as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'owned_copies'
    and own.id = (change.row_key ->> 'id')::uuid and to_jsonb(own) @> change.stored;

  insert into public.wishlist_items
  select saved.*
  from private.import_changes as change
  cross join lateral jsonb_populate_record(null::public.wishlist_items, change.stored) as saved
  -- Unless the reader has taken the book out of the library.
  join public.user_books using (user_id, work_id)
  where change.import_id = p_import_id and change.table_name = 'unsaved_books' and not exists (
    -- Another edition in the same file had saved it.
    select from private.import_changes as other
    where other.import_id = p_import_id and other.table_name = 'wishlist_items' and other.row_key = change.row_key
      and other.id < change.id
  )
  on conflict do nothing;

  perform private.restore_completed_reads(p_import_id);

  -- A read in which the reader has noted something since has become their own.
  removed_ids := array(
    select own.id
    from private.import_changes as change
    join public.readings as own on own.id = (change.row_key ->> 'id')::uuid
    where change.import_id = p_import_id and change.table_name = 'readings' and not change.stored ? 'before'
      and to_jsonb(own) @> change.stored
      and not private.is_logged(own.id)
      and not exists (select from public.book_notes where reading_id = own.id)
  );

  -- Nothing stays of a book without other reads, but that its reader had set it to not started.
  delete from public.user_books as own
  using private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'user_books'
    and own.user_id = (change.row_key ->> 'user_id')::uuid
    and own.work_id = (change.row_key ->> 'work_id')::uuid
    and change.stored ->> 'reset_at' is null
    and not exists (
      select from public.readings
      where readings.user_id = own.user_id and readings.work_id = own.work_id and readings.id <> all (removed_ids)
    );

  update public.user_books as own
  set status_without_reads = 'not_started'
  from private.import_changes as change
  where change.import_id = p_import_id and change.table_name = 'user_books'
    and own.user_id = (change.row_key ->> 'user_id')::uuid
    and own.work_id = (change.row_key ->> 'work_id')::uuid;

  delete from public.readings where id = any (removed_ids);

  -- What stays was never news, and isn't now. A read that goes on again is the reader's own.
  delete from private.import_changes as change
  where import_id = p_import_id and not (
    table_name = 'readings' and exists (
      select from public.readings
      where id = (change.row_key ->> 'id')::uuid and not (status = 'reading' and change.stored ? 'before')
    )
    or table_name = 'reviews'
      and exists (select from public.reviews where id = (change.row_key ->> 'id')::uuid)
    or table_name = 'wishlist_items' and exists (
      select from public.wishlist_items
      where user_id = (change.row_key ->> 'user_id')::uuid and work_id = (change.row_key ->> 'work_id')::uuid
    )
  );

  delete from public.library_import_rows where import_id = p_import_id;
end;
$$;

create function public.undo_library_import(p_import_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
-- Ten thousand books take their time.
set statement_timeout = '1min'
as $$
declare
  held public.library_imports;
begin
  perform private.lock_library(private.me());
  held := private.hold_import(private.me(), p_import_id, 'completed', 'undone');
  if held.status = 'completed' then
    perform private.take_back_import(p_import_id);
    update public.library_imports set status = 'undone' where id = p_import_id;
  end if;
end;
$$;

-- Also for an import whose adding broke off: its reader may not know that some of it was added.
create function public.cancel_library_import(p_import_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
-- Ten thousand books take their time.
set statement_timeout = '1min'
as $$
begin
  perform private.lock_library(private.me());
  perform private.hold_import(
    private.me(), p_import_id, 'uploading', 'matching', 'reviewing', 'completed', 'cancelled'
  );
  perform private.take_back_import(p_import_id);
  update public.library_imports set status = 'cancelled' where id = p_import_id;
end;
$$;

grant execute on function
  public.start_library_import, public.add_library_import_rows, public.finish_library_import_upload,
  public.get_library_import_summary, public.resolve_library_import_row, public.skip_library_import_rows,
  public.apply_library_import, public.undo_library_import, public.cancel_library_import
to authenticated;


-- Matching

-- The book that a row of a file means: the one with its ISBN, else the only one with its title and its
-- author's last name, or the only one with its title when neither has an author. What its reader has typed in
-- comes first. Titles come with their series in parentheses, and often with the subtitle.
create function private.find_imported_book(p_user_id uuid, p_row public.library_import_rows)
returns table (work_id uuid, edition_id uuid)
language plpgsql
stable
set search_path = ''
as $$
declare
  full_title text := replace(p_row.title, '&amp;', '&');
  bare_title text := private.search_words(coalesce(
    nullif(regexp_replace(
      full_title, '(: an? (novel|novella|memoir|thriller|romance|biography))?\s*(\([^()]*\))?\s*$', '', 'i'
    ), ''),
    full_title
  ));
  main_title text := private.search_words(split_part(full_title, ':', 1));
  last_name text := substring(
    regexp_replace(private.search_words(p_row.author), ' (jr|sr|ii|iii|iv|phd|md)$', '') from ' [^ ]+$'
  );
begin
  return query
  select editions.work_id, editions.id
  from public.editions
  where (isbn_13 = p_row.isbn_13 or isbn_10 = p_row.isbn_10)
    and (status = 'verified' or source in ('isbndb', 'library_catalog') or submitted_by = p_user_id)
    and private.can_see_work(editions.work_id, p_user_id)
  order by status = 'verified' desc, id
  limit 1;

  if found or bare_title = '' then
    return;
  end if;

  return query
  select (array_agg(known.work_id))[1], null::uuid
  from (
    select *, true as is_typed from private.typed_works(p_user_id)
    union all
    select *, false from private.work_search
  ) as known
  where known.title collate "C" in (bare_title, main_title)
    and starts_with(known.words || ' ', bare_title || ' ')
    and case
      when last_name is null then known.words = bare_title
      else strpos(known.words || ' ', last_name || ' ') > 0
    end
  group by is_typed
  having count(*) = 1
  order by is_typed desc
  limit 1;
end;
$$;

-- The state of an import after some of its rows were dealt with: without any to match it goes on.
create function private.advance_import(p_import_id uuid)
returns text
language plpgsql
set search_path = ''
as $$
begin
  update public.library_imports
  set status = 'reviewing'
  where id = p_import_id and status = 'matching' and not exists (
    select from public.library_import_rows where import_id = p_import_id and status = 'pending'
  );
  return (select status from public.library_imports where id = p_import_id);
end;
$$;

-- Matches rows with the catalog and, when that has none of the rest, hands out some to look for elsewhere.
create function public.service_match_import(p_user_id uuid, p_import_id uuid, p_limit int)
returns jsonb
language plpgsql
security definer
set search_path = ''
-- Ten thousand books take their time.
set statement_timeout = '1min'
as $$
declare
  held public.library_imports;
  matched_count int := 0;
  looked_count int;
  lookups_left int := 1000 - (
    select count(*)
    from private.rate_hits
    where action = 'import_lookup' and subject = p_user_id::text and hit_at > now() - interval '1 day'
  );
  claimed jsonb := '[]';
begin
  held := private.hold_import(p_user_id, p_import_id, 'matching', 'reviewing', 'completed');

  -- "-infinity" marks what the catalog lacks and nobody holds.
  while held.status = 'matching' and matched_count = 0 loop
    with looked as (
      update public.library_import_rows as book
      set
        status = case when found.work_id is null then 'pending' else 'matched' end,
        work_id = found.work_id,
        edition_id = found.edition_id,
        claimed_at = '-infinity'
      from (
        select next.id, known.*
        from (
          select *
          from public.library_import_rows
          where import_id = p_import_id and status = 'pending' and claimed_at is null
          order by row_number
          limit 200
        ) as next
        left join lateral private.find_imported_book(p_user_id, next) as known on true
      ) as found
      where book.id = found.id
      returning book.status
    )
    select count(*), count(*) filter (where status = 'matched') into looked_count, matched_count from looked;
    exit when looked_count = 0;
  end loop;

  if held.status = 'matching' and matched_count = 0 then
    with claimed_rows as (
      update public.library_import_rows
      set claimed_at = now()
      where id in (
        select id
        from public.library_import_rows
        where import_id = p_import_id and status = 'pending' and claimed_at < now() - interval '2 minutes'
        order by row_number
        limit greatest(least(p_limit, lookups_left), 0)
      )
      returning id, title, author, isbn_13, isbn_10
    )
    select coalesce(jsonb_agg(claimed_rows), '[]') into claimed from claimed_rows;
  end if;

  return jsonb_build_object(
    'status', private.advance_import(p_import_id),
    'matched', matched_count,
    'rows', claimed,
    'isOverDailyLimit', matched_count = 0 and lookups_left <= 0,
    'pending', (
      select count(*) from public.library_import_rows where import_id = p_import_id and status = 'pending'
    )
  );
end;
$$;

-- Notes what was found for a row, or what its reader chose. "pending" gives it back, to be looked for
-- later. Answers the import's state afterwards.
create function public.service_settle_import_row(
  p_user_id uuid,
  p_row_id bigint,
  p_status text,
  p_work_id uuid default null,
  p_edition_id uuid default null,
  p_candidates jsonb default null,
  p_is_choice boolean default false
)
returns text
language plpgsql
security definer
set search_path = ''
as $$
declare
  held public.library_imports;
  book public.library_import_rows;
begin
  select * into book from public.library_import_rows where id = p_row_id;
  held := private.hold_import(
    p_user_id,
    book.import_id,
    variadic case when p_is_choice then '{reviewing,completed}' else '{matching,reviewing,completed}' end::text[]
  );

  -- Where nobody knows the whole title, the catalog may have the book without the subtitle.
  if p_status = 'not_found' and strpos(book.title, ':') > 0 then
    book.title := split_part(book.title, ':', 1);
    select found.work_id, found.edition_id, 'matched'
    into p_work_id, p_edition_id, p_status
    from private.find_imported_book(p_user_id, book) as found
    where found.work_id is not null;
    p_status := coalesce(p_status, 'not_found');
  end if;

  update public.library_import_rows
  set
    status = p_status,
    work_id = p_work_id,
    edition_id = p_edition_id,
    candidates = coalesce(p_candidates, candidates),
    claimed_at = '-infinity'
  where id = p_row_id and case when p_is_choice then status <> 'applied' else status = 'pending' end;

  -- A pass may find that another one was quicker, or that its reader has decided.
  if p_is_choice and not found then
    perform private.refuse('import_unavailable');
  elsif not p_is_choice and p_status <> 'pending' then
    perform private.within_rate('import_lookup', 1000, '1 day', p_user_id::text);
  end if;
  return private.advance_import(held.id);
end;
$$;

grant execute on function public.service_match_import, public.service_settle_import_row to service_role;
