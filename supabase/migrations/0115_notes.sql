-- What other readers let the caller read of their notes and quotes on a book, the newest first.
create function public.get_book_shared_notes(
  p_work_id uuid,
  p_limit int default 11,
  p_offset int default 0
)
returns table (
  id uuid,
  user_id uuid,
  username text,
  display_name text,
  avatar_path text,
  is_friend boolean,
  kind text,
  body text,
  quote_text text,
  page int,
  has_spoilers boolean,
  created_at timestamptz
)
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  reader_id uuid := private.me();
begin
  if not private.can_see_work(p_work_id, reader_id) then
    return;
  end if;

  return query
  select
    note.id, person.id, person.username, person.display_name, person.avatar_path,
    private.are_friends(person.id, reader_id),
    note.kind, note.body, note.quote_text, note.page, note.has_spoilers, note.created_at
  from public.book_notes note
  join public.profiles person on person.id = note.user_id
  where note.work_id = p_work_id
    and note.audience <> 'only_me'
    and note.kind <> 'word'
    and note.taken_down_at is null
    and note.user_id <> reader_id
    -- Asked once and not for every note, of which one writer alone can have any number.
    and (note.audience = 'everyone' or note.user_id in (select private.friends_of(reader_id)))
    and note.user_id not in (select private.people_behind_blocks())
  order by note.created_at desc, note.id desc
  limit least(greatest(p_limit, 1), 50)
  offset greatest(p_offset, 0);
end;
$$;


-- Dictionary entries with one of the forms among their spellings and readings.
create function public.look_up_japanese_words(p_forms text[])
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
begin
  perform private.me();
  return (
    select coalesce(
      jsonb_agg(
        jsonb_build_object(
          'headword', headword,
          'reading', reading,
          'forms', forms,
          'isCommon', is_common,
          'senses', senses
        )
        order by sequence
      ),
      '[]'
    )
    from (
      select *
      from private.japanese_entries
      where forms && p_forms[1:30]
      order by sequence
      limit 100
    ) found
  );
end;
$$;

grant execute on function public.get_book_shared_notes, public.look_up_japanese_words to authenticated;
