import { addReader, type Reader, sql } from "../testing/readers";

type Event = { eventType: string; new: { id?: number; body?: string } };

let ada: Reader;
let ben: Reader;

// Publications are read when the backend starts, so the trigger is set here by hand.
beforeAll(async () => {
  [ada, ben] = await Promise.all([addReader(), addReader()]);
  await sql(`
    create table public.t_letters (id bigint primary key, owner_id uuid, body text, room int);
    alter table public.t_letters enable row level security;
    grant select, insert, update on public.t_letters to authenticated;
    create policy "own" on public.t_letters to authenticated using (owner_id = auth.uid());
    create trigger realtime_change after insert or update on public.t_letters
      for each row execute function realtime.note_change();
  `);
});

afterAll(async () => {
  await Promise.all([ada, ben].map(({ client }) => client.removeAllChannels()));
  await sql("drop table public.t_letters");
});

/** Changes flow when the system message comes, which is later than `SUBSCRIBED`. */
async function listen(
  { client }: Reader,
  filter?: string,
  onSubscribed?: () => Promise<void>,
): Promise<Event[]> {
  const events: Event[] = [];
  const wish = { event: "*", schema: "public", table: "t_letters", filter } as const;
  await new Promise<void>((resolve, reject) => {
    client
      .channel(`letters ${crypto.randomUUID()}`)
      .on("postgres_changes", wish, (event) => events.push(event as Event))
      .on("system", {}, () => resolve())
      .subscribe((status, error) => {
        if (status === "SUBSCRIBED") void onSubscribed?.();
        else reject(error ?? new Error(status));
      });
  });
  return events;
}

async function waitFor(events: Event[], count: number): Promise<void> {
  while (events.length < count) await new Promise((resolve) => setTimeout(resolve, 10));
}

test("events reach those who may see the row", async () => {
  const adasEvents = await listen(ada);
  const roomEvents = await listen(ada, "room=eq.1");
  const bensEvents = await listen(ben);

  const letters = ada.client.from("t_letters");
  const long = "x".repeat(10_000);
  const added = await letters.insert([
    { id: 1, owner_id: ada.id, body: long, room: 1 },
    { id: 2, owner_id: ada.id, body: "second", room: 2 },
  ]);
  expect(added.error).toBeNull();
  await letters.update({ body: "changed" }).eq("id", 1);
  await ben.client.from("t_letters").insert({ id: 3, owner_id: ben.id });

  await waitFor(adasEvents, 3);
  expect(adasEvents).toMatchObject([
    { eventType: "INSERT", new: { id: 1, body: long } },
    { eventType: "INSERT", new: { id: 2 } },
    { eventType: "UPDATE", new: { id: 1, body: "changed" } },
  ]);
  await waitFor(roomEvents, 2);
  expect(roomEvents.map(({ eventType }) => eventType)).toEqual(["INSERT", "UPDATE"]);
  await waitFor(bensEvents, 1);
  expect(bensEvents).toMatchObject([{ eventType: "INSERT", new: { id: 3 } }]);
});

test("what changes between SUBSCRIBED and the system message is lost", async () => {
  const add = (id: number) => ada.client.from("t_letters").insert({ id, owner_id: ada.id });
  let events: Event[] = [];
  let wasEarly = false;
  // On a busy machine the first change may come too late to be lost.
  for (let id = 11; !wasEarly; id++) {
    let isLive = false;
    events = await listen(ada, undefined, async () => {
      await add(id);
      wasEarly = !isLive;
    });
    isLive = true;
  }

  await add(10);
  await waitFor(events, 1);
  expect(events).toMatchObject([{ new: { id: 10 } }]);
});
