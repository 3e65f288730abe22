import "./webSocket";

import { existsSync } from "node:fs";
import { join } from "node:path";

import { createContext } from "../supabase/functions/_shared/context";
import type { Handler } from "../supabase/functions/_shared/reply";
import type { Backend } from "./backend";
import { projectFolder } from "./database";
import { json } from "./http";
import { secretKey } from "./settings";

/** `/functions/v1/<name>`, whatever follows the name */
export async function answerFunction(
  backend: Backend,
  request: Request,
  path: string,
): Promise<Response> {
  const name = /^[a-z][a-z0-9-]*/.exec(path)?.[0] ?? "";
  const handler = join(projectFolder, "supabase/functions", name, "handler.ts");
  if (!name || !existsSync(handler)) return json({ error: "unknown_function" }, 404);

  try {
    const { handle } = (await import(handler)) as { handle: Handler };
    return await handle(request, createContext(settingsFor(backend, request)));
  } catch (error) {
    // Never the request: its body or headers may hold a password.
    console.error(`Function ${name}:`, error instanceof Error ? error.stack : error);
    return json({ error: "internal" }, 500);
  }
}

/** Functions reach the backend over HTTP, like hosted ones. */
function settingsFor(backend: Backend, request: Request): Record<string, string | undefined> {
  const { origin } = new URL(request.url);
  return {
    // This server plays the outside services too: a local run sends nothing outside.
    OPEN_LIBRARY_URL: `${origin}/local/open-library`,
    OPEN_LIBRARY_COVERS_URL: `${origin}/local/open-library`,
    OPEN_LIBRARY_RATE: "1000",
    ISBNDB_URL: `${origin}/local/isbndb`,
    ISBNDB_KEY: "local",
    DICTIONARY_URL: `${origin}/local/dictionary`,
    DICTIONARY_ENGLISH_KEY: "local",
    DICTIONARY_SPANISH_KEY: "local",
    PUSH_URL: `${origin}/local/push`,
    ...process.env,
    ...backend.functionSettings,
    SUPABASE_URL: origin,
    SUPABASE_SECRET_KEYS: JSON.stringify({ default: secretKey }),
  };
}
