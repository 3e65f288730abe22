import { runWithinLimit } from "./limit";
import { isRecord } from "./readers";
import { noteRequest } from "./writes";

const REQUEST_LIMIT_MS = 30_000;
/** Uploads go over slow lines, and some functions ask one outside service after the other. */
const LONGER_LIMITS_MS = { "/storage/v1/": 120_000, "/functions/v1/": 60_000 };
/**
 * What a gateway says for a backend that doesn't: the request may have arrived all the same. Our functions say it of
 * others' services, where pages are read again in vain.
 */
const UNANSWERED = [502, 503, 504];

/**
 * The backend client's `fetch`. Every request ends within its limit. One that is refused for its token
 * gets another from `renewToken` and is sent once more; requests that fail together share the renewal.
 */
export function createFetch(
  renewToken: (refused: string) => Promise<string | null>,
): typeof globalThis.fetch {
  let renewal: Promise<string | null> | null = null;

  async function answer(url: string, request: RequestInit): Promise<Response> {
    const reply = await send(url, request);
    // The account service is asked while the client holds its session, which a renewal would wait for.
    if (reply.status !== 401 || isForAccounts(url)) return reply;

    const headers = new Headers(request.headers);
    const refused = headers.get("authorization")?.replace("Bearer ", "") ?? "";
    renewal ??= renewToken(refused).finally(() => (renewal = null));
    const token = await renewal;
    if (!token) return reply;
    headers.set("authorization", `Bearer ${token}`);
    return send(url, { ...request, headers });
  }

  return (address, request = {}) => {
    const url = String(address);
    const reply = runWithinLimit(
      limitFor(url),
      (signal) => answer(url, { ...request, signal }),
      request.signal,
    );
    const answered = reply.then(({ status }) => {
      if (UNANSWERED.includes(status)) throw new Error(`Only a gateway answered: ${status}`);
    });
    noteRequest(url, request.method, answered);
    return reply;
  };
}

function limitFor(url: string): number {
  const longer = Object.entries(LONGER_LIMITS_MS).find(([path]) => url.includes(path));
  return longer ? longer[1] : REQUEST_LIMIT_MS;
}

function isForAccounts(url: string): boolean {
  return url.includes("/auth/v1/");
}

/** Reads the answer to its end, since a connection may also be lost halfway through it. */
async function send(url: string, request: RequestInit): Promise<Response> {
  const reply = await fetch(url, request);
  const text = await reply.text();
  if (isForAccounts(url)) return new Response(withOwnExpiry(text) || null, reply);
  // A new response would have to be read once more, which takes its time with long lists.
  return Object.assign(reply, {
    text: async () => text,
    json: async (): Promise<unknown> => JSON.parse(text),
  });
}

/** A session ends by the clock of this device, which may be hours away from the backend's. */
function withOwnExpiry(text: string): string {
  try {
    const session: unknown = JSON.parse(text);
    if (!isRecord(session) || typeof session.expires_in !== "number") return text;
    const expires_at = Math.floor(Date.now() / 1000) + session.expires_in;
    return JSON.stringify({ ...session, expires_at });
  } catch {
    return text;
  }
}
