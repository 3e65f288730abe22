import {
  type ArgumentsOf,
  callRpc,
  dataOf,
  type ProcedureName,
  requireUserId,
} from "@/backend/calls";
import { supabase } from "@/backend/client";
import { type GenreSlug, isGenreSlug } from "@/catalog/genres";

import {
  canonicalizeGenres,
  type DiscoverFailureReason,
  type DiscoverPage,
  DiscoverRequestError,
  type DiscoverSession,
  parseDiscoverPage,
  parseDiscoverSession,
} from "./feedRecords";

export const FEED_PAGE_SIZE = 20;
export const SEEN_BATCH_LIMIT = 50;

const REFUSALS: Record<string, DiscoverFailureReason> = {
  "Feed expired or unavailable": "expired",
  "Please wait before refreshing again": "rateLimited",
};

async function callFeed<Name extends ProcedureName>(name: Name, args: ArgumentsOf<Name>) {
  try {
    return await callRpc(name, args);
  } catch (failure) {
    const message = failure instanceof Error ? failure.message : "";
    const reason = REFUSALS[message] ?? "loadFailed";
    throw new DiscoverRequestError(reason, message, { cause: failure });
  }
}

export interface StartedSession {
  session: DiscoverSession;
  firstPage: DiscoverPage;
}

/** Has a new feed ranked. Its first page comes with it. */
export async function startDiscoverSession(genres: readonly GenreSlug[]): Promise<StartedSession> {
  const wanted = canonicalizeGenres(genres);
  const reply = await callFeed("start_discover_session", { p_genre_slugs: wanted });
  const session = parseDiscoverSession(reply, wanted);
  const firstPage = parseDiscoverPage(reply[0]?.first_page, session, 0, FEED_PAGE_SIZE);
  return { session, firstPage };
}

export async function getDiscoverSessionPage(
  session: DiscoverSession,
  offset: number,
  limit = FEED_PAGE_SIZE,
): Promise<DiscoverPage> {
  const place = { p_session_id: session.id, p_limit: limit, p_offset: offset };
  const reply = await callFeed("get_discover_session_page", place);
  return parseDiscoverPage(reply, session, offset, limit);
}

/** Tells which books the reader has had before their eyes: the next feed begins with others. */
export async function markDiscoverSeen(
  sessionId: string,
  workIds: readonly string[],
): Promise<void> {
  if (workIds.length > SEEN_BATCH_LIMIT) {
    throw new DiscoverRequestError("invalid", "Invalid seen books");
  }
  if (workIds.length === 0) return;
  const books = { p_session_id: sessionId, p_work_ids: [...new Set(workIds)] };
  await callFeed("mark_discover_seen", books);
}

/** The genres to choose from, those with the most books first. */
export async function getDiscoverGenres(): Promise<GenreSlug[]> {
  const rows = await callRpc("get_book_genres").catch(() => callFeed("get_discover_genres", {}));
  if (!Array.isArray(rows)) throw new DiscoverRequestError("invalid", "Invalid Discover genres");
  return [...new Set(rows.map((row) => row.slug).filter(isGenreSlug))];
}

export interface DiscoverHints {
  /** Has friends, or follows somebody. */
  hasCircle: boolean;
  /** Has finished a book, or rated one highly. */
  hasLikes: boolean;
}

export async function getDiscoverHints(): Promise<DiscoverHints> {
  const [row] = await callRpc("get_discover_hints");
  return { hasCircle: row?.has_circle ?? false, hasLikes: row?.has_likes ?? false };
}

export async function markNotInterested(workId: string): Promise<void> {
  const row = { user_id: await requireUserId(), work_id: workId };
  const options = { onConflict: "user_id,work_id", ignoreDuplicates: true };
  dataOf(await supabase.from("not_interested").upsert(row, options));
}

export async function undoNotInterested(workId: string): Promise<void> {
  const row = { user_id: await requireUserId(), work_id: workId };
  dataOf(await supabase.from("not_interested").delete().match(row));
}
