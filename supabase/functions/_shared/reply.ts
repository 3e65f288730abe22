import type { Context } from "./context.ts";

export type Handler = (request: Request, context: Context) => Promise<Response>;

/** Ends a function with a code that the app reads. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
  ) {
    super(code);
  }
}

const BROWSER_HEADERS = {
  "access-control-allow-origin": "*",
  "access-control-allow-headers": "authorization, x-client-info, apikey, content-type, x-region",
};

/** Makes a function of what it answers: JSON out, a refusal as its status and code. */
export function createHandler(
  answer: (request: Request, context: Context) => Promise<unknown>,
): Handler {
  return async (request, context) => {
    if (request.method === "OPTIONS") {
      return new Response(null, { status: 204, headers: BROWSER_HEADERS });
    }
    try {
      return Response.json(await answer(request, context), { headers: BROWSER_HEADERS });
    } catch (error) {
      const isRefusal = error instanceof Refusal;
      // Only the error itself: a body or a header may hold a password.
      if (!isRefusal) console.error(error);
      return Response.json(
        { error: isRefusal ? error.code : "internal" },
        { status: isRefusal ? error.status : 500, headers: BROWSER_HEADERS },
      );
    }
  };
}

/** A zero character or half of an emoji: no service behind the functions takes them. */
const UNFIT_TEXT = /[\0\p{Surrogate}]/u;

/** The request's JSON object. */
export async function readBody(request: Request): Promise<Record<string, unknown>> {
  const body = parseJson(await request.text());
  if (typeof body !== "object" || body === null || Array.isArray(body)) {
    throw new Refusal(400, "invalid_request");
  }
  return body as Record<string, unknown>;
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text, (key, value: unknown) => {
      if (UNFIT_TEXT.test(key) || (typeof value === "string" && UNFIT_TEXT.test(value))) {
        throw new SyntaxError("Unfit text");
      }
      return value;
    });
  } catch {
    return null;
  }
}

/** A text that the request must bring. */
export function requireText(value: unknown, maxLength = 1000): string {
  if (typeof value === "string" && value.trim() !== "" && value.length <= maxLength) return value;
  throw new Refusal(400, "invalid_request");
}

/** Whether the value is a text of this form. */
export function matches(value: unknown, form: RegExp): value is string {
  return typeof value === "string" && form.test(value);
}
