import { addReader, type Reader } from "../testing/readers";

let ada: Reader;

beforeAll(async () => {
  ada = await addReader();
});

// Each of these must find exactly one relation, or the app's queries are refused.
test.each([
  ["works", "work_authors(position,authors(id,name))"],
  ["works", "covers(id,image_url,edition_id,status,created_at),work_genres(genre_slug)"],
  ["works", "id,work_genres!inner(genre_slug)"],
  [
    "works",
    "user_books(status),wishlist_items(edition_id),owned_copies(editions(*,covers(image_url,status))),reviews(stars),readings(id),work_cover_choices(cover:covers(image_url)),book_favorites(work_id)",
  ],
  ["editions", "*,covers(image_url,status)"],
  ["owned_copies", "editions(publisher,published_year)"],
  ["wishlist_items", "works!inner(open_library_work_id)"],
  ["not_interested", "works!inner(open_library_work_id)"],
  ["work_cover_choices", "cover:covers(image_url)"],
  ["review_replies", "profiles!review_replies_user_id_fkey(username,display_name,avatar_path)"],
  [
    "club_members",
    "clubs(*,club_members(count),club_books(status,works(title,covers(image_url)))),profiles!club_members_user_id_fkey(username)",
  ],
  ["club_books", "works(title,covers(image_url),work_authors(position,authors(name)))"],
  ["club_join_requests", "profiles!club_join_requests_user_id_fkey(username)"],
  ["club_announcements", "profiles!club_announcements_author_id_fkey(username)"],
  [
    "club_events",
    "club_event_rsvps(user_id,response),club_event_attendance(user_id),club_book_sections(id),clubs(name),club_books(works(title))",
  ],
  ["app_errors", "reporter:profiles!app_errors_user_id_fkey(username)"],
  [
    "reports",
    "reporter:profiles!reports_reporter_id_fkey(username),target:profiles!reports_target_user_id_fkey(username),reviewer:profiles!reports_reviewed_by_fkey(username)",
  ],
])("%s embeds %s", async (table, select) => {
  const { error } = await ada.client.from(table).select(select);
  expect(error).toBeNull();
});
