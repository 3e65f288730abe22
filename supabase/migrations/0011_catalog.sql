create table private.genres (
  slug text primary key,
  -- As of the last count.
  work_count int not null default 0,
  position int not null
);

insert into private.genres (slug, position)
select slug, position
from unnest(array[
  'fantasy', 'science_fiction', 'mystery', 'thriller', 'horror', 'romance', 'historical_fiction',
  'literary_fiction', 'contemporary_fiction', 'humor', 'classics', 'short_stories', 'poetry', 'comics',
  'manga', 'young_adult', 'childrens', 'nonfiction', 'biography', 'history', 'science', 'self_help',
  'true_crime'
]) with ordinality as listed (slug, position);


-- A book in the abstract. What only one reader has sent in is pending and stays between them and the admins.
create table public.works (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  subtitle text,
  description text,
  first_published_year int,
  -- What a reviewer has declined stays with its sender.
  status text not null default 'pending' check (status in ('verified', 'pending', 'declined')),
  source text not null check (source in ('open_library', 'isbndb', 'library_catalog', 'user')),
  -- Null until the work is tagged for the first time.
  subjects text[],
  open_library_work_id text unique check (open_library_work_id ~ '^OL[0-9]+W$'),
  import_completed_at timestamptz,
  submitted_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);

create index on public.works (submitted_by) where submitted_by is not null;

alter table public.works enable row level security;
grant select on public.works to authenticated, service_role;
create policy "what the reader may see" on public.works for select to authenticated
  using (
    status = 'verified'
    or source in ('isbndb', 'library_catalog')
    or submitted_by = (select auth.uid())
    or (select private.is_admin())
  );

-- The same rule for procedures. Without a viewer: whether everybody sees the work.
create function private.can_see_work(p_work_id uuid, p_viewer uuid)
returns boolean
language sql
stable
security definer
set search_path = ''
as $$
  select exists (
    select from public.works
    where id = p_work_id
      and (
        status = 'verified'
        or source in ('isbndb', 'library_catalog')
        or submitted_by = p_viewer
        or private.is_admin(p_viewer)
      )
  );
$$;

grant execute on function private.can_see_work to authenticated;


create table public.authors (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  open_library_author_id text unique check (open_library_author_id ~ '^OL[0-9]+A$')
);

create table public.work_authors (
  work_id uuid not null references public.works on delete cascade,
  author_id uuid not null references public.authors on delete cascade,
  position int not null,
  primary key (work_id, author_id)
);

create index on public.work_authors (author_id);

alter table public.work_authors enable row level security;
grant select on public.work_authors to authenticated;
create policy "as the work" on public.work_authors for select to authenticated
  using (private.can_see_work(work_id, (select auth.uid())));

alter table public.authors enable row level security;
grant select on public.authors to authenticated;
create policy "as their works" on public.authors for select to authenticated
  using (exists (select from public.work_authors where author_id = authors.id));

-- Gives a work these authors. Those that it had keep their record; a new name may be another person's.
create function private.set_authors(p_work_id uuid, p_names jsonb)
returns void
language plpgsql
set search_path = ''
as $$
declare
  known jsonb := (
    select coalesce(jsonb_object_agg(name, authors.id), '{}')
    from public.work_authors
    join public.authors on authors.id = author_id
    where work_id = p_work_id
  );
begin
  delete from public.work_authors where work_id = p_work_id;

  with listed as (
    select private.typed_line(name) as name, min(position) as position
    from jsonb_array_elements_text(p_names) with ordinality as names (name, position)
    group by private.typed_line(name)
  ),
  named as (
    select name, position, coalesce((known ->> name)::uuid, gen_random_uuid()) as id from listed
  ),
  added as (
    insert into public.authors (id, name) select id, name from named where not known ? name
  )
  insert into public.work_authors (work_id, author_id, position)
  select p_work_id, id, position from named;
end;
$$;


create table public.work_genres (
  work_id uuid not null references public.works on delete cascade,
  genre_slug text not null references private.genres on delete cascade,
  primary key (work_id, genre_slug)
);

create index on public.work_genres (genre_slug, work_id);

alter table public.work_genres enable row level security;
grant select on public.work_genres to authenticated;
create policy "as the work" on public.work_genres for select to authenticated
  using (private.can_see_work(work_id, (select auth.uid())));


-- The formats that a copy can have. The checks on tables run with the writer's rights.
create function private.is_book_format(p_text text)
returns boolean
language sql
immutable
set search_path = ''
as $$
  select p_text in ('hardcover', 'paperback', 'mass_market', 'ebook', 'audiobook', 'other');
$$;

grant execute on function private.is_book_format to authenticated;


-- The app reads every column: none may hold a secret.
create table public.editions (
  id uuid primary key default gen_random_uuid(),
  work_id uuid not null references public.works on delete cascade,
  title text,
  edition_name text,
  language text,
  publisher text,
  page_count int check (page_count between 1 and 20000),
  published_year int,
  format text check (private.is_book_format(format)),
  isbn_13 text check (isbn_13 ~ '^97[89][0-9]{10}$'),
  isbn_10 text check (isbn_10 ~ '^[0-9]{9}[0-9X]$'),
  open_library_edition_id text unique,
  source text not null check (source in ('open_library', 'isbndb', 'library_catalog', 'user')),
  status text not null default 'pending' check (status in ('verified', 'pending', 'declined')),
  submitted_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);

create index on public.editions (work_id);
create index on public.editions (submitted_by) where submitted_by is not null;
-- Not unique, since outside sources repeat ISBNs. Writers lock 'isbn:' and the number first.
create index on public.editions (isbn_13);
create index on public.editions (isbn_10);

alter table public.editions enable row level security;
grant select on public.editions to authenticated;
create policy "what the reader may see" on public.editions for select to authenticated
  using (
    (
      status = 'verified'
      or source in ('isbndb', 'library_catalog')
      or submitted_by = (select auth.uid())
      or (select private.is_admin())
    )
    and private.can_see_work(work_id, (select auth.uid()))
  );

-- The 13-digit form of an ISBN, or null when the text is none.
create function private.isbn_13(p_text text)
returns text
language plpgsql
immutable strict
set search_path = ''
as $$
declare
  code text := regexp_replace(upper(p_text), '[[:space:]-]', '', 'g');
  digits text;
  total int;
begin
  if code ~ '^[0-9]{9}[0-9X]$' then
    select sum((11 - place) * case substr(code, place, 1) when 'X' then 10 else substr(code, place, 1)::int end)
    into total
    from generate_series(1, 10) place;
    if total % 11 <> 0 then
      return null;
    end if;
    digits := '978' || left(code, 9);
  elsif code ~ '^97[89][0-9]{10}$' then
    digits := left(code, 12);
  else
    return null;
  end if;

  select sum(substr(digits, place, 1)::int * case when place % 2 = 0 then 3 else 1 end)
  into total
  from generate_series(1, 12) place;
  digits := digits || (10 - total % 10) % 10;
  return case when length(code) = 10 or code = digits then digits end;
end;
$$;

-- The 10-digit form of an ISBN-13. Only those that begin with 978 have one.
create function private.isbn_10(p_isbn_13 text)
returns text
language sql
immutable strict
set search_path = ''
as $$
  select substr(p_isbn_13, 4, 9) || substr('0123456789X', 1 + (
    select sum(substr(p_isbn_13, 3 + place, 1)::int * place) from generate_series(1, 9) place
  )::int % 11, 1)
  where p_isbn_13 like '978%';
$$;

-- Who sent in a book is nobody's business once it is part of the catalog.
create function private.forget_submitter()
returns trigger
language plpgsql
set search_path = ''
as $$
begin
  new.submitted_by := null;
  return new;
end;
$$;

create trigger forget_submitter before insert or update on public.works
  for each row when (new.status = 'verified') execute function private.forget_submitter();
create trigger forget_submitter before insert or update on public.editions
  for each row when (new.status = 'verified') execute function private.forget_submitter();


-- A cover of the work itself, or of one of its editions.
create table public.covers (
  id uuid primary key default gen_random_uuid(),
  work_id uuid not null references public.works on delete cascade,
  edition_id uuid references public.editions on delete cascade,
  image_url text,
  status text not null default 'verified' check (status in ('verified', 'pending')),
  open_library_cover_id bigint unique,
  created_at timestamptz not null default clock_timestamp()
);

create index on public.covers (work_id);
create index on public.covers (edition_id) where edition_id is not null;

alter table public.covers enable row level security;
grant select on public.covers to authenticated;
create policy "as the work" on public.covers for select to authenticated
  using (private.can_see_work(work_id, (select auth.uid())));


-- What a list shows of a book. Without a search path of its own, so that it is merged into the
-- asking query, which then looks up only the parts and the rows that it needs.
create function private.work_card(p_work_id uuid)
returns table (title text, authors text[], cover_url text)
language sql
stable
as $$
  select
    works.title,
    array(
      select authors.name
      from public.work_authors
      join public.authors on authors.id = work_authors.author_id
      where work_authors.work_id = works.id
      order by work_authors.position, authors.id
    ),
    (
      select covers.image_url
      from public.covers
      where covers.work_id = works.id and covers.status = 'verified' and covers.image_url <> ''
      order by covers.edition_id is not null, covers.created_at, covers.id
      limit 1
    )
  from public.works
  where works.id = p_work_id;
$$;

-- The median page count of the work's editions, or null.
create function private.typical_pages(p_work_id uuid)
returns int
language sql
stable
security definer
set search_path = ''
as $$
  select round((percentile_cont(0.5) within group (order by page_count))::numeric)::int
  from public.editions
  where work_id = p_work_id and status = 'verified';
$$;


-- The words of a text as a search compares them: folded, without punctuation, each after one space. Initials on one
-- line are one word, however they are spaced: "C. S. Lewis" is found by "cs lewis".
create function private.search_words(p_text text)
returns text
language sql
immutable strict
set search_path = ''
as $$
  select rtrim(regexp_replace(
    ' ' || regexp_replace(
      replace(private.fold(p_text), '''', ''), '\m([[:alpha:]])[. ]+(?=[[:alpha:]]\M)', '\1', 'g'
    ),
    '[[:space:][:punct:]]+', ' ', 'g'
  ));
$$;

-- What a search looks through. Verified works only.
create table private.work_search (
  work_id uuid primary key references public.works on delete cascade,
  title text not null,
  words text not null
);

create index on private.work_search using gin (words extensions.gin_trgm_ops);
-- In the order of the characters, so that it serves beginnings too.
create index on private.work_search (title collate "C");

create function private.update_work_search()
returns trigger
language plpgsql
security definer
set search_path = ''
as $$
declare
  changed_ids uuid[];
begin
  if tg_table_name = 'works' then
    changed_ids := array(select id from changed);
  elsif tg_table_name = 'work_authors' then
    changed_ids := array(select work_id from changed);
  else
    changed_ids := array(
      select work_id from public.work_authors where author_id in (select id from changed)
    );
  end if;

  delete from private.work_search where work_id = any (changed_ids);

  insert into private.work_search (work_id, title, words)
  select
    works.id,
    private.search_words(works.title),
    private.search_words(concat_ws(E'\n', works.title, works.subtitle, string_agg(authors.name, E'\n')))
  from public.works
  left join public.work_authors on work_authors.work_id = works.id
  left join public.authors on authors.id = work_authors.author_id
  where works.id = any (changed_ids) and works.status = 'verified'
  group by works.id;

  return null;
end;
$$;

-- Once for each statement: an import of thousands of books is one.
create trigger search_new_works after insert on public.works
  referencing new table as changed
  for each statement execute function private.update_work_search();
create trigger search_changed_works after update on public.works
  referencing new table as changed
  for each statement execute function private.update_work_search();
create trigger search_new_authors after insert on public.work_authors
  referencing new table as changed
  for each statement execute function private.update_work_search();
create trigger search_removed_authors after delete on public.work_authors
  referencing old table as changed
  for each statement execute function private.update_work_search();
create trigger search_renamed_authors after update on public.authors
  referencing new table as changed
  for each statement execute function private.update_work_search();


-- How often an ISBN was looked for that the catalog lacked. Holds no reader.
create table private.catalog_lookups (
  isbn_13 text primary key,
  lookup_count int not null,
  first_seen_at timestamptz not null,
  last_seen_at timestamptz not null,
  last_result text,
  resolved_at timestamptz
);

create index on private.catalog_lookups (last_seen_at desc, isbn_13);

create table private.rejected_matches (
  isbn_13 text not null,
  open_library_edition_id text not null,
  reason text not null,
  reject_count int not null,
  last_rejected_at timestamptz not null,
  primary key (isbn_13, open_library_edition_id, reason)
);


-- `forms` holds every spelling and reading of the word.
create table private.japanese_entries (
  sequence int primary key,
  headword text not null,
  reading text,
  forms text[] not null,
  is_common boolean not null,
  senses jsonb not null
);

create index on private.japanese_entries using gin (forms);
