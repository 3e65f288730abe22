-- 100,000 made-up works by 20,000 authors, added as an import adds them: many at once.
create temporary table made_up as
select
  md5('work ' || number)::uuid as id,
  md5('author ' || number % 20000)::uuid as author_id,
  concat_ws(' ',
    (array['The', 'A', 'Her', 'My'])[1 + number % 4],
    (array['quiet', 'winter', 'golden', 'last', 'other', 'hidden', 'northern'])[1 + number % 7],
    (array['garden', 'house', 'river', 'letter', 'island', 'lamp', 'orchard', 'harbour', 'kitchen',
      'mountain', 'winter'])[1 + number % 11],
    'of', initcap(substr(md5('place ' || number % 900), 1, 6))
  ) as title
from generate_series(1, 100000) as number;

insert into public.authors (id, name)
select author_id, initcap(substr(md5(author_id::text), 1, 5) || ' ' || substr(md5(author_id::text), 9, 8))
from made_up
group by author_id;

insert into public.works (id, title, first_published_year, status, source)
select id, title, 1850 + length(title) * 3, 'verified', 'open_library' from made_up;

insert into public.work_authors (work_id, author_id, position)
select id, author_id, 1 from made_up;

analyze;
