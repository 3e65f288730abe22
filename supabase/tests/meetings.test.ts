import { addReader, type Reader, sql } from "../../local/testing/readers";
import { addClub, addWork, call, insert } from "./rows";

async function addReadingClub() {
  const [owner, member] = [await addReader(), await addReader()];
  const club = await addClub({ owner, member });
  const work = await addWork();
  const book = await insert("club_books", {
    club_id: club.id,
    work_id: work.id,
    status: "current",
  });
  return { club, owner, member, book };
}

const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();

test("a schedule is saved whole, and its sections keep their questions", async () => {
  const { owner, member, book } = await addReadingClub();
  const save = (reader: Reader, sections: unknown) =>
    call(reader, "set_club_book_schedule", { p_club_book_id: book.id, p_sections: sections });
  const chapters = { labelKind: "chapters", labelFrom: 1, labelTo: 9, throughPercent: 40.5 };
  const rest = { labelKind: "epilogue", labelFrom: null, labelTo: null, throughPercent: 100 };
  const refusals: [Reader, unknown, string][] = [
    [member, [rest], "schedule_staff_only"],
    [owner, [{ ...chapters, labelTo: 0 }, rest], "schedule_invalid_label"],
    [owner, [rest, chapters], "schedule_bad_order"],
    [owner, [{ ...rest, throughPercent: "100" }], "schedule_bad_order"],
    [owner, [{ ...rest, dueOn: "2026-02-30" }], "schedule_bad_dates"],
    [
      owner,
      [
        { ...chapters, dueOn: "2026-03-02" },
        { ...rest, dueOn: "2026-03-01" },
      ],
      "schedule_bad_dates",
    ],
    [owner, [chapters], "schedule_must_reach_end"],
    [owner, Array.from({ length: 53 }, () => rest), "schedule_too_many"],
  ];
  for (const [reader, sections, refusal] of refusals) {
    expect(await save(reader, sections)).toBe(refusal);
  }

  const saved = (await save(owner, [{ ...chapters, dueOn: "2026-03-01" }, rest])) as {
    id: string;
  }[];
  expect(saved).toMatchObject([{ throughPercent: 40.5, dueOn: "2026-03-01" }, rest]);
  const [first, last] = saved;
  await insert("club_discussion_questions", { club_book_section_id: last?.id, body: "Why?" });
  expect(await save(owner, [{ ...last, id: last?.id }])).toEqual([last]);
  expect(await save(owner, [{ ...chapters, id: first?.id }, last])).not.toMatchObject([first]);
  expect(
    await sql("select club_book_section_id as id from public.club_discussion_questions"),
  ).toEqual([{ id: last?.id }]);
  expect(await call(member, "get_club_book_schedule", { p_club_book_id: book.id })).toMatchObject({
    clubBookId: book.id,
    bookTitle: "Emma",
    canEdit: false,
    sections: [{ labelTo: 9 }, { id: last?.id }],
  });
  expect(
    await call(await addReader(), "get_club_book_schedule", { p_club_book_id: book.id }),
  ).toBeNull();
});

test("a meeting is planned soundly, answered until it begins, and attended", async () => {
  const { club, owner, member, book } = await addReadingClub();
  const plan = async (reader: Reader, changes: Record<string, unknown>) => {
    const meeting = { club_id: club.id, title: "Tea", starts_at: inHours(1), ...changes };
    return (await reader.client.from("club_events").insert(meeting)).error?.message ?? "planned";
  };
  const other = await addReadingClub();
  expect(await plan(member, {})).toMatch(/owner and moderators/);
  expect(await plan(owner, { title: " " })).toBe("meeting_title_invalid");
  expect(await plan(owner, { starts_at: inHours(-1) })).toBe("meeting_in_past");
  expect(await plan(owner, { meeting_url: "http://example.com" })).toBe("meeting_link_invalid");
  expect(await plan(owner, { time_zone: "Mars/Olympus" })).toBe("meeting_time_zone_invalid");
  expect(await plan(owner, { club_book_id: other.book.id })).toBe("meeting_book_invalid");
  const sound = { time_zone: "Asia/Calcutta", meeting_url: "https://example.com/x" };
  expect(await plan(owner, { ...sound, club_book_id: book.id })).toBe("planned");

  const [meeting] = await sql<{ id: string }>("select id from public.club_events");
  const answer = (reader: Reader, p_response: string) =>
    call(reader, "set_club_event_rsvp", { p_event_id: meeting?.id, p_response });
  expect(await answer(member, "maybe")).toBeNull();
  expect(await answer(member, "going")).toBeNull();
  expect(await answer(other.owner, "going")).toBe("Club unavailable");
  // Nobody counts on a member who has left.
  const leave = () => sql("delete from public.club_members where user_id = $1", [member.id]);
  await leave();
  expect(await sql("select response from public.club_event_rsvps")).toEqual([]);
  await insert("club_members", { club_id: club.id, user_id: member.id });

  const mark = (reader: Reader, ...people: Reader[]) =>
    call(reader, "set_club_event_attendance", {
      p_event_id: meeting?.id,
      p_user_ids: people.map(({ id }) => id),
    });
  expect(await mark(owner, member)).toBe("meeting_not_started");
  await sql("update public.club_events set starts_at = now() - interval '1 hour'");
  expect(await answer(member, "maybe")).toBe("meeting_closed");
  expect(await mark(member, member)).toBe("club_staff_only");
  expect(await mark(owner, other.owner)).toBe("attendee_not_member");
  expect(await mark(owner, member, owner)).toBe(2);
  // Two who mark at once, neither having seen the other's mark.
  const seen = { p_event_id: meeting?.id, p_seen: [member.id, owner.id] };
  const people = { ...seen, p_user_ids: [member.id] };
  expect(await call(owner, "set_club_event_attendance", people)).toBe(1);
  expect(await call(owner, "set_club_event_attendance", { ...people, p_seen: [] })).toBe(1);
  const ownerToo = { ...seen, p_user_ids: [owner.id], p_seen: [] };
  expect(await call(owner, "set_club_event_attendance", ownerToo)).toBe(2);
  // Who has left since can still be sent back.
  await leave();
  expect(await mark(owner, member)).toBe(1);

  const change = async (values: Record<string, unknown>) =>
    (
      await owner.client
        .from("club_events")
        .update(values)
        .eq("id", meeting?.id ?? "")
    ).error?.message ?? "changed";
  expect(await change({ cancelled_at: inHours(0) })).toBe("changed");
  expect(await change({ cancelled_at: null })).toBe("meeting_cancelled");
});

test("questions and meetings stay in their section, or keep their place where that is gone", async () => {
  const { club, owner, book } = await addReadingClub();
  const save = async (ends: number[], p_seen?: unknown, kept: { id: string }[] = []) =>
    (await call(owner, "set_club_book_schedule", {
      p_club_book_id: book.id,
      p_sections: ends.map((throughPercent, index) => ({
        id: kept[index]?.id,
        labelKind: "section",
        labelFrom: index + 1,
        labelTo: null,
        throughPercent,
        dueOn: null,
      })),
      p_seen,
    })) as { id: string }[];
  const placesOf = (table: string) =>
    sql(
      `select through_percent::float as place from public.${table} asked
         join public.club_book_sections section on section.id = club_book_section_id
         where section.club_book_id = $1 order by asked.id`,
      [book.id],
    );

  const halves = await save([50, 100]);
  for (const [index, { id }] of halves.entries()) {
    const ids = { id: `00000000-0000-4000-8000-00000000000${index}`, club_book_section_id: id };
    await insert("club_discussion_questions", { ...ids, body: "Why?" });
    const meeting = { club_id: club.id, club_book_id: book.id, title: "Tea" };
    await insert("club_events", { ...ids, ...meeting, starts_at: inHours(1) });
  }
  let sections = halves;
  for (const [ends, places, isKept] of [
    [[5, 100], [5, 100], true],
    [[25, 60, 100], [25, 60], true],
    // Those of sections that are gone open no earlier.
    [
      [20, 40, 100],
      [40, 100],
    ],
    [[100], [100, 100]],
  ] as const) {
    sections = await save([...ends], undefined, isKept && sections);
    const expected = places.map((place) => ({ place }));
    expect(await placesOf("club_discussion_questions")).toEqual(expected);
    expect(await placesOf("club_events")).toEqual(expected);
  }

  // Nothing is saved over what another host has saved since; sent again, it was one's own.
  expect(await save([30, 100], halves)).toBe("schedule_changed");
  expect(await save([100], halves)).toHaveLength(1);
  await save([]);
  expect(await placesOf("club_discussion_questions")).toEqual([]);
  const late = { club_book_section_id: halves[0]?.id ?? "", body: "Why?" };
  const asked = await owner.client.from("club_discussion_questions").insert(late);
  expect(asked.error?.message).toBe("That section isn't in this book's schedule anymore.");
});
