/*
 * Describes as data what readers do in the app: where they begin, which gestures they make, what
 * should then show, and one query with the row it should give. Each entry of `flows` is a function
 * of the reader; when called it first puts into the database what the flow needs, and then returns
 * the description. Nothing here drives a page or runs the final query. The helpers at the end
 * prepare a copy, a club, a raft or a chat and return its address, from which some flows cut the
 * bare id again.
 */
import { sql } from "../local/testing/backend";
import { makeGoodreadsFile } from "../local/testing/exportFiles";
import { addReader, befriend, type Reader } from "../local/testing/people";
import { choose, chooseDay, chooseFile, confirm, press, type, write } from "./gestures";
import type { Step } from "./persist";

/** What a reader does from one page on, and what the database must hold afterwards. */
export interface Flow {
  /**
   * A path within the app, with its query string if it needs one. Where the flow prepares rows of
   * its own, their ids are already in it.
   */
  opens: string;
  /** Without being signed in. */
  isGuest?: boolean;
  /**
   * Their order matters: a step finds the page as the one before has left it, and its `shows`
   * tells that its gestures have had their effect.
   */
  steps: Step[];
  /** Gives one row. `$1` is the reader's id. */
  query: string;
  /**
   * The keys are the column names or aliases of `query`. Counts that stand as columns are cast to
   * int there, since Postgres counts in bigint, which may not arrive as a plain number.
   */
  holds: object;
}

/**
 * Must be in the catalogue beforehand, with a verified edition for `correction`: nothing here
 * inserts it. The flows and helpers that need a known book share it.
 */
const title = "The Diary of a Nobody";
const DAY_MS = 24 * 60 * 60 * 1000;

/** "My clubs" also shows the next meeting: if that fails, it comes back with the tab and offers no button. */
const clubDirectory = "/clubs?view=directory";

/**
 * All memberships of the reader are gathered into one row, so joining twice or in another role
 * would show as well as not joining, for which `json_agg` gives null. It fits only flows that
 * begin without any membership.
 */
const joined = {
  query: "select json_agg(role) as roles from public.club_members where user_id = $1",
  holds: { roles: ["member"] },
};

/** `npm run faults -- copies` tries the one of this name. */
export const flows: Record<string, (reader: Reader) => Flow | Promise<Flow>> = {
  // This flow and the next differ only in what is typed as the identifier; the steps and the check
  // are the same.
  signIn: ({ email, password }) => signIn(email, password),
  signInByUsername: ({ username, password }) => signIn(username, password),

  // Counted and not just looked for: a book submitted twice would give 2.
  typedBook: () => ({
    opens: "/add-book",
    steps: [
      {
        does: [write("Title", "The Garden"), type("Author(s)", "Zed Quill"), press("Add book")],
        shows: "Start reading",
      },
    ],
    query: "select count(*)::int as books from public.works where submitted_by = $1",
    holds: { books: 1 },
  }),

  // Two counts of their own, as a join of the two tables would give nothing if either were empty.
  // Each must be 1, so a repeated save shows too.
  copies: async () => ({
    opens: await addressOf(title),
    steps: [
      { does: [press("Own")], shows: "Owned" },
      { does: [press("Save")], shows: "Saved" },
    ],
    query: `select (select count(*)::int from public.owned_copies where user_id = $1) as copies,
      (select count(*)::int from public.wishlist_items where user_id = $1) as saved`,
    holds: { copies: 1, saved: 1 },
  }),

  // The copy is there from the start, so the row is changed and not added. The typed "336" must
  // come back as a number, and declining the suggestion must leave the reader's own page count and
  // notes in place.
  copyDetails: async ({ id }) => ({
    opens: await addCopy(id),
    steps: [
      { does: [press(/^Shelves/)], shows: "Edit" },
      {
        does: [
          press("Edit"),
          type("Pages", "336"),
          write("Notes about this copy (optional)", "Torn"),
          press("Save changes"),
        ],
        shows: "Suggest this to Quillmere",
      },
      { does: [press("Not now")], shows: "Torn" },
    ],
    query: "select page_count, notes from public.owned_copies where user_id = $1",
    holds: { page_count: 336, notes: "Torn" },
  }),

  coverSubmission: async ({ id }) => ({
    opens: await addCopy(id),
    steps: [
      { does: [press(/^Shelves/)], shows: "Submit a new cover" },
      {
        does: [
          press("Submit a new cover"),
          ...["front", "isbn", "copyright"].map((kind) =>
            chooseFile("Choose photo", `local/samplePhotos/park-${kind}.jpg`),
          ),
          press("Submit for review"),
        ],
        shows: "Awaiting review",
      },
    ],
    query: `select json_agg(cover_submissions.status) as covers
      from private.cover_submissions where user_id = $1`,
    holds: { covers: ["pending"] },
  }),

  // The left join gives one pair for each progress update, or a pair with a null page for a
  // reading without any. `[[true, 176]]` thus means one finished reading with one update: a page
  // saved twice would add a second pair.
  reading: async () => ({
    opens: await addressOf(title),
    steps: [
      { does: [press("Start reading")], shows: "Update progress" },
      {
        does: [press("Update progress"), type("Page you're on", "176"), press("Save progress")],
        shows: /^Page 176 of/,
      },
      { does: [press("Mark finished")], shows: "Rate 4 stars" },
      {
        does: [choose("Rate 4 stars"), write("Your thoughts (optional)", "Fine."), press("Save")],
        shows: "4 out of 5 stars",
      },
    ],
    query: `select
        (select json_agg(json_build_array(finished_on is not null, page))
         from public.readings left join public.progress_updates on reading_id = readings.id
         where user_id = $1) as reads,
        (select json_agg(json_build_array(stars, body)) from public.reviews where user_id = $1)
          as reviews`,
    holds: { reads: [[true, 176]], reviews: [[4, "Fine."]] },
  }),

  // The reader needs someone else's review to like and answer, so another reader is made for it.
  // The address names both the book and the review.
  reviews: async (reader) => {
    const other = await addReader();
    // The two readers are not befriended here, so the review has to be open to everyone for this
    // one to see it.
    await sql("update public.profiles set review_visibility = 'everyone' where id = $1", [
      other.id,
    ]);
    // The new book's id goes straight into the review within one statement, and the outer
    // `returning` gives both ids that the address needs.
    const [review] = await sql<{ id: string; work_id: string }>(
      `with work as (
         insert into public.works (title, status, source)
         values ('A Quiet Book', 'verified', 'open_library') returning id
       )
       insert into public.reviews (user_id, work_id, stars, body)
       select $1, id, 4, 'Good for evenings.' from work returning id, work_id`,
      [other.id],
    );
    // Part of the button's name before the press and after it: "Like: …" becomes "1 like: …".
    const theirReview = `${other.username}'s review`;
    // The reply is first "Yes indeed" and then "Indeed". A single text in `replies` shows that the
    // edit changed the row and that posting didn't add it twice.
    return {
      opens: `/book/${review?.work_id}/reviews?review=${review?.id}`,
      steps: [
        { does: [press(`Like: ${theirReview}`)], shows: `1 like: ${theirReview}` },
        { does: [write("Your reply", "Yes indeed"), press("Post reply")], shows: "Yes indeed" },
        {
          does: [
            press(`${reader.username}'s reply`),
            press("Edit reply"),
            write("Your reply", "Indeed"),
            press("Save reply"),
          ],
          shows: "Indeed",
        },
      ],
      query: `select (select count(*)::int from public.review_likes where user_id = $1) as likes,
        (select json_agg(body) from public.review_replies where user_id = $1) as replies`,
      holds: { likes: 1, replies: ["Indeed"] },
    };
  },

  discover: async (reader) => {
    const friend = await addReader();
    // Befriended before the page opens, so the friend's five stars can already count for what
    // Discover offers.
    await befriend(reader, friend);
    await sql(
      `insert into public.reviews (user_id, work_id, stars)
       select $1, id, 5 from public.works where title = $2`,
      [friend.id, title],
    );
    // The first press names no book. That `saved` holds this title therefore also tells that it
    // was the one on offer.
    return {
      opens: "/discover",
      steps: [
        { does: [press("Save")], shows: "Saved" },
        { does: [press("Not interested")], shows: `Hidden ${title}` },
      ],
      query: `select
          (select json_agg(title) from public.wishlist_items
           join public.works on works.id = work_id where user_id = $1) as saved,
          (select json_agg(title) from public.not_interested
           join public.works on works.id = work_id where user_id = $1) as hidden`,
      holds: { saved: [title], hidden: [title] },
    };
  },

  lists: async ({ id }) => {
    // Chosen in this order, the books begin at places 1, 2 and 3, which is why the step below
    // looks for Rebecca at place 3.
    const titles = ["Emma", "Middlemarch", "Rebecca"];
    // `any($2)` takes the whole array, so one statement saves all three. A title missing from the
    // catalogue would be passed over without an error, and fail later on the page.
    await sql(
      `insert into public.wishlist_items (user_id, work_id)
       select $1, id from public.works where title = any($2)`,
      [id, titles],
    );
    // Moving Rebecca from 3 to 1 pushes the others down by one: Emma to 2, Middlemarch to 3. The
    // query sorts by `position`, so the stored order is what gets compared. With its left joins a
    // list without books would still show, as one null.
    return {
      opens: "/",
      steps: [
        {
          does: [
            press(/^Choose what to show/),
            press("New list"),
            write("List name", "Winter"),
            press("Create list"),
          ],
          shows: "Add books",
        },
        {
          does: [press("Add books"), ...titles.map(choose), press("Add 3 books")],
          shows: "Options for Winter",
        },
        {
          does: [
            press("Options for Winter"),
            press("Change order"),
            press(/^Place 3: Rebecca/),
            type("New place, 1 to 3", "1"),
            press("Move"),
          ],
          shows: /^Place 1: Rebecca/,
        },
      ],
      query: `select json_agg(title order by position) as books
        from private.book_lists left join private.book_list_items on list_id = book_lists.id
        left join public.works on works.id = work_id where user_id = $1`,
      holds: { books: ["Rebecca", "Emma", "Middlemarch"] },
    };
  },

  listChanges: async ({ id }) => {
    const [list] = await sql<{ id: string }>(
      "insert into private.book_lists (user_id, name) values ($1, 'Winter') returning id",
      [id],
    );
    // The query can tell only of the deletion, as the list is gone by then. The renaming is
    // covered by the steps: "Autumn" must show, and the next step opens the options under the new
    // name.
    return {
      opens: `/list/${list?.id}`,
      steps: [
        {
          does: [
            press("Options for Winter"),
            press("Rename"),
            write("List name", "Autumn"),
            press("Save"),
          ],
          shows: "Autumn",
        },
        {
          does: [press(/^Options for Autumn/), press("Delete list"), press("Delete")],
          shows: /^Choose what to show/,
        },
      ],
      query: "select count(*)::int as lists from private.book_lists where user_id = $1",
      holds: { lists: 0 },
    };
  },

  // The second save changes only the thoughts, so the quote and the audience from the first must
  // outlast it. One inner array means that the edit added no second note.
  notes: async () => ({
    opens: `${await addressOf(title)}/notes?add=1`,
    steps: [
      {
        does: [press("Quote"), write("Quote", "Hm."), press("Friends"), press("Save")],
        shows: "Shared with friends",
      },
      {
        does: [press("Edit quote"), write("Your thoughts (optional)", "Ha!"), press("Save")],
        shows: "Ha!",
      },
    ],
    query: `select json_agg(json_build_array(quote_text, body, audience)) as notes
      from public.book_notes where user_id = $1`,
    holds: { notes: [["Hm.", "Ha!", "friends"]] },
  }),

  // The other reader is made within the address, as nothing else about them is needed later. The
  // request is then sent by the reader, who is its `requester_id`.
  friends: async () => ({
    opens: `/u/${(await addReader()).username}`,
    steps: [{ does: [press("Add friend")], shows: "Cancel request" }],
    query: "select count(*)::int as requests from public.friendships where requester_id = $1",
    holds: { requests: 1 },
  }),

  // Here the request comes from the other side, so the reader is the addressee, both for the
  // button to accept it and in the final query.
  friendship: async ({ id }) => {
    const other = await addReader();
    await sql(
      `insert into public.friendships (requester_id, addressee_id, status)
       values ($1, $2, 'pending')`,
      [other.id, id],
    );
    // The friendship must be accepted before it can be ended. "Block" is pressed twice: the first
    // press brings up the question that begins "Block @", the second answers it. At the end one
    // block is left and no friendship.
    return {
      opens: `/u/${other.username}`,
      steps: [
        { does: [press("Accept request")], shows: "Friends" },
        { does: [press("Friends"), press("Unfriend")], shows: "Add friend" },
        { does: [press("More"), press("Block")], shows: /^Block @/ },
        { does: [press("Block")], shows: "Unblock" },
      ],
      query: `select (select count(*)::int from public.blocks where blocker_id = $1) as blocked,
        (select count(*)::int from public.friendships where addressee_id = $1) as friends`,
      holds: { blocked: 1, friends: 0 },
    };
  },

  // The club is looked up through the reader's membership, so one that was made without its
  // founder as a member would not count. Two clubs from a repeated press would give the name
  // twice.
  clubFounding: () => ({
    opens: clubDirectory,
    steps: [
      {
        does: [
          press("Create or join a club"),
          press("Create a club"),
          chooseFile("Add photo", "docs/quillmere.png"),
          write("Club name", "Night Shift"),
          choose("Horror"),
          press("Create club"),
        ],
        shows: "Announcements",
      },
    ],
    // The club stands without its photo and genre too: when the reader comes back, the tab says so.
    query: `select json_agg(name) as clubs
      from public.club_members join public.clubs on id = club_id where user_id = $1`,
    holds: { clubs: ["Night Shift"] },
  }),

  clubCode: async () => {
    const owner = await addReader();
    // `addClub` gives an address, and the insert needs the bare id, so the front of it is cut off.
    // The code is not among the inserted values; `returning` tells what it became.
    const [invite] = await sql<{ code: string }>(
      `insert into public.club_invites (club_id, created_by) values ($1, $2) returning code`,
      [(await addClub(owner)).replace("/clubs/", ""), owner.id],
    );
    // `joined` brings the query and the expected row: the owner is someone else, so the reader's
    // one role is "member".
    return {
      opens: `/join?code=${invite?.code}`,
      steps: [{ does: [press("Join club")], shows: "Club options" }],
      ...joined,
    };
  },

  clubInvitation: async ({ id }) => {
    const owner = await addReader();
    // Invited by the club's owner, with the reader as invitee. The button below carries "Porch
    // Lights", the name that `addClub` gives to its clubs.
    await sql(
      `insert into private.club_invitations (club_id, inviter_id, invitee_id) values ($1, $2, $3)`,
      [(await addClub(owner)).replace("/clubs/", ""), owner.id, id],
    );
    return {
      opens: clubDirectory,
      steps: [{ does: [press("Accept: Porch Lights")], shows: "Club options" }],
      ...joined,
    };
  },

  raft: async (reader) => {
    // A fixed name, so that the step can pick this friend from the list by text.
    await befriend(reader, await addReader({ displayName: "Ben Okoro" }));
    // The friend counts as a member from the start, so a new raft has 2. This count needs no cast
    // to int, since within `json_build_array` it becomes a JSON number.
    return {
      opens: await addressOf(title),
      steps: [
        {
          does: [
            press("Read with friends"),
            write("Name (optional)", "Summer"),
            choose(/^Ben Okoro/),
            press("Start raft"),
          ],
          shows: "Update place",
        },
      ],
      query: `select json_agg(json_build_array(title, (
          select count(*) from private.shared_read_members where shared_read_id = id
        ))) as rafts
        from public.shared_reads where created_by = $1`,
      holds: { rafts: [["Summer", 2]] },
    };
  },

  raftPage: async (reader) => {
    const p_work_id = (await addressOf(title)).replace("/book/", "");
    // The first ten characters of the ISO form are the day, in UTC.
    const today = new Date().toISOString().slice(0, 10);
    const reading = { p_work_id, p_status: "reading", p_on: today };
    // Called through the reader's own client, so it is done in their name. The book is thus being
    // read before the raft begins, and there is a reading for page 40 to belong to.
    await reader.client.rpc("set_reading_status", reading);
    const friend = await addReader();
    await befriend(reader, friend);
    // The reader comes first and so is the host, which `created_by` in the query relies on. "Close
    // raft" stands twice because the second press confirms the first. `pages` must be `[40]`: the
    // place is kept after the raft has ended, and saved once.
    return {
      opens: await addRaft(reader, friend),
      steps: [
        {
          does: [press("Update place"), type("Page you're on", "40"), press("Save")],
          shows: /^You're on page 40 of/,
        },
        {
          does: [press("Raft options"), press("Close raft"), press("Close raft")],
          shows: /^Ended /,
        },
      ],
      query: `select ended_at is not null as is_ended,
          (select json_agg(page) from public.readings
           join public.progress_updates on reading_id = readings.id where user_id = $1) as pages
        from public.shared_reads where created_by = $1`,
      holds: { is_ended: true, pages: [40] },
    };
  },

  raftVisit: async (reader) => {
    const host = await addReader();
    await befriend(reader, host);
    // Turned round from `raftPage`: the other reader is the host and this one is invited, so the
    // flow begins with "Join". Leaving takes the membership away but not what was said, hence one
    // message and 0 rafts.
    return {
      opens: await addRaft(host, reader),
      steps: [
        { does: [press("Join")], shows: "Open discussion" },
        {
          does: [press("Open discussion"), type("Message", "Here I am."), press("Send")],
          shows: "Today",
        },
        { does: [press("Raft, back")], shows: "Raft options" },
        {
          does: [press("Raft options"), press("Leave"), press("Leave")],
          shows: /^No books yet/,
        },
      ],
      query: `select (select json_agg(body) from public.messages where sender_id = $1) as messages,
        (select count(*)::int from private.shared_read_members where user_id = $1) as rafts`,
      holds: { messages: ["Here I am."], rafts: 0 },
    };
  },

  // The club is public and belongs to another reader, so a single press is enough to join it.
  clubVisit: async () => ({
    opens: await addClub(await addReader()),
    steps: [{ does: [press("Join club")], shows: "Reading now" }],
    ...joined,
  }),

  clubRequest: async () => {
    const club = await addClub(await addReader());
    // `addClub` makes public clubs. This one is turned private before the page opens, so that the
    // reader has to ask and can't simply join.
    await sql("update public.clubs set visibility = 'private' where id = $1", [
      club.replace("/clubs/", ""),
    ]);
    return {
      opens: club,
      steps: [{ does: [press("Request to join")], shows: "Cancel request" }],
      query: "select status from public.club_join_requests where user_id = $1",
      holds: { status: "pending" },
    };
  },

  // The reader is passed second and is therefore a plain member, while the new reader owns the
  // club. The count still gives a row when no membership is left: 0.
  clubLeaving: async (reader) => ({
    opens: await addClub(await addReader(), reader),
    steps: [
      {
        does: [press("Club options"), press("Leave club"), press("Leave club")],
        shows: "Explore clubs",
      },
    ],
    query: "select count(*)::int as clubs from public.club_members where user_id = $1",
    holds: { clubs: 0 },
  }),

  // The reader owns this club, as the schedule is theirs to set.
  clubReading: async (reader) => {
    const club = await addClub(reader);
    await sql(
      `insert into public.club_books (club_id, work_id, status)
       select $1, id, 'current' from public.works where title = 'Emma'`,
      [club.replace("/clubs/", "")],
    );
    // The schedule is saved before the reader joins in. The second count runs over the reader's
    // clubs, their books and the sections of these; with one club and one book it is just the 4
    // sections, and a schedule saved twice would give 8.
    return {
      opens: club,
      steps: [
        {
          does: [
            press("Options for Emma"),
            press("Reading schedule"),
            press("Split into 4 sections"),
          ],
          shows: "Remove section 4",
        },
        { does: [press("Save schedule")], shows: "Schedule saved." },
        { does: [press("Close"), press("Read along")], shows: "Club read options" },
      ],
      query: `select
          (select count(*)::int from private.shared_read_members where user_id = $1) as reads,
          (select count(*)::int from public.club_members join public.club_books using (club_id)
           join public.club_book_sections on club_book_id = club_books.id where user_id = $1)
            as sections`,
      holds: { reads: 1, sections: 4 },
    };
  },

  clubStaff: async (reader) => {
    const member = await addReader();
    const club = await addClub(reader, member);
    // Written in the reader's name, so the query, which goes by author, would still find "Hello."
    // if the deletion were lost.
    await sql(
      "insert into public.club_announcements (club_id, author_id, body) values ($1, $2, 'Hello.')",
      [club.replace("/clubs/", ""), reader.id],
    );
    // The flow deletes one announcement, posts another and corrects it, so a single "Cake at
    // nine." covers all three. Owner and member are added by one statement and may share
    // `joined_at`; sorting by role, descending, then puts the owner before the moderator.
    return {
      opens: club,
      steps: [
        {
          does: [press("Announcement options"), press("Delete"), press("Delete")],
          shows: /^No announcements yet/,
        },
        {
          does: [
            press("Post"),
            write("Announcement", "Cake at eight."),
            press("Post announcement"),
          ],
          shows: "Announcement options",
        },
        {
          does: [
            press("Announcement options"),
            press("Edit"),
            write("Announcement", "Cake at nine."),
            press("Save"),
          ],
          shows: "Cake at nine.",
        },
        {
          does: [
            press("Members"),
            press(`Options for ${member.username}`),
            press("Make moderator"),
          ],
          shows: /^Moderator/,
        },
      ],
      query: `select
          (select json_agg(body) from public.club_announcements where author_id = $1)
            as announcements,
          (select json_agg(member.role order by member.joined_at, member.role desc)
           from public.club_members mine join public.club_members member using (club_id)
           where mine.user_id = $1) as roles`,
      holds: { announcements: ["Cake at nine."], roles: ["owner", "moderator"] },
    };
  },

  // A week ahead, so the day lies in the future whatever the time zone. Cancelling sets
  // `cancelled_at` and keeps the row, so the title, the notes, the answer and the cancelling can
  // all be read from it. Without an answer, the left join would give null for "going".
  clubMeeting: async (reader) => ({
    opens: await addClub(reader),
    steps: [
      {
        does: [
          press("Plan a meeting"),
          write("Title", "The first evening"),
          chooseDay("Change Date", new Date(Date.now() + 7 * DAY_MS).toISOString().slice(0, 10)),
          press("Plan meeting"),
        ],
        shows: "Next meeting",
      },
      { does: [press("Going")], shows: /^1 going/ },
      {
        does: [
          press("Edit"),
          write("Notes for members (optional)", "Bring cake."),
          press("Save changes"),
        ],
        shows: "Bring cake.",
      },
      { does: [press("Cancel meeting"), confirm("Cancel meeting")], shows: /^Cancelled/ },
    ],
    query: `select json_agg(json_build_array(title, description, response, cancelled_at is not null))
        as meetings
      from public.club_events left join public.club_event_rsvps on event_id = id
      where created_by = $1`,
    holds: { meetings: [["The first evening", "Bring cake.", "going", true]] },
  }),

  clubBooks: async (reader) => {
    const club = await addClub(reader);
    // Inserted by title, so Emma comes before Middlemarch in the queue.
    await sql(
      `insert into public.club_books (club_id, work_id, status)
       select $1, id, 'upcoming' from public.works
       where title in ('Emma', 'Middlemarch') order by title`,
      [club.replace("/clubs/", "")],
    );
    // Piranesi is added third, and "Move up" has it change places with Middlemarch: Emma,
    // Piranesi, Middlemarch. The button that the last step waits for was there before the move, so
    // it is the order by `queue_position` that tells of it.
    return {
      opens: club,
      steps: [
        {
          does: [
            press("Books"),
            press("Manage books"),
            press("Add a book"),
            type("Search books", "Piranesi"),
            press("Search"),
            press("Select Piranesi"),
          ],
          shows: "Options for Piranesi",
        },
        {
          does: [press("Options for Piranesi"), press("Move up")],
          shows: "Options for Piranesi",
        },
      ],
      query: `select json_agg(title order by queue_position) as books
        from public.club_members join public.club_books using (club_id)
        join public.works on works.id = work_id where user_id = $1`,
      holds: { books: ["Emma", "Piranesi", "Middlemarch"] },
    };
  },

  // Two messages are sent. The first keeps its text and gets a "love"; the second is a reply, is
  // edited to "Good evening." and then deleted. A deleted message keeps its row but loses its
  // text, and it had no reaction, hence `[null, null]`. A message sent twice would add a third
  // pair.
  chat: async (reader) => ({
    opens: await addChat(reader, 1),
    steps: [
      // What was typed shows too, so the day above the message tells that it was sent.
      { does: [type("Message", "Good morning."), press("Send")], shows: "Today" },
      { does: [press(/^Message options/), press("Love")], shows: /^Love, 1/ },
      { does: [press(/^Message options/), press("Reply")], shows: "Cancel reply" },
      { does: [type("Message", "And good night."), press("Send")], shows: "And good night." },
      // The list begins with the newest.
      {
        does: [
          press(/^Message options/),
          press("Edit"),
          type("Message", "Good evening."),
          press("Save edit"),
        ],
        shows: "Good evening.",
      },
      {
        does: [press(/^Message options/), press("Delete"), press("Delete")],
        shows: "Message deleted",
      },
    ],
    query: `select json_agg(json_build_array(body, reaction) order by messages.id) as messages
        from public.messages left join public.message_reactions on message_id = messages.id
        where sender_id = $1`,
    holds: {
      messages: [
        ["Good morning.", "love"],
        [null, null],
      ],
    },
  }),

  // With two friends the chat is a group, so it can be renamed and left. The new name is checked
  // only by what the step shows, because after leaving the query counts nothing but memberships.
  groupLeaving: async (reader) => ({
    opens: `${await addChat(reader, 2)}/info`,
    steps: [
      {
        does: [press("Rename group"), write("Group name", "Terrace"), press("Save")],
        shows: "Terrace",
      },
      { does: [press("Leave group"), confirm("Leave group")], shows: /^No chats yet/ },
    ],
    query: "select count(*)::int as chats from public.conversation_members where user_id = $1",
    holds: { chats: 0 },
  }),

  sharedBook: async (reader) => {
    await befriend(reader, await addReader({ displayName: "Ben Reed" }));
    // Swaps the front of the address, so that `/book/` and the id become `/chat/send-book?workId=`
    // and the same id.
    return {
      opens: (await addressOf(title)).replace("/book/", "/chat/send-book?workId="),
      steps: [
        {
          does: [
            choose("Ben Reed"),
            write("Add a note (optional)", "For you."),
            press("Send to 1 chat"),
          ],
          shows: "For you.",
        },
      ],
      query: `select json_agg(json_build_array(title, body)) as messages
        from public.messages join public.works on works.id = work_id where sender_id = $1`,
      holds: { messages: [[title, "For you."]] },
    };
  },

  groupChat: async (reader) => {
    // Both friends need names that the steps can choose by, and they must be friends before the
    // page opens.
    for (const displayName of ["Ben Reed", "Clara Reed"]) {
      await befriend(reader, await addReader({ displayName }));
    }
    // The two numbers count differently: "Create group (2)" the friends chosen, "3 people" the
    // reader as well.
    return {
      opens: "/chat/new",
      steps: [
        {
          does: [
            press("New group"),
            choose(/^Ben Reed/),
            choose(/^Clara Reed/),
            write("Group name (optional)", "Porch"),
            press("Create group (2)"),
          ],
          shows: "Group chat with 3 people.",
        },
      ],
      query: `select json_agg(name) as groups from public.conversation_members
        join public.conversations on id = conversation_id where user_id = $1`,
      holds: { groups: ["Porch"] },
    };
  },

  // The list has to be of the voted kind for the thumbs to appear. The left join keeps a
  // nomination without a vote, so a lost vote would give `["Wishes", "Emma", null]` and a lost
  // nomination nothing at all.
  clubPicks: async (reader) => ({
    opens: await addClub(reader),
    steps: [
      {
        does: [
          press("Books"),
          press("Manage books"),
          press("New list"),
          write("List name", "Wishes"),
          press("Member voted"),
          press("Create list"),
        ],
        shows: "Disable member picks",
      },
      {
        does: [
          press("Close"),
          press("Nominate a book"),
          type("Search books", "Emma"),
          press("Search"),
          press("Select Emma"),
        ],
        shows: "Thumbs up for Emma",
      },
      { does: [press("Thumbs up for Emma")], shows: "Remove your vote for Emma" },
    ],
    query: `select json_agg(json_build_array(list.name, title, value)) as votes
      from private.club_pick_candidates candidate
      join private.club_pick_lists list using (club_id)
      join public.works on works.id = work_id
      left join private.club_pick_votes on candidate_id = candidate.id
      where nominated_by = $1`,
    holds: { votes: [["Wishes", "Emma", 1]] },
  }),

  clubPoll: async (reader) => {
    const club = await addClub(reader);
    // Postgres runs the insert of the list although the rest of the statement never reads from
    // `list`. The two candidates are tied to it only through the club.
    await sql(
      `with list as (
         insert into private.club_pick_lists (club_id, name, kind) values ($1, 'Wishes', 'voted')
       )
       insert into private.club_pick_candidates (club_id, work_id, nominated_by)
       select $1, id, $2 from public.works where title in ('Emma', 'Middlemarch')`,
      [club.replace("/clubs/", ""), reader.id],
    );
    // The reader's vote is the only one, so Emma wins by 1 to 0. The club has no books until the
    // winner is added, so the query must find Emma alone.
    return {
      opens: club,
      steps: [
        {
          does: [press("Books"), press("Start a poll"), press("Start the poll")],
          shows: /^Closes /,
        },
        { does: [choose(/^Emma, /)], shows: "Your vote" },
        { does: [press("Poll options"), press("Close the poll now")], shows: "Emma won." },
        { does: [press("Add to Up next")], shows: "Emma is in Up next." },
      ],
      query: `select json_agg(json_build_array(title, club_books.status)) as books
        from public.club_members join public.club_books using (club_id)
        join public.works on works.id = work_id where user_id = $1`,
      holds: { books: [["Emma", "upcoming"]] },
    };
  },

  clubSettings: async (reader) => {
    const asker = await addReader();
    const club = await addClub(reader);
    // The request is already waiting when the settings open, so the first step can approve it.
    await sql(
      `insert into public.club_join_requests (club_id, user_id, status) values ($1, $2, 'pending')`,
      [club.replace("/clubs/", ""), asker.id],
    );
    // The approval must come first: only a member can be given the club, and the steps need a
    // second one. The roles are sorted by role and don't tell who has which; that the reader is
    // now the moderator is checked by the last step's text. The query goes through the reader's
    // membership, which outlasts the transfer.
    return {
      opens: `${club}/settings`,
      steps: [
        {
          does: [press(`Approve: ${asker.username}`), press("Approve")],
          shows: "Give ownership to another member. You'll become a moderator.",
        },
        { does: [chooseFile("Add photo", "docs/quillmere.png")], shows: "Remove photo" },
        { does: [write("Club name", "Lanterns"), press("Save changes")], shows: "Lanterns" },
        { does: [choose("Private")], shows: /^People join by invitation/ },
        {
          does: [
            press(/^Transfer ownership/),
            press(`@${asker.username} Member`),
            press("Transfer ownership"),
          ],
          shows: "You're a moderator",
        },
      ],
      query: `select name, visibility, avatar_path is not null as has_photo,
          (select json_agg(member.role order by member.role)
           from public.club_members member where member.club_id = clubs.id) as roles
        from public.clubs join public.club_members mine on club_id = id and user_id = $1`,
      holds: {
        name: "Lanterns",
        visibility: "private",
        has_photo: true,
        roles: ["moderator", "owner"],
      },
    };
  },

  // The profile's own id is the reader's, so the query needs no `user_id`. The photo is in place
  // before the texts are saved, and saving these must not lose it.
  profile: () => ({
    opens: "/profile/edit",
    steps: [
      { does: [chooseFile("Choose photo", "docs/quillmere.png")], shows: "Remove photo" },
      {
        does: [write("Name", "Zoe Zed"), write("Bio", "Reads at night."), press("Save")],
        shows: "Saved",
      },
    ],
    query: `select display_name, bio, avatar_path is not null as has_photo
      from public.profiles where id = $1`,
    holds: { display_name: "Zoe Zed", bio: "Reads at night.", has_photo: true },
  }),

  settings: async ({ id }) => {
    // Choosing the setting turns it over, so it has to begin as false for the flow to end with
    // true.
    await sql("update public.profiles set allow_followers = false where id = $1", [id]);
    // "Allow new followers" shows before the press as well as after it, so the stored value is
    // what tells of the change. The second button has its value in its name, which lets the step
    // see the new one.
    return {
      opens: "/profile/settings",
      steps: [
        { does: [choose("Allow new followers")], shows: "Allow new followers" },
        { does: [press(/^Saved/), press("Everyone")], shows: /^Saved.*Everyone/ },
      ],
      query: "select allow_followers, saved_visibility from public.profiles where id = $1",
      holds: { allow_followers: true, saved_visibility: "everyone" },
    };
  },

  // The year is worked out when the flow is called and must be the one that the page shows in its
  // label.
  goal: () => ({
    opens: "/stats",
    steps: [
      {
        does: [
          press("Set a reading goal"),
          type(`Books to read in ${new Date().getFullYear()}`, "12"),
          press("Save goal"),
        ],
        shows: "Edit goal",
      },
    ],
    query: "select books_target from public.reading_goals where user_id = $1",
    holds: { books_target: 12 },
  }),

  // "The Night" is not a full title, so the reader has to choose The Night Circus before both
  // books can be added. Undoing keeps the record of the import as "undone" and takes its books
  // away again. `twoBooks` is declared further down, which works because it is read only when this
  // function is called.
  import: () => ({
    opens: "/profile/import",
    steps: [
      {
        does: [chooseFile("Choose the export file", twoBooks), press("Import 2 books")],
        shows: "Ready to add",
      },
      { does: [press(/^Choose The Night Circus/)], shows: "Add 2 books" },
      { does: [press("Add 2 books")], shows: "2 books added to your library." },
      { does: [press("Undo import"), press("Yes, undo")], shows: "Choose the export file" },
    ],
    query: `select json_agg(status) as imports,
        (select count(*)::int from private.library_books where user_id = $1) as books
      from public.library_imports where user_id = $1`,
    holds: { imports: ["undone"], books: 0 },
  }),

  correction: async ({ id }) => {
    const photo = "local/samplePhotos/park-copyright.jpg";
    // Gives the reader a copy of a verified edition, so that the form has a "Your edition" to
    // offer. `limit 1` keeps it to one copy if the book has several such editions.
    await sql(
      `insert into public.owned_copies (user_id, work_id, edition_id)
       select $1, works.id, editions.id from public.works join public.editions on work_id = works.id
       where works.title = $2 and editions.status = 'verified' limit 1`,
      [id, title],
    );
    // The year is typed as text, and must be stored as the number 1901. `suggested` is compared as
    // a whole, so it may hold only the field that the reader picked.
    return {
      opens: await addressOf(title),
      steps: [
        { does: [press("Book options"), press("Something's wrong?")], shows: "Your edition" },
        { does: [press("First published"), press("Next")], shows: "Step 2 of 4" },
        { does: [type("First published", "1901"), press("Next")], shows: "Photo 1 of 1" },
        { does: [chooseFile("Choose photo", photo)], shows: "Replace photo" },
        { does: [press("Next"), press("Send for review")], shows: /^Thanks!/ },
      ],
      query: `select json_agg(json_build_object('status', status, 'suggested', suggested)) as sent
        from private.catalog_corrections where user_id = $1`,
      holds: { sent: [{ status: "pending", suggested: { first_published_year: 1901 } }] },
    };
  },

  // The reader's password is asked for once more, so it has to come from the prepared reader.
  // Afterwards the sign-in page shows, and the count still gives its row, with 0, when the account
  // is gone.
  accountDeletion: ({ password }) => ({
    opens: "/profile/delete-account",
    steps: [
      {
        does: [type("Password", password), press("Delete my account"), press("Delete account")],
        shows: "Forgot password?",
      },
    ],
    query: "select count(*)::int as accounts from auth.users where id = $1",
    holds: { accounts: 0 },
  }),
};

/** Of the second only half the title is known. */
const twoBooks = {
  name: "goodreads_library_export.csv",
  mimeType: "text/csv",
  buffer: Buffer.from(
    makeGoodreadsFile([
      { title: "Emma", author: "Jane Austen", isbn13: "" },
      { title: "The Night", author: "Erin Morgenstern", isbn13: "" },
    ]),
  ),
};

/**
 * Works for an email as well as a username, since the form has one field for both. The check asks
 * for more than one session and not for exactly two, so signing in twice over would pass as well.
 */
function signIn(identifier: string, password: string): Flow {
  return {
    isGuest: true,
    opens: "/",
    steps: [
      {
        does: [type("Email or username", identifier), type("Password", password), press("Sign in")],
        shows: "Books",
      },
    ],
    // One session is the test's own.
    query: "select count(*) > 1 as has_session from auth.sessions where user_id = $1",
    holds: { has_session: true },
  };
}

/**
 * The path ends in the bare id, and callers rely on this when they cut `/book/` off or put another
 * path in its place. An unknown title doesn't throw but gives `/book/undefined`.
 */
async function addressOf(book: string): Promise<string> {
  const [work] = await sql<{ id: string }>("select id from public.works where title = $1", [book]);
  return `/book/${work?.id}`;
}

/** Of a known edition. Gives the address of its book. */
async function addCopy(readerId: string): Promise<string> {
  // Takes any one edition of the book and lets the insert return the book's id, so no second query
  // is needed for the address.
  const [copy] = await sql<{ work_id: string }>(
    `insert into public.owned_copies (user_id, work_id, edition_id)
     select $1, work_id, editions.id
     from public.editions join public.works on works.id = work_id
     where works.title = $2 limit 1 returning work_id`,
    [readerId, title],
  );
  return `/book/${copy?.work_id}`;
}

/** A public club; the first reader is its owner. */
async function addClub(...members: Reader[]): Promise<string> {
  // `with ordinality` numbers the ids from 1 in the order they were passed, and place 1 becomes
  // the owner: `addClub(a, b)` makes a the owner and b a member. The memberships are inserted
  // although the last select reads only `club`, as Postgres carries out such parts in any case.
  const [club] = await sql<{ id: string }>(
    `with club as (
       insert into public.clubs (name, visibility, is_listed, has_public_preview)
       values ('Porch Lights', 'public', true, true) returning id
     ), members as (
       insert into public.club_members (club_id, user_id, role)
       select club.id, member, case place when 1 then 'owner' else 'member' end
       from club, unnest($1::uuid[]) with ordinality as listed (member, place)
     )
     select id from club`,
    [members.map(({ id }) => id)],
  );
  return `/clubs/${club?.id}`;
}

/** The host has invited the friend. */
async function addRaft(host: Reader, friend: Reader): Promise<string> {
  // Called through the host's client, so the raft is the host's own. Both callers befriend the two
  // readers first.
  const { data: raft } = await host.client.rpc("start_buddy_read", {
    p_id: crypto.randomUUID(),
    p_work_id: (await addressOf(title)).replace("/book/", ""),
    p_friend_ids: [friend.id],
  });
  return `/read-together/${raft}`;
}

/** With so many friends. */
async function addChat(reader: Reader, count: number): Promise<string> {
  // The readers can be made at the same time; the friendships are then made one by one, and before
  // the conversation that needs them.
  const friends = await Promise.all(Array.from({ length: count }, () => addReader()));
  for (const friend of friends) await befriend(reader, friend);
  // One friend gives a chat for two without a name, more give a group called "Porch". The reader
  // is not in the list of members, which holds only the friends.
  const { data: chat } = await reader.client.rpc("create_conversation", {
    p_member_ids: friends.map(({ id }) => id),
    p_group_name: count > 1 ? "Porch" : null,
  });
  return `/chat/${chat}`;
}
