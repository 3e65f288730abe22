// The backend without Expo's web server:
//   npx tsx local/server.ts [--port 54321] [--web dist/web] [--memory [--empty]] [--test]
// --memory keeps nothing, --empty leaves out the sample data, and --test lets tests run SQL.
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
      empty: { type: "boolean" },
      test: { type: "boolean" },
      web: { type: "string" },
      "until-input-ends": { type: "boolean" },
    },
  });
  const backend = await openBackend(options);
  const server = await serve(backend, {
    port: Number(options.port),
    isTest: options.test,
    webFolder: options.web,
  });
  // A test run that is killed leaves no server behind.
  if (options["until-input-ends"]) process.stdin.on("end", () => process.exit()).resume();
  console.log(`Backend: ${addressOf(server)}`);
});

async function openBackend({ memory = false, empty = false }): Promise<Backend> {
  if (!memory) return openSavedBackend();
  return Backend.open(await prepareImage(empty ? "empty" : "sample", listSqlFiles(!empty)));
}
