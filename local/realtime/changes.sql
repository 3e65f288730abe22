-- An embedded Postgres has no replication stream: triggers note what the publication would send.

create schema realtime;

create table realtime.changes (
  id bigint generated always as identity primary key,
  table_name text not null,
  type text not null,
  record jsonb not null,
  changed_at timestamptz not null default now()
);

-- A notice holds 8,000 bytes at most, so it only says that there is something to read.
create function realtime.note_change() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into realtime.changes (table_name, type, record) values (tg_table_name, tg_op, to_jsonb(new));
  perform pg_notify('realtime_changes', '');
  return null;
end;
$$;

do $$
declare
  published record;
begin
  for published in
    select schemaname, tablename from pg_publication_tables where pubname = 'supabase_realtime'
  loop
    execute format(
      'create trigger realtime_change after insert or update on %I.%I
         for each row execute function realtime.note_change()',
      published.schemaname, published.tablename
    );
  end loop;
end;
$$;
