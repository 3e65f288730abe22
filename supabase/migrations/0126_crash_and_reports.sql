-- The same for messages that differ in ids, numbers and spacing only. The crash library on the phone
-- has this rule and the next one too: keep them alike.
create function private.normalize_error_message(p_message text)
returns text
language plpgsql
immutable
set search_path = ''
as $$
begin
  p_message := regexp_replace(
    p_message, '[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}', '<id>', 'gi'
  );
  p_message := regexp_replace(p_message, '[0-9]+', '<n>', 'g');
  return left(trim(regexp_replace(p_message, '\s+', ' ', 'g')), 300);
end;
$$;

-- The function in which the error was thrown, as far as the stack names it; else null.
create function private.top_frame_name(p_stack text)
returns text
language plpgsql
immutable
set search_path = ''
as $$
declare
  line text;
  found text[];
begin
  foreach line in array string_to_array(coalesce(p_stack, ''), E'\n') loop
    found := regexp_match(line, '^\s*at\s+(.*)$');
    if found is not null then
      found := regexp_match(found[1], '^(.*?)\s+\(.*\)\s*$');
      return coalesce(nullif(found[1], ''), '<anonymous>');
    end if;

    found := regexp_match(line, '^\s*([^\s@]*)@\S+\s*$');
    if found is not null then
      return coalesce(nullif(found[1], ''), '<anonymous>');
    end if;
  end loop;
  return null;
end;
$$;

-- Whether the value is a text of this length.
create function private.is_text(p_value jsonb, p_shortest int, p_longest int)
returns boolean
language sql
immutable
set search_path = ''
as $$
  select jsonb_typeof(p_value) = 'string'
    and char_length(p_value #>> '{}') between p_shortest and p_longest;
$$;

create function private.is_text_or_null(p_value jsonb, p_longest int)
returns boolean
language sql
immutable
set search_path = ''
as $$
  select p_value = 'null' or private.is_text(p_value, 1, p_longest);
$$;

-- Whether this is a crash report, key for key.
create function private.is_crash_report(p_report jsonb)
returns boolean
language plpgsql
stable
set search_path = ''
as $$
declare
  breadcrumb jsonb;
begin
  if jsonb_typeof(p_report) is distinct from 'object'
    or array(select jsonb_object_keys(p_report) order by 1) <> array[
      'app_version', 'breadcrumbs', 'build_number', 'device_model', 'error_name', 'id', 'install_id',
      'is_fatal', 'message', 'occurred_at', 'os_version', 'platform', 'route', 'schema_version',
      'source', 'stack'
    ]
    or jsonb_typeof(p_report -> 'breadcrumbs') <> 'array'
    or jsonb_array_length(p_report -> 'breadcrumbs') > 20
  then
    return false;
  end if;

  for breadcrumb in select value from jsonb_array_elements(p_report -> 'breadcrumbs') loop
    if jsonb_typeof(breadcrumb) <> 'object'
      or array(select jsonb_object_keys(breadcrumb) order by 1) <> array['at', 'route']
      or not private.is_text(breadcrumb -> 'route', 1, 200)
      or private.safe_timestamp(breadcrumb ->> 'at') is null
    then
      return false;
    end if;
  end loop;

  return p_report -> 'schema_version' = '1'
    and private.safe_uuid(p_report ->> 'id') is not null
    and private.safe_uuid(p_report ->> 'install_id') is not null
    and private.safe_timestamp(p_report ->> 'occurred_at') is not null
    and p_report ->> 'source' in ('global', 'render', 'promise', 'manual')
    and p_report ->> 'platform' in ('ios', 'android', 'web', 'other')
    and jsonb_typeof(p_report -> 'is_fatal') = 'boolean'
    and private.is_text(p_report -> 'error_name', 1, 200)
    and private.is_text(p_report -> 'message', 0, 1000)
    and private.is_text_or_null(p_report -> 'stack', 8000)
    and private.is_text_or_null(p_report -> 'route', 200)
    and private.is_text_or_null(p_report -> 'app_version', 50)
    and private.is_text_or_null(p_report -> 'build_number', 50)
    and private.is_text_or_null(p_report -> 'os_version', 50)
    and private.is_text_or_null(p_report -> 'device_model', 100);
end;
$$;

-- Counts a report in the group of its fault and keeps it. Of a reader who has sent very many it only
-- counts those of known faults.
create function private.store_crash_report(p_report jsonb, p_user_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  frame_name text := private.top_frame_name(p_report ->> 'stack');
  -- Cut, since the index over it refuses very long texts.
  fault text := left(
    concat_ws(
      '|',
      p_report ->> 'error_name',
      private.normalize_error_message(p_report ->> 'message'),
      coalesce(frame_name, '')
    ),
    600
  );
  is_kept boolean := private.within_rate('crash_report', 200, interval '1 day', p_user_id::text);
  fault_id uuid;
begin
  if not is_kept and not exists (select from public.app_error_groups where fingerprint = fault) then
    return;
  end if;

  insert into public.app_error_groups as known (
    fingerprint, error_name, message, top_frame, report_count, fatal_count, first_seen_at,
    last_seen_at, latest_app_version
  )
  values (
    fault, p_report ->> 'error_name', p_report ->> 'message', frame_name, 1,
    (p_report -> 'is_fatal')::boolean::int, clock_timestamp(), clock_timestamp(),
    p_report ->> 'app_version'
  )
  on conflict (fingerprint) do update
  set
    report_count = known.report_count + 1,
    fatal_count = known.fatal_count + excluded.fatal_count,
    last_seen_at = excluded.last_seen_at,
    latest_app_version = coalesce(excluded.latest_app_version, known.latest_app_version),
    status = case known.status when 'resolved' then 'open' else known.status end
  returning id into fault_id;

  if not is_kept then
    return;
  end if;

  insert into public.app_errors (
    id, group_id, user_id, occurred_at, schema_version, install_id, source, is_fatal, error_name,
    message, stack, route, breadcrumbs, app_version, build_number, os_version, device_model, platform
  )
  select
    sent.id, fault_id, p_user_id, sent.occurred_at, sent.schema_version,
    sent.install_id, sent.source, sent.is_fatal, sent.error_name, sent.message, sent.stack,
    sent.route, sent.breadcrumbs, sent.app_version, sent.build_number, sent.os_version,
    sent.device_model, sent.platform
  from jsonb_populate_record(null::public.app_errors, p_report) sent;

  delete from public.app_errors
  where id in (
    select old.id
    from public.app_errors old
    where old.group_id = fault_id
    order by old.received_at desc, old.id
    offset 100
  );
end;
$$;

-- Takes a phone's crash reports. The phone sends a refused batch again and again, so what is wrong
-- with one report only costs that report.
create function public.report_app_errors(p_reports jsonb)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
  report jsonb;
begin
  if jsonb_typeof(p_reports) is distinct from 'array' then
    perform private.refuse('Crash reports come as a list.');
  end if;

  for report in select value from jsonb_array_elements(p_reports) limit 20 loop
    begin
      if private.is_crash_report(report)
        and not exists (select from public.app_errors where id = (report ->> 'id')::uuid)
      then
        perform private.store_crash_report(report, reader_id);
      end if;
    exception when others then
      raise warning 'A crash report was left out: %', sqlerrm;
    end;
  end loop;
end;
$$;

grant execute on function public.report_app_errors to authenticated;


-- An id in its one spelling, so that all reports on a thing are found together.
create function private.tidy_target(p_target_id text)
returns text
language sql
immutable
set search_path = ''
as $$
  select coalesce(private.safe_bigint(p_target_id)::text, private.safe_uuid(p_target_id)::text, p_target_id);
$$;

-- A report is about something that the reader sees and that isn't their own. It keeps a copy. One in
-- another's name is left to the row rules, or its refusal would tell what is theirs.
create function private.file_report()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  content record;
  open_details text[];
begin
  if new.reporter_id is distinct from auth.uid() then
    return new;
  end if;
  new.target_id := private.tidy_target(new.target_id);
  select * into content from private.content_of(new.target_kind, new.target_id);

  if not found then
    perform private.refuse('report_unsupported');
  elsif content.is_visible is not true then
    perform private.refuse('report_unavailable');
  elsif content.owner_id = new.reporter_id then
    perform private.refuse('report_self');
  end if;

  open_details := array(
    select coalesce(details, '')
    from public.reports
    where reporter_id = new.reporter_id and target_kind = new.target_kind
      and target_id = new.target_id and reason = new.reason and status = 'open'
  );
  if coalesce(new.details, '') = any (open_details) then
    -- The same again, such as when only the answer was lost.
    return null;
  -- More would only fill the admins' list.
  elsif cardinality(open_details) >= 3 or not private.within_rate('report', 20, interval '1 hour') then
    perform private.refuse('report_rate_limited');
  end if;

  new.target_user_id := content.owner_id;
  new.snapshot := content.snapshot;
  new.status := 'open';
  return new;
end;
$$;

create trigger file_report before insert on public.reports
  for each row when (current_user = 'authenticated')
  execute function private.file_report();

-- The first admin decides; for a later one there is no row left to change.
create function private.decide_report()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
begin
  if old.status <> 'open' then
    return null;
  end if;
  new.reviewed_by := private.me();
  new.reviewed_at := now();
  return new;
end;
$$;

create trigger decide_report before update on public.reports
  for each row when (current_user = 'authenticated')
  execute function private.decide_report();


-- Removes what was reported. False when it was gone already.
create function private.remove_content(p_kind text, p_target_id text)
returns boolean
language plpgsql
security definer
set search_path = ''
as $$
declare
  target uuid := private.safe_uuid(p_target_id);
begin
  case p_kind
    when 'message' then
      update public.messages
      set deleted_at = now()
      where id = private.safe_bigint(p_target_id) and deleted_at is null;
    when 'profile' then
      update private.profile_sections set showcase_title = null where user_id = target;
      update public.profiles
      set display_name = null, bio = null, avatar_path = null
      where id = target;
    when 'club' then
      delete from public.shared_reads where club_id = target;
      delete from public.clubs where id = target;
    when 'review' then
      delete from public.reviews where id = target;
    when 'club_event' then
      delete from public.club_events where id = target;
    when 'club_announcement' then
      delete from public.club_announcements where id = target;
    when 'review_reply' then
      delete from public.review_replies where id = target;
    when 'discussion_question' then
      delete from public.club_discussion_questions where id = target;
    when 'shared_read' then
      update public.shared_reads
      set title = null, club_name = null
      where id = target and num_nonnulls(title, club_name) > 0;
    when 'note' then
      update public.book_notes
      set taken_down_at = now(), audience = 'only_me', has_spoilers = false
      where id = target and taken_down_at is null;
    when 'book_list' then
      update private.profile_sections set featured_list_id = null where featured_list_id = target;
      update private.book_lists
      set is_taken_down = true, audience = 'only_me'
      where id = target and not is_taken_down;
  end case;
  return found;
end;
$$;

-- Takes reported content down and settles every report on it. Where another admin has settled them
-- otherwise, it stays.
create function public.take_down_content(p_kind text, p_target_id text, p_note text default null)
returns boolean
language plpgsql
security definer
set search_path = ''
as $$
declare
  target text := private.tidy_target(p_target_id);
  note text := nullif(trim(p_note), '');
  was_there boolean;
begin
  if not private.is_admin() then
    perform private.refuse('takedown_admins_only');
  elsif not exists (select from private.content_of(p_kind, target)) then
    perform private.refuse('takedown_unsupported');
  elsif char_length(note) > 500 then
    perform private.refuse('takedown_note_too_long');
  end if;

  update public.reports
  set status = 'accepted', resolution_note = note, reviewed_by = private.me(), reviewed_at = now()
  where target_kind = p_kind and target_id = target and status = 'open';
  if not found and exists (
    select from public.reports
    where target_kind = p_kind and target_id = target and content_removed_at is null
  ) then
    perform private.refuse('takedown_already_resolved');
  end if;

  was_there := private.remove_content(p_kind, target);

  update public.reports
  set content_removed_at = coalesce(content_removed_at, now())
  where target_kind = p_kind and target_id = target;

  return was_there;
end;
$$;

grant execute on function public.take_down_content to authenticated;
