create schema bench;

-- How many rows of the large tables this connection has read without an index.
create function bench.whole_reads()
returns jsonb
language sql
as $$
  select jsonb_object_agg(pg_class.relname, seq_tup_read)
  from pg_stat_xact_user_tables
  join pg_class on pg_class.oid = relid
  where reltuples > 1000;
$$;

-- Runs a query as one of the readers: its time in milliseconds, and which tables with many rows were read from
-- end to end.
create function bench.watch(p_query text)
returns table ("time" float, tables text)
language plpgsql
as $$
declare
  started_at timestamptz;
  reads_before jsonb := bench.whole_reads();
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('reader 77')::uuid)::text, true),
    set_config('role', 'authenticated', true);
  started_at := clock_timestamp();
  execute format(
    'with chat as (select conversation_id as id from public.conversation_members limit 1),
       book as (select id, title from public.works order by id offset 100 limit 1)
     select count(to_jsonb(answer)) from (select * from %s) answer',
    p_query
  );
  "time" := extract(epoch from clock_timestamp() - started_at)::float * 1000;
  perform set_config('role', 'none', true);

  select string_agg(key, ', ') into tables
  from jsonb_each(bench.whole_reads())
  where value <> coalesce(reads_before -> key, '0');
  return next;
end;
$$;
