create table public.discover_preferences (
  user_id uuid primary key references public.profiles on delete cascade,
  show_friend_activity boolean not null default true,
  show_club_activity boolean not null default true,
  show_trending_books boolean not null default true
);

alter table public.discover_preferences enable row level security;
grant select, insert, update on public.discover_preferences to authenticated;

create policy "own rows" on public.discover_preferences to authenticated
  using (user_id = (select auth.uid()));


create table public.not_interested (
  user_id uuid not null references public.profiles on delete cascade,
  work_id uuid not null references public.works on delete cascade,
  created_at timestamptz not null default now(),
  primary key (user_id, work_id)
);

create index on public.not_interested (work_id);

alter table public.not_interested enable row level security;
grant select, insert (user_id, work_id), delete on public.not_interested to authenticated;

create policy "own rows" on public.not_interested to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and private.can_see_work(work_id, (select auth.uid())));
create trigger limit_rows before insert on public.not_interested
  for each row when (current_user = 'authenticated') execute function private.limit_rows('200', '1 hour');


-- A feed as it was ranked, so that its pages stay the same while it is read.
create table private.discover_sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references public.profiles on delete cascade,
  genre_slugs text[] not null,
  entry_count int not null,
  created_at timestamptz not null default now(),
  expires_at timestamptz not null
);

create index on private.discover_sessions (user_id);
create index on private.discover_sessions (expires_at);

-- What an entry names has no keys: reading a page leaves out what is gone, and places don't move.
create table private.discover_entries (
  session_id uuid not null references private.discover_sessions on delete cascade,
  position int not null,
  kind text not null,
  work_id uuid,
  actor_id uuid,
  review_id uuid,
  club_id uuid,
  liked_work_id uuid,
  primary key (session_id, position)
);

create table private.discover_seen (
  user_id uuid not null references public.profiles on delete cascade,
  work_id uuid not null references public.works on delete cascade,
  seen_at timestamptz not null default now(),
  primary key (user_id, work_id)
);

create index on private.discover_seen (work_id);
create index on private.discover_seen (seen_at);

-- What most readers read and save these weeks. The same for everybody, so that it is counted once an hour.
create table private.trending_works (
  work_id uuid primary key references public.works on delete cascade,
  reader_count int not null
);


-- Charts

create table private.settings (
  is_only_row boolean primary key default true check (is_only_row),
  is_charts_public boolean not null default false,
  counted_at timestamptz not null default '-infinity'
);

insert into private.settings default values;

create function private.can_see_charts()
returns boolean
language sql
stable
security definer
set search_path = ''
as $$
  select is_charts_public or private.is_admin() from private.settings;
$$;

grant execute on function private.can_see_charts to authenticated;

create table public.chart_weeks (
  id uuid primary key default gen_random_uuid(),
  starts_on date not null,
  ends_on date not null unique
);

create table public.chart_entries (
  id uuid primary key default gen_random_uuid(),
  chart_week_id uuid not null references public.chart_weeks on delete cascade,
  genre text not null,
  genre_name text not null,
  title text not null,
  rank int not null,
  author text,
  movement int,
  is_new boolean not null,
  nights_on_chart int not null,
  max_sales_jump_pct numeric,
  work_id uuid references public.works on delete set null,
  unique (chart_week_id, genre, rank)
);

create index on public.chart_entries (work_id) where work_id is not null;

alter table public.chart_weeks enable row level security;
alter table public.chart_entries enable row level security;
grant select on public.chart_weeks, public.chart_entries to authenticated;

create policy "admins until they are public" on public.chart_weeks for select to authenticated
  using ((select private.can_see_charts()));
create policy "admins until they are public" on public.chart_entries for select to authenticated
  using ((select private.can_see_charts()));
