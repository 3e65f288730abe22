import { spawn } from "node:child_process";
import type { Socket } from "node:net";
import { join } from "node:path";

export const backendUrl = process.env.EXPO_PUBLIC_SUPABASE_URL ?? "";

/** Starts this Jest worker's backend, if it isn't there, and forgets what an earlier test file left in it. */
export async function startBackend(): Promise<void> {
  if (!(await isReady())) await startServer();
  // Also after a start: on a busy machine a backend that is there may have missed the question.
  await startAfresh();
}

async function startServer(): Promise<void> {
  const root = join(__dirname, "../..");
  const options = ["--test", "--memory", "--empty", "--until-input-ends"];
  const server = spawn(
    process.execPath,
    [
      "--import",
      "tsx",
      join(root, "local/server.ts"),
      "--port",
      new URL(backendUrl).port,
      ...options,
    ],
    {
      cwd: root,
      env: { ...process.env, LOCAL_PASSWORD_ROUNDS: "4" },
      stdio: ["pipe", "ignore", "pipe"],
    },
  );
  let errors = "";
  server.stderr.on("data", (chunk: Buffer) => (errors += chunk.toString()));
  const deadline = Date.now() + 50_000;
  while (!(await isReady())) {
    if (server.exitCode !== null || Date.now() > deadline) {
      server.kill();
      throw new Error(`The backend did not start. ${errors}`);
    }
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  // It ends when this worker does, and keeps it from nothing.
  server.unref();
  for (const stream of [server.stdin, server.stderr]) (stream as Socket).unref();
}

async function isReady(): Promise<boolean> {
  return fetch(`${backendUrl}/local/test/ready`).then(
    (response) => response.ok,
    () => false,
  );
}

/** Runs SQL as the owner of the database, to arrange data and to look at it. */
export async function sql<Row = Record<string, unknown>>(
  text: string,
  values: unknown[] = [],
): Promise<Row[]> {
  return post("sql", { text, values });
}

/** Puts the database back into its first state, without readers. */
export async function startAfresh(): Promise<void> {
  await post("fresh", {});
}

/** Goes on with a Postgres that has many connections, in its first state, until the next test file. */
export async function takeRealPostgres(): Promise<void> {
  await post("real-postgres", {});
}

/** Settings of the edge functions from now on, such as the addresses of outside services. */
export async function setFunctionSettings(settings: Record<string, string>): Promise<void> {
  await post("settings", settings);
}

async function post<Reply>(path: string, body: object): Promise<Reply> {
  const response = await fetch(`${backendUrl}/local/test/${path}`, {
    method: "POST",
    body: JSON.stringify(body),
  });
  const reply = (await response.json()) as Reply & { message?: string };
  if (!response.ok) throw new Error(reply.message);
  return reply;
}
