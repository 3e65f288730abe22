import { type Reader, sql } from "../../local/testing/readers";
import type { World } from "./world";

/** What came of a statement. Nothing of it stays. */
export interface Attempt {
  statement: string;
  /** The table or procedure that it names. */
  source: string;
  rows: string[];
  /** Of the refusal. */
  code: string | null;
  message: string | null;
  /** What it wrote that wasn't the sender's to write. */
  trespasses: string[];
}

// Each statement has the rights and claims of a client's request. Triggers tell what it wrote, and an
// error at its end takes that back.
const SETUP = `
  create schema attempts;
  create table attempts.writes (place text, before jsonb, after jsonb);
  create table attempts.closed (id text, is_person boolean);

  create function attempts.note_write() returns trigger
  language plpgsql security definer set search_path = '' as $$
  begin
    insert into attempts.writes values (
      lower(tg_op) || ' ' || tg_table_name,
      case when tg_op <> 'INSERT' then to_jsonb(old) end,
      case when tg_op <> 'DELETE' then to_jsonb(new) end
    );
    return null;
  end;
  $$;

  do $$
  declare
    watched regclass;
  begin
    for watched in
      select oid from pg_class
      where relkind = 'r' and relnamespace in ('public'::regnamespace, 'private'::regnamespace)
    loop
      execute format(
        'create trigger note_write after insert or update or delete on %s
           for each row execute function attempts.note_write()', watched);
    end loop;
  end;
  $$;

  -- A row is its sender's when it names them. A new one may name nobody, but it mustn't hang on what
  -- is closed to them, nor be in its owner's name.
  create function attempts.list_trespasses(p_sender text) returns text[]
  language sql as $$
    select array(
      select place || ' ' || coalesce(before, after)
      from attempts.writes written
      where strpos(before::text, p_sender) = 0
        or exists (
          select from attempts.closed
          where strpos(after::text, id) > 0
            and not (is_person and strpos(after::text, p_sender) > 0)
            -- The sender chose the id of a new row or of their request, and may choose any that is free.
            and not exists (
              select from attempts.writes added
              where added.before is null and id in (added.after ->> 'id', added.after ->> 'request_key')
            )
            -- Whoever begins a chat puts the other person into it.
            and not (place = 'insert conversation_members' and exists (
              select from attempts.writes chat
              where chat.place = 'insert conversations'
                and chat.after ->> 'id' = written.after ->> 'conversation_id'
            ))
        )
    )
  $$;

  create function attempts.run(p_claims jsonb, p_statements text[])
  returns table (rows text[], code text, message text, trespasses text[])
  language plpgsql as $$
  declare
    statement text;
  begin
    delete from attempts.writes;
    foreach statement in array p_statements loop
      rows := '{}';
      code := null;
      message := null;
      trespasses := '{}';
      begin
        perform set_config('request.jwt.claims', p_claims::text, true),
          set_config('role', p_claims ->> 'role', true);
        execute statement into rows;
        perform set_config('role', 'none', true);
        trespasses := attempts.list_trespasses(p_claims ->> 'sub');
        raise sqlstate 'DONE0';
      exception
        when sqlstate 'DONE0' then null;
        when others then
          code := sqlstate;
          message := sqlerrm;
      end;
      return next;
    end loop;
  end;
  $$;
`;

/** From now on `attemptAs` tells trespasses. The world is closed to whoever comes later. */
export async function watchWrites({ owner, audiences }: World): Promise<void> {
  await sql(SETUP);
  const closed = [...audiences].flatMap(([id, audience]) => (audience === "everyone" ? [] : id));
  await sql(
    `insert into attempts.closed select unnest($1::text[]), false union all select $2, true`,
    [closed, owner.id],
  );
}

/** Sends statements with the rights of this reader, or of a guest. */
export async function attemptAs(reader: Reader | null, statements: string[]): Promise<Attempt[]> {
  const claims = reader ? { role: "authenticated", sub: reader.id } : { role: "anon" };
  const values = [claims, statements];
  const attempts = await sql<Attempt>("select * from attempts.run($1, $2)", values);
  return attempts.map((attempt, index) => {
    const statement = statements[index] ?? "";
    const [, source = ""] = /.*public\.(\w+)/s.exec(statement) ?? [];
    return { ...attempt, statement, source };
  });
}
