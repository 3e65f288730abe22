-- The app that signs up sends a key. Whoever signs up with the same address is shown what the account was made with:
-- so that keeps only the hash, also when the account service writes the key a second time.
create function private.hide_key()
returns trigger
language plpgsql
set search_path = ''
as $$
begin
  if tg_op = 'INSERT' or new.raw_user_meta_data ->> 'key' <> old.raw_user_meta_data ->> 'key' then
    new.raw_user_meta_data := new.raw_user_meta_data || jsonb_build_object(
      'key', encode(sha256(convert_to(new.raw_user_meta_data ->> 'key', 'utf8')), 'hex')
    );
  end if;
  return new;
end;
$$;

create trigger hide_key before insert or update of raw_user_meta_data on auth.users
  for each row execute function private.hide_key();

-- Whoever corrects a mistyped address makes another account, with the same key, and takes the name along. The
-- unfinished one stays: somebody may hold that address and wait for a code. Gives the name that was asked for.
create function private.take_name_along(p_account auth.users)
returns text
language sql
security definer
set search_path = ''
as $$
  update public.profiles as unfinished
  set username = 'reader-' || left(id::text, 18)
  where username = lower(trim(p_account.raw_user_meta_data ->> 'username')) and exists (
    select from auth.users
    where users.id = unfinished.id and email_confirmed_at is null
      and raw_user_meta_data ->> 'key' = p_account.raw_user_meta_data ->> 'key'
  );
  select lower(trim(p_account.raw_user_meta_data ->> 'username'));
$$;

-- The username comes with the sign-up, from outside: a refusal here fails the whole sign-up.
create function private.create_profile()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  wanted_name text := private.take_name_along(new);
begin
  if not private.is_username_free(wanted_name, new.id) then
    perform private.refuse('That username isn''t available.');
  end if;

  insert into public.profiles (id, username) values (new.id, wanted_name);
  return null;
end;
$$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

-- The first address may have been the right one after all.
create function private.take_name_back()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  wanted_name text := private.take_name_along(new);
begin
  update public.profiles
  set username = wanted_name
  where id = new.id and username = 'reader-' || left(id::text, 18) and private.is_username_free(wanted_name, id);
  return null;
end;
$$;

create trigger take_name_back after update on auth.users
  for each row when (old.email_confirmed_at is null and new.email_confirmed_at is not null)
  execute function private.take_name_back();

-- Anybody can sign up with an address that isn't theirs, and the account service keeps that first password when
-- its holder signs up as well. So if more than one code was asked for, the address is confirmed without a password,
-- and the app saves the one that was typed beside the code.
create function private.drop_first_password()
returns trigger
language plpgsql
set search_path = ''
as $$
begin
  new.encrypted_password := null;
  return new;
end;
$$;

-- The first code is sent as the account is made, the next one 20 seconds later at the earliest.
create trigger drop_first_password before update on auth.users
  for each row when (
    old.email_confirmed_at is null and new.email_confirmed_at is not null
    and (
      old.confirmation_sent_at > old.created_at + interval '10 seconds' or old.recovery_sent_at is not null
    )
  ) execute function private.drop_first_password();


-- Passes the reader's clubs on: to the moderator who joined first, else to the member who did.
-- A club with nobody else in it goes.
create function private.pass_on_clubs(p_user_id uuid)
returns void
language plpgsql
security definer
set search_path = ''
as $$
declare
  owned_club_id uuid;
  heir_id uuid;
begin
  for owned_club_id in
    select id
    from public.clubs
    where id in (select club_id from public.club_members where user_id = p_user_id and role = 'owner')
    order by id
    for update
  loop
    -- They may have passed it on themselves just now.
    continue when private.club_role(owned_club_id, p_user_id) is distinct from 'owner';

    -- No row comes back when the one that was chosen has left in the same moment: then the next.
    loop
      select user_id into heir_id
      from public.club_members
      where club_id = owned_club_id and user_id <> p_user_id
      order by role = 'moderator' desc, joined_at, user_id
      limit 1
      for update;

      exit when found or not exists (
        select from public.club_members where club_id = owned_club_id and user_id <> p_user_id
      );
    end loop;

    if heir_id is not null then
      delete from public.club_members where club_id = owned_club_id and user_id = p_user_id;
      update public.club_members set role = 'owner' where club_id = owned_club_id and user_id = heir_id;
    else
      delete from public.clubs where id = owned_club_id;
    end if;
  end loop;
end;
$$;

-- What the cascades can't do for an account that goes. On profiles, so that every way of deleting an
-- account does the same.
create function private.close_account()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  nobody uuid := gen_random_uuid();
begin
  -- One account at a time: two that go together could pass a club on to each other.
  perform private.lock('close_account');
  perform private.pass_on_clubs(old.id);
  -- Not left to the cascade: of several accounts deleted at once none may inherit a club.
  delete from public.club_members where user_id = old.id;

  perform private.leave_read(shared_read_id, old.id)
  from private.shared_read_members
  where user_id = old.id;

  -- With a book goes what was said about it in a shared read: others may still have that to read.
  delete from public.works
  where submitted_by = old.id and status <> 'verified' and source = 'user' and not exists (
    select
    from public.shared_reads read
    join private.shared_read_members member on member.shared_read_id = read.id
    where read.work_id = works.id
  );
  delete from public.editions where submitted_by = old.id and status <> 'verified' and source = 'user';

  -- Without the person who asked, a waiting request would look like an accepted chat.
  delete from public.conversations where requested_by = old.id and accepted_at is null;

  -- What a block has closed or hidden stays so.
  delete from public.conversations
  using public.blocks
  where old.id in (blocker_id, blocked_id)
    and pair_key = least(blocker_id, blocked_id) || ':' || greatest(blocker_id, blocked_id);
  update public.messages set sender_id = null, writer_id = nobody where sender_id = old.id;
  insert into private.silenced_accounts (user_id, writer_id)
  select blocker_id, nobody
  from public.blocks
  -- They may go with this one.
  join public.profiles on profiles.id = blocker_id
  where blocked_id = old.id;

  return old;
end;
$$;

create trigger close_account before delete on public.profiles
  for each row execute function private.close_account();


create function public.is_username_available(p_username text)
returns boolean
language sql
stable
security definer
set search_path = ''
as $$
  select private.is_username_free(p_username, auth.uid());
$$;

grant execute on function public.is_username_available to anon, authenticated;


-- For the functions: they sign a reader in by username, and count tries that fail. Each request is a
-- transaction of its own, so a refusal afterwards doesn't take the count back.
create function public.service_email_of(p_username text)
returns text
language sql
stable
security definer
set search_path = ''
as $$
  select account.email
  from public.profiles profile
  join auth.users account on account.id = profile.id
  where profile.username = lower(trim(p_username));
$$;

create function public.service_within_rate(p_action text, p_subject text, p_max int, p_seconds int)
returns boolean
language sql
security definer
set search_path = ''
as $$
  select private.within_rate(p_action, p_max, make_interval(secs => p_seconds), p_subject);
$$;

-- Takes the last try back: it didn't fail after all.
create function public.service_forget_try(p_action text, p_subject text)
returns void
language sql
security definer
set search_path = ''
as $$
  delete from private.rate_hits
  where id = (
    select id
    from private.rate_hits
    where action = p_action and subject = p_subject
    order by hit_at desc
    limit 1
    for update skip locked
  );
$$;

grant execute on function
  public.service_email_of, public.service_within_rate, public.service_forget_try
to service_role;


-- Stored files that nothing names any more, oldest first.
create function public.service_due_files(p_limit int)
returns table (id bigint, bucket_id text, path text)
language sql
stable
security definer
set search_path = ''
as $$
  select file.id, file.bucket_id, file.path
  from private.discarded_files file
  where file.remove_after <= now()
  order by file.remove_after, file.id
  limit least(greatest(p_limit, 1), 100);
$$;

create function public.service_forget_files(p_ids bigint[])
returns void
language sql
security definer
set search_path = ''
as $$
  delete from private.discarded_files where id = any (p_ids);
$$;

grant execute on function public.service_due_files, public.service_forget_files to service_role;
