-- A book as the picks show it. Null when the work is gone, or not for everybody.
create function private.pick_book(p_work_id uuid)
returns jsonb
language sql
stable
security definer
set search_path = ''
as $$
  select jsonb_build_object(
    'work_id', p_work_id, 'title', title, 'authors', authors, 'cover_url', cover_url
  )
  from private.work_card(p_work_id)
  where private.can_see_work(p_work_id, null);
$$;

-- The candidates that members vote on, best first. Votes of people who have left don't count.
create function private.pick_candidates(p_club_id uuid)
returns table (
  candidate_id uuid,
  work_id uuid,
  upvotes int,
  downvotes int,
  score int,
  my_vote int,
  place bigint
)
language sql
stable
security definer
set search_path = ''
as $$
  select
    candidate.id, candidate.work_id, votes.up, votes.down, votes.up - votes.down, votes.mine,
    row_number() over (
      order by votes.up - votes.down desc, votes.up desc, candidate.created_at, candidate.id
    )
  from private.club_pick_candidates candidate
  cross join lateral (
    select
      count(*) filter (where value = 1)::int as up,
      count(*) filter (where value = -1)::int as down,
      max(value) filter (where vote.user_id = auth.uid()) as mine
    from private.club_pick_votes vote
    join public.club_members member
      on member.user_id = vote.user_id and member.club_id = candidate.club_id
    where vote.candidate_id = candidate.id
  ) votes
  where candidate.club_id = p_club_id
    and candidate.status = 'active'
    and private.can_see_work(candidate.work_id, null);
$$;

-- The books of a list: at most ten, in its order or best first.
create function private.pick_list_books(p_list private.club_pick_lists, p_with_votes boolean)
returns jsonb
language sql
stable
security definer
set search_path = ''
as $$
  select coalesce(jsonb_agg(book order by place), '[]')
  from (
    select private.pick_book(work_id) as book, position as place
    from private.club_pick_books
    where p_list.kind = 'curated'
      and list_id = p_list.id
      and private.can_see_work(work_id, null)
    union all
    select
      private.pick_book(work_id)
        || case when p_with_votes then
          jsonb_build_object(
            'candidate_id', candidate_id,
            'upvotes', upvotes,
            'downvotes', downvotes,
            'score', score,
            'my_vote', my_vote,
            'is_my_vote_counted', my_vote is not null
          )
          else '{}'
        end,
      place
    from private.pick_candidates(p_list.club_id)
    where p_list.kind = 'voted'
    order by place
    limit 10
  ) shown;
$$;

-- The book that the club puts forward: chosen by staff, or the members' favourite.
create function private.featured_book(p_settings private.club_pick_settings)
returns jsonb
language sql
stable
security definer
set search_path = ''
as $$
  select case p_settings.featured_mode
    when 'manual' then private.pick_book(p_settings.featured_work_id)
    when 'member_pick' then (
      select private.pick_book(work_id)
      from private.pick_candidates(p_settings.club_id)
      where place = 1
        and upvotes >= 3
        and exists (
          select from private.club_pick_lists
          where club_id = p_settings.club_id and kind = 'voted' and is_enabled
        )
    )
  end;
$$;


create function public.get_club_pick_lists(p_club_id uuid)
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  role text := private.club_role(p_club_id, private.me());
  settings private.club_pick_settings;
  lists jsonb;
begin
  if role is null then
    perform private.refuse('Club unavailable');
  end if;
  select * into settings from private.club_pick_settings where club_id = p_club_id;

  select coalesce(
    jsonb_agg(
      jsonb_build_object(
        'id', list.id,
        'name', list.name,
        'kind', list.kind,
        'is_enabled', list.is_enabled,
        'books', private.pick_list_books(list, true)
      )
      order by list.kind, list.created_at, list.id
    ),
    '[]'
  ) into lists
  from private.club_pick_lists list
  where list.club_id = p_club_id;

  return jsonb_build_object(
    'club_id', p_club_id,
    'revision', settings.revision,
    'my_role', role,
    'sections', jsonb_build_object(
      'featured', settings.show_featured,
      'current', settings.show_current,
      'upcoming', settings.show_upcoming,
      'picks', settings.show_picks,
      'history', settings.show_history
    ),
    'featured_mode', settings.featured_mode,
    'featured_book', private.featured_book(settings),
    'has_public_preview', (select has_public_preview from public.clubs where id = p_club_id),
    'overview_list_ids', to_jsonb(settings.overview_list_ids),
    'outsider_list_ids', to_jsonb(settings.outsider_list_ids),
    'lists', lists,
    'overview_lists', (
      select coalesce(
        jsonb_agg(
          jsonb_set(list, '{books}', jsonb_path_query_array(list, '$.books[0 to 4]'))
          order by chosen.place
        ),
        '[]'
      )
      from unnest(settings.overview_list_ids) with ordinality chosen (id, place)
      join jsonb_array_elements(lists) list on list ->> 'id' = chosen.id::text
      where (list ->> 'is_enabled')::boolean
    )
  );
end;
$$;


-- What outsiders see of a club's reading: neither votes nor people.
create function public.get_club_pick_preview(p_club_id uuid)
returns jsonb
language plpgsql
stable
security definer
set search_path = ''
as $$
declare
  settings private.club_pick_settings;
begin
  perform private.me();
  if not exists (select from public.clubs where id = p_club_id and has_public_preview) then
    perform private.refuse('Club unavailable');
  end if;
  select * into settings from private.club_pick_settings where club_id = p_club_id;

  return jsonb_build_object(
    'club_id', p_club_id,
    'sections', jsonb_build_object(
      'featured', settings.show_featured,
      'current', settings.show_current,
      'upcoming', settings.show_upcoming,
      'history', settings.show_history
    ),
    'featured_book', case when settings.show_featured then private.featured_book(settings) end,
    'reading', (
      select coalesce(
        jsonb_agg(
          jsonb_build_object(
            'book', jsonb_build_object(
              'work_id', work_id, 'title', title, 'authors', authors, 'cover_url', cover_url
            ),
            'status', status
          )
          order by place
        ),
        '[]'
      )
      from private.preview_books(p_club_id)
        with ordinality shown (work_id, title, authors, cover_url, status, place)
    ),
    'lists', (
      select coalesce(
        jsonb_agg(
          jsonb_build_object(
            'id', list.id,
            'name', list.name,
            'kind', list.kind,
            'books', private.pick_list_books(list, false)
          )
          order by chosen.place
        ),
        '[]'
      )
      from unnest(settings.outsider_list_ids) with ordinality chosen (id, place)
      join private.club_pick_lists list on list.id = chosen.id and list.club_id = p_club_id
      where list.is_enabled
    )
  );
end;
$$;

grant execute on function public.get_club_pick_lists, public.get_club_pick_preview to authenticated;
