-- What readers add to the catalog, and how the covers of their own copies are chosen. All of it comes
-- through the function `copy-covers`, so that each action here gets the reader's id and the request's body.

-- The covers of the reader's copies of a work.
create function private.copy_cover_states(p_user_id uuid, p_body jsonb)
returns jsonb
language sql
stable
set search_path = ''
as $$
  select coalesce(
    jsonb_agg(
      jsonb_build_object(
        'id', copy.id,
        'coverSelection', copy.cover_selection,
        'coverId', copy.cover_id,
        'coverUrl', case copy.cover_selection
          when 'selected' then (select image_url from public.covers where id = copy.cover_id)
          when 'common' then coalesce(
            (
              select image_url
              from public.covers
              where edition_id = copy.edition_id and status = 'verified' and image_url <> ''
              order by created_at, id
              limit 1
            ),
            (select cover_url from private.work_card(copy.work_id))
          )
        end,
        'pageCount', copy.page_count
      )
      order by copy.created_at, copy.id
    ),
    '[]'
  )
  from public.owned_copies copy
  where copy.user_id = p_user_id and copy.work_id = (p_body ->> 'workId')::uuid;
$$;


-- A number as a reader types it, or null for an empty text. The code says what is wrong with another one.
create function private.typed_number(p_text text, p_least int, p_most int, p_refusal text)
returns int
language plpgsql
immutable
set search_path = ''
as $$
declare
  typed text := coalesce(trim(p_text), '');
begin
  if typed = '' then
    return null;
  elsif typed !~ '^[0-9]{1,5}$' or typed::int not between p_least and p_most then
    perform private.refuse(p_refusal);
  end if;
  return typed::int;
end;
$$;

-- Writes all that the reader keeps about one of their copies.
create function private.save_copy(p_user_id uuid, p_body jsonb)
returns jsonb
language plpgsql
set search_path = ''
as $$
declare
  copy_work_id uuid := (p_body ->> 'workId')::uuid;
  copy_edition_id uuid := (p_body ->> 'editionId')::uuid;
  selection text := p_body ->> 'coverSelection';
  chosen_cover_id uuid := (p_body ->> 'coverId')::uuid;
  details jsonb := p_body -> 'details';
  request_key text := p_body ->> 'requestKey';
  request jsonb := p_body - 'requestKey';
  result jsonb;
begin
  perform private.lock_library(p_user_id);
  result := private.same_request(p_user_id, request_key, 'save-copy', request);

  if result is not null then
    return result;
  elsif (char_length(request_key) between 1 and 200) is not true
    or jsonb_typeof(details) is distinct from 'object'
    or (selection in ('common', 'selected', 'none')) is not true
    or selection <> 'selected' and chosen_cover_id is not null
    or chosen_cover_id is not null and not exists (
      select from public.covers
      where id = chosen_cover_id and work_id = copy_work_id and status = 'verified'
        and (copy_edition_id is null or edition_id = copy_edition_id)
    ) then
    perform private.refuse('invalid_request');
  elsif exists (
    select from public.editions
    where id = copy_edition_id and format is distinct from details ->> 'format' and format is not null
  ) then
    perform private.refuse('cover_format_mismatch');
  end if;

  update public.owned_copies
  set
    edition_id = copy_edition_id,
    format = details ->> 'format',
    is_signed = coalesce((details ->> 'isSigned')::boolean, false),
    signed_note = case when (details ->> 'isSigned')::boolean then nullif(trim(details ->> 'signedNote'), '') end,
    edition_note = nullif(trim(details ->> 'editionNote'), ''),
    notes = nullif(trim(details ->> 'notes'), ''),
    -- The chosen cover may have left the catalog since.
    cover_selection = case when selection = 'selected' and chosen_cover_id is null then 'common' else selection end,
    cover_id = chosen_cover_id,
    page_count = private.typed_number(details ->> 'pageCount', 1, 20000, 'invalid_page_count')
  where id = (p_body ->> 'copyId')::uuid and user_id = p_user_id and work_id = copy_work_id;
  if not found then
    perform private.refuse('invalid_request');
  end if;

  result := jsonb_build_object('ok', true);
  perform private.keep_request(p_user_id, request_key, 'save-copy', request, result);
  return result;
end;
$$;


-- Adds an edition that the catalog lacks, and gives its id. Until it is reviewed only its proposer sees it.
create function private.propose_edition(p_user_id uuid, p_body jsonb)
returns jsonb
language plpgsql
set search_path = ''
as $$
declare
  proposed_work_id uuid := (p_body ->> 'workId')::uuid;
  details jsonb := p_body -> 'details';
  request_key text := p_body ->> 'requestKey';
  request jsonb := p_body - 'requestKey';
  isbn text := private.isbn_13(details ->> 'isbn');
  result jsonb := private.same_request(p_user_id, request_key, 'propose-edition', request);
begin
  if result is not null then
    return result;
  elsif jsonb_typeof(details) is distinct from 'object'
    or private.can_see_work(proposed_work_id, p_user_id) is not true
    or (char_length(request_key) between 1 and 200) is not true
    or isbn is null and trim(details ->> 'isbn') <> ''
    or greatest(
      char_length(details ->> 'title'), char_length(details ->> 'publisher'), char_length(details ->> 'language')
    ) > 300
    or details ->> 'format' not in ('hardcover', 'paperback', 'mass_market', 'ebook', 'audiobook', 'other') then
    perform private.refuse('edition_invalid');
  elsif not private.within_rate('propose_edition', 20, '1 day', p_user_id::text) then
    perform private.refuse('catalog_daily_limit');
  end if;

  insert into public.editions (
    work_id, title, publisher, published_year, language, page_count, format, isbn_13, isbn_10,
    source, submitted_by
  )
  values (
    proposed_work_id,
    nullif(trim(details ->> 'title'), ''),
    nullif(trim(details ->> 'publisher'), ''),
    private.typed_number(details ->> 'year', 1000, 9999, 'edition_invalid'),
    nullif(trim(details ->> 'language'), ''),
    private.typed_number(details ->> 'pages', 1, 20000, 'invalid_page_count'),
    details ->> 'format',
    isbn,
    private.isbn_10(isbn),
    'user',
    p_user_id
  )
  returning to_jsonb(id) into result;

  perform private.keep_request(p_user_id, request_key, 'propose-edition', request, result);
  return result;
end;
$$;


create function public.service_copy_covers(p_user_id uuid, p_action text, p_body jsonb)
returns jsonb
language plpgsql
security definer
set search_path = ''
as $$
begin
  case p_action
    when 'copy-state' then return private.copy_cover_states(p_user_id, p_body);
    when 'save-copy' then return private.save_copy(p_user_id, p_body);
    when 'propose-edition' then return private.propose_edition(p_user_id, p_body);
    else perform private.refuse('invalid_request');
  end case;
end;
$$;

grant execute on function public.service_copy_covers to service_role;
