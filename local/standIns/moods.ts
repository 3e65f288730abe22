import type { Service } from "../backend";

/** How an outside service can let the app down: its address then begins with the name. */
const moods: Record<string, () => Response | Promise<Response>> = {
  // Longer than anybody waits for an answer.
  slow: () => new Promise((resolve) => setTimeout(() => resolve(Response.json({})), 15_000)),
  empty: () => Response.json({}),
  malformed: () => new Response('{"docs": [{"title"', { headers: { "content-type": "text/json" } }),
  failing: () => Response.json({ error: "Busy" }, { status: 503 }),
};

/** `/local/open-library/failing/search.json` fails, whatever is asked. */
export function withMoods(
  answer: (request: Request, path: string) => Response | Promise<Response>,
): Service {
  return async (_backend, request, path) => {
    const mood = moods[path.split("/")[0] ?? ""];
    return mood ? mood() : answer(request, path);
  };
}
