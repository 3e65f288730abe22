-- Ties a phone to the caller, and to nobody else: the last reader's messages are not for the next one.
create function public.register_push_device(p_token text, p_platform text)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
begin
  -- The push service refuses a whole batch for one token of another form.
  if (
    p_token ~ '^Expo(nent)?PushToken\[[A-Za-z0-9_-]{1,190}\]$' and p_platform = 'android'
  ) is not true then
    perform private.refuse('This phone can''t get notifications.');
  end if;

  perform private.lock('push_devices:' || reader_id);
  insert into private.push_devices (token, user_id, platform, session_id)
  values (p_token, reader_id, p_platform, (auth.jwt() ->> 'session_id')::uuid)
  on conflict (token) do update
  set
    user_id = excluded.user_id,
    platform = excluded.platform,
    session_id = excluded.session_id,
    updated_at = now();

  delete from private.push_devices
  where token in (
    select token
    from private.push_devices
    where user_id = reader_id
    order by updated_at desc, token
    offset 10
  );
end;
$$;

create function public.unregister_push_device(p_token text)
returns void
language plpgsql
security definer
set search_path = ''
as $$
begin
  delete from private.push_devices where token = p_token and user_id = private.me();
end;
$$;


-- Takes what waits to be told, and answers a row for each phone that should hear of it; none once nothing
-- waits. First come those who are told first of something, then the second of each, so that nobody's news stands
-- behind those of a large club. What is taken is gone, and what another call is taking is left to it, so
-- that nobody hears of anything twice.
create function public.service_take_pushes(p_limit int default 100)
returns table (token text, kind text, data jsonb, actor_name text, place_name text)
language plpgsql
security definer
set search_path = ''
as $$
#variable_conflict use_column
declare
  taken private.push_queue[];
begin
  loop
    with entry as (
      delete from private.push_queue
      where id in (
        select id
        from private.push_queue
        order by turn, id
        limit least(greatest(p_limit, 1), 1000)
        for update skip locked
      )
      returning *
    )
    select array_agg(entry::private.push_queue order by id) into taken from entry;
    exit when taken is null;

    return query
    select
      device.token,
      entry.kind,
      entry.data,
      private.shown_name(actor),
      coalesce(
        chat.name, club.name, read.title, work.title, case chat.kind when 'group' then 'Group chat' end
      )
    from unnest(taken) entry
    join private.push_devices device on device.user_id = entry.user_id
    join public.profiles actor on actor.id = entry.actor_id
    left join public.notification_preferences wish on wish.user_id = entry.user_id
    -- Where it happened. Whoever has left since or muted the chat, also a club's, hears nothing.
    left join public.conversations chat
      on chat.id = (entry.data ->> 'conversationId')::uuid
      or chat.club_id = (entry.data ->> 'clubId')::uuid
    left join public.conversation_members member
      on member.conversation_id = chat.id and member.user_id = entry.user_id
    left join public.clubs club on club.id = chat.club_id
    left join public.shared_reads read on read.id = chat.shared_read_id
    left join public.works work on work.id = read.work_id
    where entry.created_at > now() - interval '1 day'
      and exists (select from auth.sessions where id = device.session_id)
      and not private.is_blocked(entry.user_id, entry.actor_id)
      and case
        when entry.kind in ('friend_request', 'friend_accepted')
          then coalesce(wish.has_friend_pushes, true)
        when entry.kind in ('message', 'message_request')
          then coalesce(wish.has_message_pushes, true) and not member.is_muted
        else coalesce(wish.has_club_announcement_pushes, true) and not member.is_muted
      end
    order by entry.id, device.token;
    exit when found;
  end loop;
end;
$$;

-- Phones from which the app is gone.
create function public.service_drop_devices(p_tokens text[])
returns void
language sql
security definer
set search_path = ''
as $$
  delete from private.push_devices where token = any (p_tokens);
$$;

grant execute on function public.service_take_pushes, public.service_drop_devices to service_role;


-- What the phone needs to remind the caller of sections that fall due in the club reads they joined.
create function public.get_my_section_reminders()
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
    select coalesce(
      jsonb_agg(
        jsonb_build_object(
          'sharedReadId', read.id,
          'clubId', club.id,
          'clubName', club.name,
          'myPosition', member.place,
          'sections', private.sections_json(read.club_book_id)
        )
        order by read.created_at, read.id
      ),
      '[]'
    )
    from private.shared_read_members member
    join public.shared_reads read on read.id = member.shared_read_id
    join public.clubs club on club.id = read.club_id
    where member.user_id = reader_id
      and member.joined_at is not null
      and read.ended_at is null
      and not exists (
        select from public.user_books
        where user_id = reader_id and work_id = read.work_id and status = 'did_not_finish'
      )
      and exists (
        select from public.club_book_sections
        where club_book_id = read.club_book_id and due_on is not null
      )
  );
end;
$$;


-- What a new reader has seen already, and what they have begun.
create function public.get_welcome_state()
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
  tips text[] := array(select tip from public.seen_tips where user_id = reader_id);
begin
  return jsonb_build_object(
    'welcomeSeen', 'welcome' = any (tips),
    'cardDismissed', 'read_together_card' = any (tips),
    'hasFriends', exists (select private.friends_of(reader_id)),
    'hasClubs', exists (select from public.club_members where user_id = reader_id),
    'hasSharedRead', exists (
      select from private.shared_read_members where user_id = reader_id and joined_at is not null
    ),
    -- 0 before the first: without a number the app would never show what is new.
    'whatsNewSeen', (
      select coalesce(max(substring(tip from '^whats_new_(\d{1,9})$')::int), 0) from unnest(tips) tip
    )
  );
end;
$$;

grant execute on function
  public.register_push_device,
  public.unregister_push_device,
  public.get_my_section_reminders,
  public.get_welcome_state
  to authenticated;
