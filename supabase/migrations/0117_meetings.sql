create function public.get_club_book_schedule(p_club_book_id uuid)
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
begin
  return (
    select jsonb_build_object(
      'clubBookId', book.id,
      'clubId', book.club_id,
      'bookTitle', (select title from private.work_card(book.work_id)),
      'startsOn', book.started_on,
      'endsOn', book.ends_on,
      'pageCount', private.typical_pages(book.work_id),
      'canEdit', private.club_role(book.club_id, reader_id) <> 'member',
      'sections', private.sections_json(book.id)
    )
    from public.club_books book
    where book.id = p_club_book_id and private.is_member(book.club_id)
  );
end;
$$;


-- Whether a section's label makes sense: "Chapters 3 to 7", "Part 2", "Prologue".
create function private.is_section_label(p_kind text, p_from int, p_to int)
returns boolean
language sql
immutable
set search_path = ''
as $$
  select coalesce(
    case
      when p_kind in ('chapters', 'pages')
        then p_from >= 1 and p_to >= p_from and p_to <= case p_kind when 'pages' then 99999 else 9999 end
      when p_kind in ('part', 'section') then p_from between 1 and 999 and p_to is null
      when p_kind in ('prologue', 'epilogue') then p_from is null and p_to is null
    end,
    false
  );
$$;


-- Sections without their ids, to compare them.
create function private.without_ids(p_sections jsonb)
returns jsonb
language sql
immutable
set search_path = ''
as $$
  select jsonb_agg(section - 'id' order by place)
  from jsonb_array_elements(p_sections) with ordinality sent (section, place);
$$;

-- Where something belongs whose section, with this end, is gone: to the first one that ends there or later, so that
-- nothing opens earlier.
create function private.section_ending_at(p_section_ids uuid[], p_end numeric)
returns uuid
language sql
stable
security definer
set search_path = ''
as $$
  select id
  from public.club_book_sections
  where id = any (p_section_ids) and through_percent >= p_end
  order by through_percent
  limit 1;
$$;

-- Saves the whole schedule of a club's book. Sections that are kept name their id, and keep their questions and
-- meetings. `p_seen` is the schedule that the caller changed: nothing is saved over a later one.
create function public.set_club_book_schedule(
  p_club_book_id uuid,
  p_sections jsonb,
  p_seen jsonb default null
)
returns jsonb
language plpgsql
security definer
set search_path = ''
as $$
declare
  stored jsonb;
  sent jsonb;
  wanted public.club_book_sections;
  last_end numeric := 0;
  last_day date;
  kept_ids uuid[] := '{}';
begin
  perform private.me();
  perform from public.club_books where id = p_club_book_id and private.is_staff(club_id) for update;

  if not found then
    perform private.refuse('schedule_staff_only');
  elsif (jsonb_typeof(p_sections) = 'array') is not true then
    perform private.refuse('schedule_invalid_label');
  elsif jsonb_array_length(p_sections) > 52 then
    perform private.refuse('schedule_too_many');
  end if;

  stored := private.sections_json(p_club_book_id);
  if stored <> p_seen then
    -- Unless it is the caller's own, sent again because the answer was lost.
    if private.without_ids(stored) is distinct from private.without_ids(p_sections) then
      perform private.refuse('schedule_changed');
    end if;
    return stored;
  end if;

  for sent in select jsonb_array_elements(p_sections) loop
    wanted := row(
      private.safe_uuid(sent ->> 'id'),
      p_club_book_id,
      sent ->> 'labelKind',
      private.safe_bigint(sent ->> 'labelFrom'),
      private.safe_bigint(sent ->> 'labelTo'),
      case jsonb_typeof(sent -> 'throughPercent')
        when 'number' then round((sent ->> 'throughPercent')::numeric, 2)
      end,
      private.safe_date(sent ->> 'dueOn')
    );

    if not private.is_section_label(wanted.label_kind, wanted.label_from, wanted.label_to) then
      perform private.refuse('schedule_invalid_label');
    elsif (wanted.through_percent > last_end and wanted.through_percent <= 100) is not true
      or wanted.id = any (kept_ids)
    then
      perform private.refuse('schedule_bad_order');
    elsif wanted.due_on < last_day or wanted.due_on is null and sent ->> 'dueOn' is not null then
      perform private.refuse('schedule_bad_dates');
    end if;
    last_end := wanted.through_percent;
    last_day := coalesce(wanted.due_on, last_day);

    update public.club_book_sections
    set
      label_kind = wanted.label_kind,
      label_from = wanted.label_from,
      label_to = wanted.label_to,
      through_percent = wanted.through_percent,
      due_on = wanted.due_on
    where id = wanted.id and club_book_id = p_club_book_id;

    if not found then
      wanted.id := gen_random_uuid();
      insert into public.club_book_sections select wanted.*;
    end if;
    kept_ids := kept_ids || wanted.id;
  end loop;

  if last_end <> 100 and jsonb_array_length(p_sections) > 0 then
    perform private.refuse('schedule_must_reach_end');
  end if;

  if kept_ids <> '{}' then
    update public.club_discussion_questions
    set club_book_section_id = private.section_ending_at(kept_ids, through_percent)
    from public.club_book_sections gone
    where gone.id = club_book_section_id and gone.club_book_id = p_club_book_id and gone.id <> all (kept_ids);
    update public.club_events
    set club_book_section_id = private.section_ending_at(kept_ids, through_percent)
    from public.club_book_sections gone
    where gone.id = club_book_section_id and gone.club_book_id = p_club_book_id and gone.id <> all (kept_ids);
  end if;

  delete from public.club_book_sections
  where club_book_id = p_club_book_id and id <> all (kept_ids);
  return private.sections_json(p_club_book_id);
end;
$$;


-- How many questions each section of a club's read has, those that are still locked too.
create function public.get_shared_read_question_counts(p_shared_read_id uuid)
returns table (section_id uuid, question_count int)
language plpgsql
stable
security definer
set search_path = ''
as $$
begin
  perform private.me();
  return query
  select section.id, count(question.id)::int
  from public.shared_reads read
  join public.club_book_sections section on section.club_book_id = read.club_book_id
  left join public.club_discussion_questions question on question.club_book_section_id = section.id
  where read.id = p_shared_read_id and private.can_see_shared_read(read.id)
  group by section.id, section.through_percent
  order by section.through_percent, section.id;
end;
$$;


-- How many read a club's book along, and how many of them have a section behind them.
create function public.get_section_progress(p_section_id uuid)
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
begin
  perform private.me();
  return (
    select jsonb_build_object(
      'readers', count(reader.user_id),
      'through', count(*) filter (where private.shown_place(read, reader) >= section.through_percent)
    )
    from public.club_book_sections section
    join public.club_books book on book.id = section.club_book_id
    join public.shared_reads read on read.club_book_id = book.id
    join private.shared_read_members reader
      on reader.shared_read_id = read.id and reader.joined_at is not null
    where section.id = p_section_id and private.is_member(book.club_id)
  );
end;
$$;


create function private.is_time_zone(p_name text)
returns boolean
language plpgsql
stable
set search_path = ''
as $$
begin
  -- Postgres takes offsets such as "+25" too, which no calendar knows.
  perform now() at time zone p_name;
  return p_name ~ '^[A-Za-z]';
exception when invalid_parameter_value then
  return false;
end;
$$;

-- Tells the planner what is wrong with a meeting. Only what changes is tested: one that has begun can
-- still be cancelled.
create function private.check_meeting()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  old_row public.club_events;
begin
  if tg_op = 'UPDATE' then
    old_row := old;
    if old.cancelled_at is not null then
      perform private.refuse('meeting_cancelled');
    end if;
  end if;

  new.title := trim(new.title);
  if (char_length(new.title) between 1 and 120) is not true then
    perform private.refuse('meeting_title_invalid');
  elsif new.meeting_url is distinct from old_row.meeting_url
    and (new.meeting_url ~ '^https://\S+$' and char_length(new.meeting_url) <= 500) is false
  then
    perform private.refuse('meeting_link_invalid');
  elsif new.time_zone is distinct from old_row.time_zone
    and new.time_zone is not null
    and not private.is_time_zone(new.time_zone)
  then
    perform private.refuse('meeting_time_zone_invalid');
  elsif new.club_book_id is distinct from old_row.club_book_id
    and new.club_book_id is not null
    and not exists (
      select from public.club_books where id = new.club_book_id and club_id = new.club_id
    )
  then
    perform private.refuse('meeting_book_invalid');
  elsif (new.club_book_id, new.club_book_section_id)
      is distinct from (old_row.club_book_id, old_row.club_book_section_id)
    and new.club_book_section_id is not null
    and not exists (
      select from public.club_book_sections
      where id = new.club_book_section_id and club_book_id = new.club_book_id
    )
  then
    perform private.refuse('meeting_section_invalid');
  elsif new.starts_at is distinct from old_row.starts_at
    -- No phone can show a day that lies thousands of years ahead.
    and (new.starts_at between now() - interval '1 minute' and now() + interval '10 years') is not true
  then
    perform private.refuse('meeting_in_past');
  end if;

  return new;
end;
$$;

create trigger check_meeting before insert or update on public.club_events
  for each row when (current_user = 'authenticated') execute function private.check_meeting();


-- Says whether the caller comes. One answer each, changed until the meeting begins.
create function public.set_club_event_rsvp(p_event_id uuid, p_response text)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
  meeting public.club_events;
begin
  if (p_response in ('going', 'maybe', 'not_going')) is not true then
    perform private.refuse('Say whether you''re coming.');
  end if;

  -- Nobody cancels it meanwhile.
  select * into meeting from public.club_events where id = p_event_id for share;
  if not found or not private.is_member(meeting.club_id) then
    perform private.refuse('Club unavailable');
  elsif meeting.cancelled_at is not null or meeting.starts_at <= now() then
    perform private.refuse('meeting_closed');
  end if;

  insert into public.club_event_rsvps (event_id, user_id, response)
  values (p_event_id, reader_id, p_response)
  on conflict (event_id, user_id) do update set response = excluded.response;
end;
$$;


-- Who leaves a club comes to none of its meetings any more.
create function private.take_back_answers()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
begin
  delete from public.club_event_rsvps
  where user_id = old.user_id
    and event_id in (
      select id from public.club_events where club_id = old.club_id and starts_at > now()
    );
  return null;
end;
$$;

create trigger take_back_answers after delete on public.club_members
  for each row execute function private.take_back_answers();


-- Saves who was at a meeting, and answers how many. People who have left the club since stay. `p_seen` are
-- those who were marked when the caller began: whom others have marked since stays too.
create function public.set_club_event_attendance(
  p_event_id uuid,
  p_user_ids uuid[],
  p_seen uuid[] default null
)
returns int
language plpgsql
security definer
set search_path = ''
as $$
declare
  meeting public.club_events;
  people uuid[];
begin
  perform private.me();
  select * into meeting from public.club_events where id = p_event_id for update;
  people := private.merge_choice(
    array(select user_id from public.club_event_attendance where event_id = p_event_id),
    p_seen,
    array_remove(p_user_ids, null)
  );

  if not found or not private.is_staff(meeting.club_id) then
    perform private.refuse('club_staff_only');
  elsif meeting.cancelled_at is not null then
    perform private.refuse('meeting_cancelled');
  elsif meeting.starts_at > now() then
    perform private.refuse('meeting_not_started');
  elsif exists (
    select from unnest(people) person
    where private.club_role(meeting.club_id, person) is null
      and not exists (
        select from public.club_event_attendance where event_id = p_event_id and user_id = person
      )
  ) then
    perform private.refuse('attendee_not_member');
  end if;

  delete from public.club_event_attendance where event_id = p_event_id and user_id <> all (people);
  insert into public.club_event_attendance (event_id, user_id)
  select p_event_id, unnest(people)
  on conflict do nothing;
  return cardinality(people);
end;
$$;

grant execute on function
  public.get_club_book_schedule,
  public.set_club_book_schedule,
  public.get_shared_read_question_counts,
  public.get_section_progress,
  public.set_club_event_rsvp,
  public.set_club_event_attendance
  to authenticated;
