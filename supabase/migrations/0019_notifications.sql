create table public.notification_preferences (
  user_id uuid primary key references public.profiles on delete cascade,
  has_message_pushes boolean not null default true,
  has_friend_pushes boolean not null default true,
  has_meeting_reminders boolean not null default true,
  has_club_announcement_pushes boolean not null default true,
  has_section_reminders boolean not null default true
);

alter table public.notification_preferences enable row level security;
grant select, insert, update on public.notification_preferences to authenticated;

create policy "own rows" on public.notification_preferences to authenticated
  using (user_id = (select auth.uid()));


create table public.seen_tips (
  user_id uuid not null references public.profiles on delete cascade,
  tip text not null check (tip ~ '^[a-z0-9_]{1,50}$'),
  created_at timestamptz not null default now(),
  primary key (user_id, tip)
);

alter table public.seen_tips enable row level security;
grant select, insert (user_id, tip) on public.seen_tips to authenticated;

create policy "own rows" on public.seen_tips to authenticated
  using (user_id = (select auth.uid()));
create trigger limit_rows before insert on public.seen_tips
  for each row when (current_user = 'authenticated') execute function private.limit_rows('100', '1 day');


create table private.push_devices (
  token text primary key,
  user_id uuid not null references public.profiles on delete cascade,
  platform text not null check (platform in ('android')),
  -- In which its reader is signed in there. It may end elsewhere, which the phone can't tell any more.
  session_id uuid not null,
  updated_at timestamptz not null default now()
);

create index on private.push_devices (user_id);

create table private.push_queue (
  id bigint generated always as identity primary key,
  user_id uuid not null references public.profiles on delete cascade,
  actor_id uuid references public.profiles on delete cascade,
  kind text not null,
  data jsonb not null,
  -- Their place among all who are told of it.
  turn int not null default 1,
  created_at timestamptz not null default now()
);

create index on private.push_queue (turn, id);
create index on private.push_queue (user_id);
create index on private.push_queue (actor_id) where actor_id is not null;

-- Tells these people on their phones, if they have one here, except whoever did it and anybody across
-- a block. A phone says who did what and where, not how often: what still waits there tells of this too.
create function private.queue_push(p_user_ids uuid[], p_kind text, p_data jsonb, p_actor uuid)
returns void
language sql
security definer
set search_path = ''
as $$
  insert into private.push_queue (user_id, actor_id, kind, data, turn)
  select person.id, p_actor, p_kind, p_data, told.turn
  from unnest(p_user_ids) with ordinality told (id, turn)
  join public.profiles person on person.id = told.id
  where person.id is distinct from p_actor
    and exists (select from private.push_devices where user_id = person.id)
    and private.is_blocked(person.id, p_actor) is not true
    and not exists (
      select from private.push_queue waiting
      where waiting.user_id = person.id
        and waiting.actor_id = p_actor
        and waiting.kind = p_kind
        and waiting.data = p_data
        -- An older one may be dropped before it is told.
        and waiting.created_at > now() - interval '1 hour'
    )
  -- Whose account is being deleted needn't hear of it, and waits for the chat in which this is written.
  for key share of person skip locked;
$$;
