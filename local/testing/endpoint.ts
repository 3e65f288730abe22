import type { Backend } from "../backend";
import { json, Refusal } from "../http";

/** `/local/test/...`: what tests arrange and look at as the owner. Served to tests only. */
export async function answerTest(
  backend: Backend,
  request: Request,
  path: string,
): Promise<Response> {
  switch (path) {
    case "ready":
      return json("ready");
    case "fresh":
      await backend.startAfresh();
      return json("ready");
    case "real-postgres": {
      const { openRealPostgres } = await import("./realPostgres");
      await backend.changeTo(await openRealPostgres());
      return json("ready");
    }
    case "settings":
      backend.functionSettings = (await request.json()) as Record<string, string>;
      return json("ready");
    case "sql":
      return json(await runSql(backend, await request.text()));
    default:
      throw new Refusal(404, { message: "Nothing is served at this address" });
  }
}

async function runSql(backend: Backend, body: string): Promise<unknown> {
  const { text, values } = JSON.parse(body) as { text: string; values: unknown[] };
  try {
    if (values.length > 0) return (await backend.database.query(text, values)).rows;
    return (await backend.database.exec(text)).at(-1)?.rows ?? [];
  } catch (error) {
    throw new Refusal(400, { message: error instanceof Error ? error.message : String(error) });
  } finally {
    if (/\b(create|alter|drop)\b/i.test(text)) backend.forgetCatalog();
  }
}
