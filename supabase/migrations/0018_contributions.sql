-- Photos of a copy's cover, offered to the catalog.
create table private.cover_submissions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references public.profiles on delete cascade,
  copy_id uuid references public.owned_copies on delete set null,
  work_id uuid not null references public.works on delete cascade,
  edition_id uuid references public.editions on delete set null,
  status text not null default 'uploading'
    check (status in ('uploading', 'pending', 'approved', 'rejected', 'cancelled')),
  reason text,
  reviewed_by uuid references public.profiles on delete set null,
  reviewed_at timestamptz,
  cover_id uuid references public.covers on delete set null,
  created_at timestamptz not null default now()
);

create unique index on private.cover_submissions (copy_id) where status in ('uploading', 'pending');
create index on private.cover_submissions (user_id, created_at desc, id desc);
create index on private.cover_submissions (created_at, id) where status = 'pending';
create index on private.cover_submissions (copy_id) where copy_id is not null;
create index on private.cover_submissions (work_id);
create index on private.cover_submissions (edition_id) where edition_id is not null;
create index on private.cover_submissions (reviewed_by) where reviewed_by is not null;
create index on private.cover_submissions (cover_id) where cover_id is not null;

create table private.catalog_corrections (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references public.profiles on delete cascade,
  work_id uuid not null references public.works on delete cascade,
  edition_id uuid references public.editions on delete set null,
  suggested jsonb not null,
  note text check (char_length(note) <= 1000),
  status text not null default 'uploading'
    check (status in ('uploading', 'pending', 'accepted', 'partly_accepted', 'declined')),
  decisions jsonb,
  reason text,
  reviewed_at timestamptz,
  created_at timestamptz not null default now()
);

create unique index on private.catalog_corrections (user_id, work_id, edition_id)
  nulls not distinct where status = 'pending';
create index on private.catalog_corrections (user_id, created_at desc, id desc);
create index on private.catalog_corrections (work_id);
create index on private.catalog_corrections (edition_id) where edition_id is not null;

create trigger close_gaps before insert or update of note on private.catalog_corrections
  for each row execute function private.close_gaps('note');

create table private.evidence_photos (
  id uuid primary key default gen_random_uuid(),
  submission_id uuid references private.cover_submissions on delete cascade,
  correction_id uuid references private.catalog_corrections on delete cascade,
  kind text not null,
  path text not null unique,
  check (num_nonnulls(submission_id, correction_id) = 1)
);

create index on private.evidence_photos (submission_id) where submission_id is not null;
create index on private.evidence_photos (correction_id) where correction_id is not null;

create function private.discard_evidence_photo()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
begin
  -- Its signed address takes the photo for two hours: one that arrives late has to go too.
  perform private.discard_file('catalog-evidence', old.path, '3 hours');
  return null;
end;
$$;

create trigger discard_photo after delete on private.evidence_photos
  for each row execute function private.discard_evidence_photo();

create table private.catalog_notices (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references public.profiles on delete cascade,
  kind text not null check (kind in ('correction', 'cover')),
  decision text not null,
  decisions jsonb,
  reason text,
  work_id uuid references public.works on delete cascade,
  read_at timestamptz,
  created_at timestamptz not null default now()
);

create index on private.catalog_notices (user_id, created_at desc, id desc);
create index on private.catalog_notices (work_id) where work_id is not null;


-- Evidence has no rules: it is sent and seen by signed addresses only.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values
  ('catalog-evidence', 'catalog-evidence', false, 2097152, '{image/jpeg}'),
  ('catalog-covers', 'catalog-covers', true, null, '{image/jpeg}')
on conflict (id) do nothing;
