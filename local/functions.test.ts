/*
 * Checks the edge functions in two ways. Some tests call them through a reader's client and look
 * at the HTTP status and body; others call their code directly with a hand-made context, whose
 * stubs stand for the network and the database. The last test compares the function folders with
 * the hosted settings.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

import { askOpenLibrary } from "../supabase/functions/_shared/catalog";
import { type Context, createContext } from "../supabase/functions/_shared/context";
import { handle as sendPushes } from "../supabase/functions/send-push/handler";
import { secretKey } from "./settings";
import { addReader } from "./testing/readers";

const folder = join(__dirname, "../supabase");

test("functions answer over HTTP, in the form that the client reads", async () => {
  const { client, username, password } = await addReader();
  const invoke = (name: string, body: object) => client.functions.invoke<object>(name, { body });

  const signedIn = await invoke("sign-in-with-username", { username, password });
  expect(signedIn.data).toHaveProperty("access_token");

  const refused = await invoke("sign-in-with-username", { username, password: "wrong" });
  const answer = (refused.error as { context: Response }).context;
  expect([answer.status, await answer.json()]).toEqual([400, { error: "invalid_credentials" }]);

  // Half a surrogate pair is not valid Unicode, yet JSON can carry it as an escape. It must be
  // refused as bad input, not end in a server error.
  const unfit = await invoke("sign-in-with-username", { username, password: "half \ud83d" });
  expect((unfit.error as { context: Response }).context.status).toBe(400);

  const unknown = await invoke("no-such-function", {});
  expect((unknown.error as { context: Response }).context.status).toBe(404);
});

test("only wrong passwords from the same network keep a reader from signing in by username", async () => {
  const { client, username, password } = await addReader();
  const signIn = async (address: string, typed: string) => {
    const headers = { "cf-connecting-ip": address };
    const body = { username, password: typed };
    const { error } = await client.functions.invoke("sign-in-with-username", { headers, body });
    return error ? (error as { context: Response }).context.status : 200;
  };
  const tries = (count: number, address: string, typed: string) =>
    Promise.all(Array.from({ length: count }, () => signIn(address, typed)));

  // Twelve is more than the ten failures allowed below, which shows that successful sign-ins do
  // not use up the allowance.
  for (let count = 0; count < 12; count++) expect(await signIn("10.0.0.1", password)).toBe(200);
  // The tries run at once, so the count must hold under concurrency: ten get 400 and two get 429.
  // Sorting is needed because any of them may be the late ones.
  expect((await tries(12, "10.0.0.2", "wrong")).sort()).toEqual([...Array(10).fill(400), 429, 429]);
  // Once the allowance is used up even the right password is refused, while the other address
  // still gets in.
  expect(await signIn("10.0.0.2", password)).toBe(429);
  expect(await signIn("10.0.0.1", password)).toBe(200);

  // Odd and even hosts spell the same network differently: in the first form the double colon
  // stands for a single zero group, so 7 is the fourth group in both. Counting by the text of the
  // address would miss that.
  const oneNetwork = (host: number) =>
    host % 2 ? `2001:db8::7:0:0:0:${host}` : `2001:db8:0:7::${host}`;
  for (let host = 1; host <= 10; host++) expect(await signIn(oneNetwork(host), "wrong")).toBe(400);
  expect(await signIn(oneNetwork(11), "wrong")).toBe(429);
  // The fourth group is 8 here, so this is another network with its own count.
  expect(await signIn("2001:db8:0:8::1", password)).toBe(200);
});

test.each([
  ["named keys before the old one", { SUPABASE_SECRET_KEYS: `{"default":"${secretKey}"}` }, "old"],
  ["the old key where there is no other", {}, secretKey],
])("functions take %s", async (_, settings, oldKey) => {
  // In the first row the old key is the useless word "old", so the call succeeds only if the named
  // key wins. The second row has no named keys and must fall back.
  const { service } = createContext({
    SUPABASE_URL: process.env.EXPO_PUBLIC_SUPABASE_URL,
    SUPABASE_SERVICE_ROLE_KEY: oldKey,
    ...settings,
  });
  expect((await service.rpc("service_email_of", { p_username: "nobody" })).error).toBeNull();
});

test("Open Library is asked three times a second, and at once for a single book", async () => {
  // This also fakes the clock behind Date, so the recorded times follow the advanced timers
  // exactly. It must come before the start time is read.
  jest.useFakeTimers();
  const begin = Date.now();
  const askedAt: number[] = [];
  const fetch = () => {
    askedAt.push(Date.now() - begin);
    return Promise.resolve(Response.json({}));
  };
  const context = { settings: {}, fetch } as unknown as Context;
  const paths = [
    "/works/OL1W.json",
    "/authors/OL1A.json",
    "/search.json",
    "/isbn/1.json",
    "/a",
    "/b",
  ];
  // With three places per round, the first three paths go at 0. The ISBN takes two places and "/a"
  // the third at 1100, which leaves "/b" for 2200.
  const asked = Promise.all(paths.map((path) => askOpenLibrary(context, path)));
  await jest.advanceTimersByTimeAsync(5000);
  await asked;
  jest.useRealTimers();
  // An ISBN counts twice.
  expect(askedAt).toEqual([0, 0, 0, 1100, 1100, 2200]);
});

test("what the push service refuses is logged once, without tokens and texts", async () => {
  const log = jest.spyOn(console, "error").mockReturnValue();
  const push = { token: "secret", kind: "message", data: {}, actor_name: "Ada", place_name: null };
  // The first take yields three pushes and the next an empty batch.
  const waiting = [[push, push, push], []];
  const tickets = ["InvalidCredentials", "InvalidCredentials", "DeviceNotRegistered"].map(
    (error) => ({ status: "error", message: "secret", details: { error } }),
  );
  const context = {
    settings: {},
    requireReader: () => Promise.resolve({ id: "", email: "" }),
    service: {
      rpc: (name: string) =>
        Promise.resolve({
          data: name === "service_take_pushes" ? waiting.shift() : [],
          error: null,
        }),
    },
    fetch: () => Promise.resolve(Response.json({ data: tickets })),
  } as unknown as Context;
  const reply = await sendPushes(new Request("http://localhost"), context);
  expect(await reply.json()).toEqual({ sent: 0 });
  // Two equal refusals give one line, and the unregistered device gives none. Comparing all calls
  // exactly would also expose the word "secret", which is both the token and the ticket's message.
  expect(log.mock.calls).toEqual([["Pushes were refused:", "InvalidCredentials"]]);
  log.mockRestore();
});

test("the hosted settings name every function", () => {
  const functions = readdirSync(join(folder, "functions"), { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== "_shared")
    .map(({ name }) => name);
  const settings = readFileSync(join(folder, "config.toml"), "utf8");
  // The setting must stand directly below its heading to match, so a function that lacks it drops
  // out of the list and the comparison fails.
  const named = [...settings.matchAll(/^\[functions\.(.+)\]\nverify_jwt = false$/gm)];
  expect(named.map(([, name]) => name).sort()).toEqual(functions.sort());
});
