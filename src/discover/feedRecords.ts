import { type Person, toPerson } from "@/account/person";
import {
  anyNumberOf,
  type Checked,
  isFlag,
  isText,
  isWhole,
  oneOf,
  orNull,
  recordWith,
} from "@/backend/checks";
import { isRecord, isUuid, textOrNull } from "@/backend/readers";
import { type GenreSlug, isGenreSlug, orderGenres } from "@/catalog/genres";

/** The most genres that a feed can be narrowed to. */
export const GENRE_LIMIT = 10;

export type DiscoverFailureReason = "expired" | "rateLimited" | "loadFailed" | "invalid";

export class DiscoverRequestError extends Error {
  constructor(
    readonly reason: DiscoverFailureReason,
    message: string,
    options?: ErrorOptions,
  ) {
    super(message, options);
    this.name = "DiscoverRequestError";
  }
}

export function getDiscoverFailure(error: unknown): DiscoverFailureReason {
  return error instanceof DiscoverRequestError ? error.reason : "loadFailed";
}

/** A feed as the backend has ranked it for one reader. Its places stay the same while it is read. */
export interface DiscoverSession {
  id: string;
  expiresAt: string;
  candidateCount: number;
  genres: GenreSlug[];
}

const ITEM_KINDS = [
  "friend_review",
  "friend_finished",
  "friend_started",
  "club_activity",
  "because_you_liked",
  "circle_popular",
  "trending",
] as const;

/** Why a book is in the feed. */
export type DiscoverCardKind = (typeof ITEM_KINDS)[number] | "ol_trending";

export interface DiscoverCard {
  key: string;
  kind: DiscoverCardKind;
  /** Null for a book that only Open Library has. */
  workId: string | null;
  /** "/works/OL27448W", for Open Library's trending books. */
  openLibraryWorkId: string | null;
  title: string;
  authors: string[];
  coverUrl: string | null;
  genres: GenreSlug[];
  actor: Person | null;
  /** Whether the actor would recommend the book; null without a clear word. */
  recommends: boolean | null;
  body: string | null;
  /** The club, or the book that the reader liked. */
  reasonTitle: string | null;
  onWishlist: boolean;
  isFinished: boolean;
}

export interface DiscoverPage {
  cards: DiscoverCard[];
  /** Where the next page begins. */
  nextOffset: number;
}

/** A reply that breaks a rule is refused as a whole: of half a page nobody would know what is missing. */
function check(isRight: boolean): asserts isRight {
  if (!isRight) throw new DiscoverRequestError("invalid", "Invalid Discover response");
}

const areGenres = anyNumberOf(isGenreSlug);

/** Each genre once, in the order in which requests and replies name them. */
export function canonicalizeGenres(value: unknown): GenreSlug[] {
  check(areGenres(value));
  const genres = [...new Set(value)].sort();
  check(genres.length <= GENRE_LIMIT);
  return genres;
}

function isWholeBetween(value: unknown, least: number, most: number): value is number {
  return Number.isInteger(value) && Number(value) >= least && Number(value) <= most;
}

const toInstant = (value: unknown) => Date.parse(textOrNull(value) ?? "");

export function parseDiscoverSession(
  reply: unknown,
  requested: readonly GenreSlug[],
): DiscoverSession {
  check(Array.isArray(reply) && reply.length === 1);
  const row: unknown = reply[0];
  check(isRecord(row));
  const genres = canonicalizeGenres(row.genre_slugs);
  const { session_id: id, expires_at: expiresAt, candidate_count: candidateCount } = row;
  check(genres.join() === canonicalizeGenres(requested).join());
  check(isUuid(id));
  check(typeof expiresAt === "string" && !Number.isNaN(toInstant(expiresAt)));
  check(isWholeBetween(candidateCount, 0, 500));
  return { id, expiresAt, candidateCount, genres };
}

/** A page read from `offset` with at most `limit` places. It may hold fewer cards than it covers. */
export function parseDiscoverPage(
  reply: unknown,
  session: DiscoverSession,
  offset: number,
  limit: number,
): DiscoverPage {
  check(isRecord(reply));
  const { next_offset: nextOffset, has_more: hasMore, items } = reply;
  const { candidateCount } = session;
  check(reply.session_id === session.id);
  check(toInstant(reply.expires_at) === toInstant(session.expiresAt));
  check(canonicalizeGenres(reply.genre_slugs).join() === session.genres.join());
  check(isWholeBetween(nextOffset, offset, Math.min(offset + limit, candidateCount)));
  check(hasMore === nextOffset < candidateCount && (!hasMore || nextOffset > offset));
  check(Array.isArray(items) && items.length <= nextOffset - offset);

  let place = offset;
  const cards = items.map((item: unknown) => {
    check(isItem(item) && isWholeBetween(item.position, place + 1, nextOffset));
    place = item.position;
    return toCard(item);
  });
  return { cards, nextOffset };
}

const isItem = recordWith({
  position: isWhole,
  kind: oneOf(...ITEM_KINDS),
  work_id: isUuid,
  title: isText,
  authors: anyNumberOf(isText),
  cover_url: orNull(isText),
  actor_id: orNull(isUuid),
  actor_username: orNull(isText),
  actor_display_name: orNull(isText),
  actor_avatar_path: orNull(isText),
  recommends: orNull(isFlag),
  body: orNull(isText),
  reason_title: orNull(isText),
  on_wishlist: isFlag,
  is_finished: isFlag,
  genres: anyNumberOf(isText),
});

function toCard(row: Checked<typeof isItem>): DiscoverCard {
  const { actor_id: actorId, actor_username: username } = row;
  return {
    key: `${row.kind}:${row.work_id}:${actorId ?? ""}`,
    kind: row.kind,
    workId: row.work_id,
    openLibraryWorkId: null,
    title: row.title,
    authors: row.authors,
    coverUrl: row.cover_url,
    genres: orderGenres(row.genres),
    actor:
      actorId && username
        ? toPerson({
            id: actorId,
            username,
            display_name: row.actor_display_name,
            avatar_path: row.actor_avatar_path,
          })
        : null,
    recommends: row.recommends,
    body: row.body,
    reasonTitle: row.reason_title,
    onWishlist: row.on_wishlist,
    isFinished: row.is_finished,
  };
}
