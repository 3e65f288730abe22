import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

import { createContext } from "../supabase/functions/_shared/context";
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

  for (let count = 0; count < 12; count++) expect(await signIn("10.0.0.1", password)).toBe(200);
  expect((await tries(12, "10.0.0.2", "wrong")).sort()).toEqual([...Array(10).fill(400), 429, 429]);
  expect(await signIn("10.0.0.2", password)).toBe(429);
  expect(await signIn("10.0.0.1", password)).toBe(200);

  const oneNetwork = (host: number) =>
    host % 2 ? `2001:db8::7:0:0:0:${host}` : `2001:db8:0:7::${host}`;
  for (let host = 1; host <= 10; host++) expect(await signIn(oneNetwork(host), "wrong")).toBe(400);
  expect(await signIn(oneNetwork(11), "wrong")).toBe(429);
  expect(await signIn("2001:db8:0:8::1", password)).toBe(200);
});

test.each([
  ["named keys before the old one", { SUPABASE_SECRET_KEYS: `{"default":"${secretKey}"}` }, "old"],
  ["the old key where there is no other", {}, secretKey],
])("functions take %s", async (_, settings, oldKey) => {
  const { service } = createContext({
    SUPABASE_URL: process.env.EXPO_PUBLIC_SUPABASE_URL,
    SUPABASE_SERVICE_ROLE_KEY: oldKey,
    ...settings,
  });
  expect((await service.rpc("service_email_of", { p_username: "nobody" })).error).toBeNull();
});

test("the hosted settings name every function", () => {
  const functions = readdirSync(join(folder, "functions"), { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== "_shared")
    .map(({ name }) => name);
  const settings = readFileSync(join(folder, "config.toml"), "utf8");
  const named = [...settings.matchAll(/^\[functions\.(.+)\]\nverify_jwt = false$/gm)];
  expect(named.map(([, name]) => name).sort()).toEqual(functions.sort());
});
