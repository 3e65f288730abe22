// `npm start`: the app and its backend, on the usual ports or on others:
//   npm start -- --port 8081 --backend-port 54321
import { type ChildProcess, spawn } from "node:child_process";
import { createServer } from "node:net";
import { join } from "node:path";
import { parseArgs } from "node:util";

import type { Backend } from "./backend";
import { openSavedBackend } from "./dataFolder";
import { projectFolder } from "./database";
import { runCommand } from "./runCommand";
import { addressOf, serve } from "./serve";
import { defaultPort, publishableKey } from "./settings";

/** Of every reader in supabase/seed.sql. */
const samplePassword = "reading-lamp";

// The backend has to listen before Expo starts, because its address, with the port that was really
// found, goes into Expo's environment.
runCommand(async () => {
  const { values: chosen } = parseArgs({
    options: { port: { type: "string" }, "backend-port": { type: "string" } },
  });
  console.log("Starting the backend. The first time this takes a minute.");
  const backend = await openSavedBackend();
  const port = await findPort(chosen["backend-port"], defaultPort);
  const backendUrl = addressOf(await serve(backend, { port }));

  const webPort = await findPort(chosen.port, 8081);
  const expo = startExpo(backendUrl, webPort);
  // With these handlers a signal no longer ends this process by itself. It is passed on to Expo,
  // whose exit then closes the database below.
  for (const signal of ["SIGINT", "SIGTERM"] as const) process.on(signal, () => expo.kill(signal));
  expo.on("exit", (code) => {
    // The process ends even if closing the database fails. The code is null when a signal ended
    // Expo, and that counts as 0.
    void backend.database.close().finally(() => process.exit(code ?? 0));
  });

  // Should Expo stop before it is ready, the exit handler above ends the process and with it this
  // wait.
  await waitForExpo(webPort);
  console.log(`
Quillmere   http://localhost:${webPort}
Accounts    ${(await listSampleAccounts(backend)).join(", ") || "none left from the sample data"}
Password    ${samplePassword}
E-mail      ${backendUrl}/local/mail shows the codes that sign-up and recovery send
`);
});

/** The chosen port, which must be free, or the first free one from the usual one on. */
async function findPort(chosen: string | undefined, usual: number): Promise<number> {
  const port = Number(chosen ?? usual);
  try {
    await tryPort(port);
    return port;
  } catch (error) {
    // A port that was asked for is never swapped for another: its error goes to the caller. Only
    // the usual one moves on, so if 8081 is taken, 8082 is tried, then 8083.
    if (chosen || (error as { code?: string }).code !== "EADDRINUSE") throw error;
    console.log(`Port ${port} is in use by another program: trying the next one.`);
    return findPort(undefined, port + 1);
  }
}

async function tryPort(port: number): Promise<void> {
  const probe = createServer();
  await new Promise<void>((resolve, reject) => {
    probe.once("error", reject).listen(port, resolve);
  });
  // The probe must be closed before the port is reported free, or it would itself be in the way of
  // the real server.
  await new Promise((resolve) => probe.close(resolve));
}

function startExpo(backendUrl: string, webPort: number): ChildProcess {
  const command = join(projectFolder, "node_modules/expo/bin/cli");
  // Order matters in the environment: the two Open Library addresses stand before process.env, so
  // the shell may replace them, while the values after it win over whatever the shell has set.
  return spawn(process.execPath, [command, "start", "--web", "--port", String(webPort)], {
    cwd: projectFolder,
    stdio: "inherit",
    env: {
      EXPO_PUBLIC_OPEN_LIBRARY_URL: `${backendUrl}/local/open-library`,
      EXPO_PUBLIC_OPEN_LIBRARY_COVERS_URL: `${backendUrl}/local/open-library`,
      ...process.env,
      EXPO_OFFLINE: "1",
      EXPO_PUBLIC_SUPABASE_URL: backendUrl,
      EXPO_PUBLIC_SUPABASE_PUBLISHABLE_KEY: publishableKey,
    },
  });
}

async function waitForExpo(webPort: number): Promise<void> {
  // As long as nothing listens on the port, fetch rejects, and that counts as not ready rather
  // than as an error.
  const isReady = () =>
    fetch(`http://localhost:${webPort}/status`).then(
      (response) => response.ok,
      () => false,
    );
  while (!(await isReady())) await new Promise((resolve) => setTimeout(resolve, 500));
}

/** Readers who still sign in with the sample password. */
async function listSampleAccounts(backend: Backend): Promise<string[]> {
  // Hashing the sample password with the stored hash as salt gives that same hash only if the
  // password fits. The limit applies first, so at most the twelve oldest accounts are tried.
  const { rows } = await backend.database.query<{ email: string }>(
    `select email from (select * from auth.users order by created_at, email limit 12) first
     where encrypted_password = extensions.crypt($1, encrypted_password)`,
    [samplePassword],
  );
  return rows.map(({ email }) => email);
}
