import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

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

test("the hosted settings name every function", () => {
  const functions = readdirSync(join(folder, "functions"), { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== "_shared")
    .map(({ name }) => name);
  const settings = readFileSync(join(folder, "config.toml"), "utf8");
  const named = [...settings.matchAll(/^\[functions\.(.+)\]\nverify_jwt = false$/gm)];
  expect(named.map(([, name]) => name).sort()).toEqual(functions.sort());
});
