create table public.library_imports (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references public.profiles on delete cascade,
  source text not null check (source in ('goodreads', 'storygraph')),
  status text not null default 'uploading'
    check (status in ('uploading', 'matching', 'reviewing', 'completed', 'cancelled', 'undone', 'expired')),
  options jsonb not null,
  row_count int not null default 0,
  received_bytes int not null default 0,
  created_at timestamptz not null default now(),
  -- Until then a finished one can be undone, and another waits for its reader. null once it is cleared.
  expires_at timestamptz default now() + interval '30 days'
);

create index on public.library_imports (user_id);
create index on public.library_imports (expires_at) where expires_at is not null;
create unique index on public.library_imports (user_id)
  where status in ('uploading', 'matching', 'reviewing');

alter table public.library_imports enable row level security;
grant select on public.library_imports to authenticated, service_role;

create policy "own rows" on public.library_imports for select to authenticated
  using (user_id = (select auth.uid()));


create table public.library_import_rows (
  id bigint generated always as identity primary key,
  import_id uuid not null references public.library_imports on delete cascade,
  row_number int not null,
  external_id text,
  title text not null,
  author text,
  isbn_13 text,
  isbn_10 text,
  fields jsonb not null,
  status text not null default 'pending' check (
    status in ('pending', 'matched', 'needs_review', 'not_found', 'skipped', 'applied', 'failed')
  ),
  candidates jsonb not null default '[]',
  work_id uuid references public.works on delete set null,
  edition_id uuid references public.editions on delete set null,
  -- A matching pass holds the row for two minutes.
  claimed_at timestamptz,
  unique (import_id, row_number)
);

create index on public.library_import_rows (import_id, status, row_number);
create index on public.library_import_rows (work_id) where work_id is not null;
create index on public.library_import_rows (edition_id) where edition_id is not null;

alter table public.library_import_rows enable row level security;
grant select on public.library_import_rows to authenticated, service_role;

create policy "whoever sees the import" on public.library_import_rows for select to authenticated
  using (exists (select from public.library_imports where id = import_id));


-- What an import added, to take back what the reader hasn't changed since.
create table private.import_changes (
  id bigint generated always as identity primary key,
  import_id uuid not null references public.library_imports on delete cascade,
  table_name text not null,
  row_key jsonb not null,
  stored jsonb not null,
  created_at timestamptz not null default now()
);

create index on private.import_changes (import_id);
create index on private.import_changes (table_name, row_key);
create index on private.import_changes (created_at);
