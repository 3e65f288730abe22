import { createClient, type SupabaseClient } from "@supabase/supabase-js";

import { Refusal } from "./reply.ts";

/** What a function works with. Tests put their own in place of any part. */
export interface Context {
  /** Addresses and keys of outside services, by name. */
  settings: Record<string, string | undefined>;
  /** The backend with all rights. */
  service: SupabaseClient;
  /** The backend as a visitor sees it, for a new session. */
  openVisitorClient: () => SupabaseClient;
  fetch: typeof fetch;
  /** Whose session the request carries; refuses a request without one. */
  requireReader: (request: Request) => Promise<{ id: string; email: string }>;
}

export function createContext(settings: Record<string, string | undefined>): Context {
  const { SUPABASE_URL = "", SUPABASE_ANON_KEY = "", SUPABASE_SERVICE_ROLE_KEY = "" } = settings;
  const auth = { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false };
  const service = createClient(SUPABASE_URL, SUPABASE_SERVICE_ROLE_KEY, { auth });

  return {
    settings,
    service,
    openVisitorClient: () => createClient(SUPABASE_URL, SUPABASE_ANON_KEY, { auth }),
    fetch: (...request) => fetch(...request),
    async requireReader(request) {
      const token = request.headers.get("authorization")?.replace(/^Bearer\s+/i, "");
      const { data } = token ? await service.auth.getUser(token) : { data: { user: null } };
      if (!data.user) throw new Refusal(401, "unauthorized");
      return { id: data.user.id, email: data.user.email ?? "" };
    },
  };
}
