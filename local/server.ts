// The backend without Expo's web server:
//   npx tsx local/server.ts [--port 54321] [--memory] [--test] [--web dist/web]
import { parseArgs } from "node:util";

import { Backend } from "./backend";
import { openSavedBackend } from "./dataFolder";
import { listSqlFiles } from "./database";
import { prepareImage } from "./image";
import { runCommand } from "./runCommand";
import { addressOf, serve } from "./serve";
import { defaultPort } from "./settings";

runCommand(async () => {
  const { values: options } = parseArgs({
    options: {
      port: { type: "string", default: String(defaultPort) },
      memory: { type: "boolean" },
      test: { type: "boolean" },
      web: { type: "string" },
    },
  });
  const backend = await openBackend(options);
  const server = await serve(backend, {
    port: Number(options.port),
    isTest: options.test,
    webFolder: options.web,
  });
  // A test run that is killed leaves no server behind.
  if (options.test) process.stdin.on("end", () => process.exit()).resume();
  console.log(`Backend: ${addressOf(server)}`);
});

/** Tests begin without any readers; otherwise there is sample data. */
async function openBackend({ memory = false, test = false }): Promise<Backend> {
  if (test) return Backend.open(await prepareImage("empty", listSqlFiles(false)));
  if (memory) return Backend.open(await prepareImage("sample", listSqlFiles(true)));
  return openSavedBackend();
}
