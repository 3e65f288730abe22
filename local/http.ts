import type { IncomingMessage, ServerResponse } from "node:http";

const MOST_BYTES = 20 * 1024 * 1024;
/** Gateways refuse addresses of more than 8,000 characters; a hosted project's name has 40. */
const LONGEST_PATH = 7960;
const METHODS = ["GET", "HEAD", "POST", "PUT", "PATCH", "DELETE", "OPTIONS"];
/** Thousands of brackets within each other break the embedded database. */
const DEEPEST_JSON = 500;

/** Thrown wherever a request cannot be served. Each service has a form of its own for the body. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: object,
    options?: ErrorOptions,
  ) {
    super(JSON.stringify(body), options);
  }
}

export function json(body: unknown, status = 200): Response {
  return Response.json(body, { status });
}

export function parseJson(text: string): unknown {
  const value: unknown = JSON.parse(text);
  let level = [value];
  for (let depth = 0; level.length > 0; depth++) {
    if (depth > DEEPEST_JSON) throw new SyntaxError("The JSON is nested too deeply");
    level = level.flatMap((one): unknown[] =>
      typeof one === "object" && one !== null ? Object.values(one) : [],
    );
  }
  return value;
}

/** The request as the standard object that also edge functions get. */
export async function toRequest(incoming: IncomingMessage): Promise<Request> {
  const { method = "GET", headers, url = "" } = incoming;
  if (!url.startsWith("/")) throw new Refusal(400, { message: "The address is malformed" });
  if (url.length > LONGEST_PATH) throw new Refusal(414, { message: "The address is too long" });
  if (!METHODS.includes(method)) throw new Refusal(405, { message: "Unsupported HTTP method" });
  const hasBody = method !== "GET" && method !== "HEAD";
  return new Request(`http://127.0.0.1:${incoming.socket.localPort}${url}`, {
    method,
    headers: Object.entries(headers).flatMap(([name, value]): [string, string][] =>
      value === undefined ? [] : [[name, Array.isArray(value) ? value.join(", ") : value]],
    ),
    body: hasBody ? await readBody(incoming) : undefined,
  });
}

async function readBody(incoming: IncomingMessage): Promise<Blob> {
  const chunks: Buffer<ArrayBuffer>[] = [];
  let size = 0;
  // The stream stays open after a refusal, so that the answer still gets out.
  for await (const piece of incoming.iterator({ destroyOnReturn: false })) {
    const chunk = piece as Buffer<ArrayBuffer>;
    size += chunk.length;
    if (size > MOST_BYTES) throw new Refusal(413, { message: "The request is too long" });
    chunks.push(chunk);
  }
  return new Blob(chunks);
}

export async function send(
  response: Response,
  incoming: IncomingMessage,
  outgoing: ServerResponse,
): Promise<void> {
  const body = Buffer.from(await response.arrayBuffer());
  const headers = { ...browserHeaders(incoming), ...Object.fromEntries(response.headers) };
  // What was not read would be taken for the next request.
  if (!incoming.complete) headers.connection = "close";
  outgoing.writeHead(response.status, headers).end(body);
}

export function browserHeaders(incoming: IncomingMessage): Record<string, string> {
  return {
    "access-control-allow-origin": "*",
    "access-control-allow-headers": incoming.headers["access-control-request-headers"] ?? "*",
    "access-control-allow-methods": METHODS.join(", "),
    "access-control-expose-headers": "content-range, x-supabase-api-version",
  };
}
