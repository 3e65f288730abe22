/*
 * Fills a test database so that a text or row id found in a query result can be traced back to the
 * audience it was meant for. The sequence in `buildWorld` gives only the values that matter, and
 * `add` completes each row from the columns that the database catalogue reports as required. The
 * state is kept inside `createAdder`: the newest row per table, one book per audience, and the map
 * from row id to audience that ends up in the returned world. Order matters, because a required
 * key can only lead to a row added earlier.
 */
import { addFriends, addReader, type Reader, sql } from "../../local/testing/readers";
import type { Row } from "./rows";

/** Stands in the texts of the world, and names who may read them. */
export const secretOf = (audience: string) => `secret_${audience}`;

export interface World {
  owner: Reader;
  club: Row;
  /** Whose row it is, by its id. */
  audiences: Map<string, string>;
}

/**
 * A reader with a row in every table, on a fresh database. A new table gets a line of its own, which
 * names who may read the row: "own" is for its owner alone.
 */
export async function buildWorld(): Promise<World> {
  const [owner, partner] = (await addFriends(2)) as [Reader, Reader];
  const admin = await addReader({ isAdmin: true });
  // The profile is updated rather than added, so its id never enters `audiences`; only the text
  // `secret_profile` marks it.
  const profile = [secretOf("profile"), owner.id];
  await sql("update public.profiles set display_name = $1 where id = $2", profile);
  const { add, audiences } = await createAdder(owner);
  // Replaces the default by which a required key to `profiles` leads to the owner.
  const byPartner = { user_id: partner.id };

  await add("authors", "own");
  const draft = await add("works", "own", { source: "user", submitted_by: owner.id });
  // Needed wherever a row must hang from the draft. A required key to `works` that is left out
  // goes to the verified book that `findBook` keeps for the audience, never to this one.
  const ofDraft = { work_id: draft.id };
  await add("work_authors", "own", ofDraft);
  await add("work_genres", "own", { ...ofDraft, genre_slug: "fantasy" });
  await add("editions", "own", { ...ofDraft, source: "user", submitted_by: owner.id });
  await add("covers", "own", ofDraft);
  await add("private.catalog_lookups", "own");
  await add("private.rejected_matches", "own");
  await add("private.japanese_entries", "everyone");

  const { work_id } = await add("user_books", "activity", { status: "reading" });
  await add("readings", "activity", { work_id });
  await add("progress_updates", "activity", { page: 7 });
  await add("private.reading_sessions", "activity");
  // From here on, a key to `user_books` that is left out leads to this row and no longer to the
  // one being read.
  const finished = await add("user_books", "finished", { status: "finished" });
  await add("readings", "finished", { work_id: finished.work_id, finished_on: "2024-05-01" });
  await add("book_favorites", "finished");
  await add("favorite_books", "finished");
  await add("private.profile_sections", "finished", {
    showcase_title: secretOf("finished"),
    is_showcase_shown: true,
    featured_list_look: "covers",
  });
  // One row can hold texts for different audiences: the row counts as "shelves", while its notes
  // say `secret_own` and so belong to a narrower circle. The next line does the same for "saved".
  await add("owned_copies", "shelves", { notes: secretOf("own") });
  await add("wishlist_items", "saved", { edition_note: secretOf("own") });
  await add("reviews", "review", { stars: 4, body: secretOf("review") });
  await add("review_likes", "review", byPartner);
  await add("review_replies", "review", byPartner);
  await add("work_cover_choices", "own", ofDraft);
  await add("reading_goals", "own", { year: 2024 });
  await add("private.thumb_ratings", "own", { thumb: "up" });
  await add("private.imported_ratings", "own");
  await add("book_notes", "own", { kind: "note", body: secretOf("own") });
  await add("private.book_lists", "own");
  await add("private.book_list_items", "own");

  // Left to the defaults, two keys to `profiles` in one row would both be the owner, so both sides
  // are named.
  await add("follows", "own", { follower_id: owner.id, followed_id: partner.id });
  await add("blocks", "own", { blocker_id: owner.id, blocked_id: admin.id });
  await add("private.friend_codes", "own", { code: "0123456789ab" });
  await add("private.username_changes", "own");
  await add("private.rate_hits", "own");
  await add("private.discarded_files", "own");

  const hidden = { visibility: "private", is_listed: false, has_public_preview: false };
  const club = await add("clubs", "club", hidden);
  // This conversation did not come from `add`, so its id has to be recorded by hand. It is fetched
  // before the group chat is added below, while the query can't pick that one up instead.
  const [chat] = await sql<Row>("select id from public.conversations");
  audiences.set(chat?.id ?? "", "club");
  await add("club_members", "club", { role: "owner" });
  await add("club_members", "club", byPartner);
  await add("club_join_requests", "own", { user_id: admin.id, status: "pending" });
  await add("private.club_invitations", "own", { invitee_id: admin.id });
  await add("club_invites", "own");
  await add("club_genres", "club", { genre_slug: "fantasy" });
  await add("club_announcements", "club");
  await add("club_books", "club", { status: "current" });
  await add("club_book_sections", "club", { label_kind: "part" });
  await add("club_discussion_questions", "club");
  await add("club_events", "club");
  await add("club_event_rsvps", "club", { response: "going" });
  await add("club_event_attendance", "club");
  await add("private.club_pick_lists", "club", { kind: "curated" });
  await add("private.club_pick_books", "club");
  await add("private.club_pick_candidates", "club");
  await add("private.club_pick_votes", "own");
  await add("private.club_polls", "club");
  await add("private.club_poll_options", "club");
  await add("private.club_poll_votes", "own");

  await add("shared_reads", "chat", { title: secretOf("chat") });
  await add("private.shared_read_members", "chat", { joined_at: new Date() });
  // Rows below that need a conversation attach to this group, not to the one recorded for the
  // club.
  await add("conversations", "chat", { kind: "group", name: secretOf("chat") });
  await add("conversation_members", "chat");
  await add("messages", "chat", { sender_id: owner.id, body: secretOf("chat") });
  await add("message_reactions", "chat", { reaction: "like" });

  await add("discover_preferences", "own");
  await add("not_interested", "own");
  await add("private.discover_sessions", "own");
  await add("private.discover_entries", "own");
  await add("private.discover_seen", "own");
  await add("private.trending_works", "everyone");
  await add("chart_weeks", "everyone");
  await add("chart_entries", "everyone");

  await add("library_imports", "own", { source: "goodreads" });
  await add("library_import_rows", "own");
  await add("private.import_changes", "own");
  await add("private.catalog_corrections", "own");
  const submission = await add("private.cover_submissions", "own");
  await add("private.evidence_photos", "own", { submission_id: submission.id });
  await add("private.catalog_notices", "own", { kind: "cover" });

  await add("notification_preferences", "own");
  await add("seen_tips", "own");
  await add("private.push_devices", "own", { platform: "android" });
  await add("private.push_queue", "own");
  await add("reports", "own", { reporter_id: owner.id, reason: "spam", details: secretOf("own") });
  await add("app_error_groups", "own");
  await add("app_errors", "own");
  await add("app_releases", "everyone", { platform: "android", download_url: "https://a.test" });

  return { owner, club, audiences };
}

/**
 * One row of the query in `listRequiredColumns`, whose aliases must match these names.
 */
interface Column {
  /**
   * As `regclass` prints it: without a schema when the table is on the search path, otherwise like
   * `private.club_polls`. The names passed to `add` must be written the same way, or no required
   * column is found for them.
   */
  table: string;
  name: string;
  type: string;
  /** Where it leads when it is a key. */
  target: string | null;
  /**
   * Read only when `target` is set.
   */
  targetColumn: string;
}

/**
 * Matches 36 characters in lower case, 8 + 1 + 27, which is how Postgres prints a uuid. Numeric
 * ids and rows without an id fail it.
 */
const UUID = /^[0-9a-f]{8}-[0-9a-f-]{27}$/;

/** What a column that must have a value gets when none is given. Texts tell whose they are. */
const FILLERS: Record<string, unknown> = {
  _text: [],
  bool: false,
  bytea: "\\x00",
  date: "2024-05-01",
  int4: 1,
  int8: 1,
  jsonb: {},
  numeric: 1,
  timestamptz: "2024-05-01",
  uuid: crypto.randomUUID(),
};

/** `add` needs only what can't be guessed: a key leads to the newest row of its table. */
async function createAdder(owner: Reader) {
  const columns = await listRequiredColumns();
  // Seeded with the owner, so that required keys to `profiles` resolve without a call to `add`.
  // Only `id` is known here, so such keys must refer to that column.
  const newest = new Map<string, Row>([["profiles", { id: owner.id }]]);
  const books = new Map<string, Row>();
  const audiences = new Map<string, string>();

  const add = async (table: string, audience: string, given: object = {}): Promise<Row> => {
    const values: Record<string, unknown> = { ...given };
    // A column given explicitly is left alone, even when its value is null.
    const missing = columns.filter((column) => column.table === table && !(column.name in given));
    for (const { name, type, target, targetColumn } of missing) {
      if (target === null) {
        // `??` keeps fillers such as `false`, which `||` would turn into a text. A type without a
        // filler gets the secret, so enums and texts with a fixed set of values must be given by
        // the caller.
        values[name] = FILLERS[type] ?? secretOf(audience);
      } else {
        // Books are chosen by audience instead of by age, so that a title never carries another
        // audience's secret.
        const row = target === "works" ? await findBook(audience) : newest.get(target);
        if (!row) throw new Error(`${table}.${name}: add a row to ${target} before it.`);
        values[name] = row[targetColumn];
      }
    }
    const names = Object.keys(values).join();
    // `jsonb_populate_record` casts each value to the type of its column, so dates, arrays and
    // numbers need no handling here. Selecting only the listed names leaves the other columns to
    // their defaults; selecting the whole record would write nulls over them.
    const [row] = await sql<Row>(
      `insert into ${table} (${names})
       select ${names} from jsonb_populate_record(null::${table}, $1) returning *`,
      [values],
    );
    if (!row) throw new Error(`Nothing was added to ${table}.`);
    newest.set(table, row);
    // Works stay out of the map, so a book is recognised by its title alone.
    if (UUID.test(row.id) && table !== "works") audiences.set(row.id, audience);
    return row;
  };

  /** Its title says from whose shelf a reply was taken. */
  const findBook = async (audience: string): Promise<Row> => {
    // Calls back into `add`, which fills in the title. The first request for "activity" creates a
    // book titled `secret_activity`, and later ones reuse it.
    const book =
      books.get(audience) ?? (await add("works", audience, { source: "user", status: "verified" }));
    books.set(audience, book);
    return book;
  };
  return { add, audiences };
}

/** Those without which no row can be added. */
function listRequiredColumns(): Promise<Column[]> {
  // Takes columns that are not null, leaving out identity columns and those with a default, unless
  // they are keys: a key is listed even with a default. Only single-column foreign keys are
  // recognised, since `conkey` must equal an array of one. A column that is part of a wider key
  // therefore has no target and would get a plain filler, so its value has to be given. The quotes
  // around `targetColumn` keep its capital letter, which Postgres would otherwise fold to lower
  // case.
  return sql(
    `select c.oid::regclass::text as table, a.attname as name, typname as type,
       confrelid::regclass::text as target, target.attname as "targetColumn"
     from pg_attribute a
     join pg_class c on c.oid = a.attrelid and relkind = 'r'
     join pg_type t on t.oid = a.atttypid
     left join pg_constraint on conrelid = c.oid and contype = 'f' and conkey = array[a.attnum]
     left join pg_attribute target on target.attrelid = confrelid and target.attnum = confkey[1]
     where relnamespace in ('public'::regnamespace, 'private'::regnamespace)
       and a.attnum > 0 and a.attnotnull and a.attidentity = ''
       and (confrelid is not null or not a.atthasdef)`,
  );
}
