import { createClient, type SupabaseClient } from "@supabase/supabase-js";

import { Refusal } from "./reply.ts";

/** What a function works with. Tests put their own in place of any part. */
export interface Context {
  /** Addresses and keys of outside services, by name. */
  settings: Record<string, string | undefined>;
  /** The backend with all rights. */
  service: SupabaseClient;
  /** The backend for a new session of whoever sent the request. */
  openVisitorClient: (request: Request) => SupabaseClient;
  fetch: typeof fetch;
  /** Whose session the request carries; refuses a request without one. */
  requireReader: (request: Request) => Promise<{ id: string; email: string }>;
}

export function createContext(settings: Record<string, string | undefined>): Context {
  const { SUPABASE_URL = "" } = settings;
  const key = readSecretKey(settings);
  const auth = { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false };
  const service = createClient(SUPABASE_URL, key, { auth });

  return {
    settings,
    service,
    openVisitorClient(request) {
      // Else the account service counts the tries of all readers as those of one. It believes the secret key only.
      const headers = { "sb-forwarded-for": addressOf(request) };
      return createClient(SUPABASE_URL, key, { auth, global: { headers } });
    },
    fetch: (...request) => fetch(...request),
    async requireReader(request) {
      const token = request.headers.get("authorization")?.replace(/^Bearer\s+/i, "");
      const { data } = token ? await service.auth.getUser(token) : { data: { user: null } };
      if (!data.user) throw new Refusal(401, "unauthorized");
      return { id: data.user.id, email: data.user.email ?? "" };
    },
  };
}

/** Projects have named keys. Older ones may still have the single key that came before. */
function readSecretKey({ SUPABASE_SECRET_KEYS, SUPABASE_SERVICE_ROLE_KEY }: Context["settings"]) {
  const keys = JSON.parse(SUPABASE_SECRET_KEYS || "{}") as Record<string, string | undefined>;
  return keys.default ?? SUPABASE_SERVICE_ROLE_KEY ?? "";
}

/**
 * Where the request comes from, as the gateway in front of hosted functions notes it: what other headers name, the
 * caller may have written. The local server has none.
 */
export function addressOf(request: Request): string {
  return request.headers.get("cf-connecting-ip") ?? "";
}

/** Whom to count tries by: a connection with IPv6 has all addresses that begin with the same four groups. */
export function networkOf(request: Request): string {
  const address = addressOf(request);
  if (!address.includes(":") || address.includes(".")) return address;

  const [start = [], end = []] = address
    .split("::")
    .map((part) => part.split(":").filter((group) => group !== ""));
  const zeros = Array<string>(Math.max(8 - start.length - end.length, 0)).fill("0");
  return [...start, ...zeros, ...end].slice(0, 4).join(":");
}
