import { createStore } from "@/backend/store";
import type { GenreSlug } from "@/catalog/genres";

import { FEED_PAGE_SIZE, type StartedSession } from "./feed";
import { withoutRepeats } from "./feedCards";
import {
  type DiscoverCard,
  type DiscoverFailureReason,
  type DiscoverPage,
  type DiscoverSession,
  getDiscoverFailure,
} from "./feedRecords";

/** The most places that are read again at once. */
const REREAD_PAGE_SIZE = 100;

export interface DiscoverFeed {
  session: DiscoverSession | null;
  /** Null while nothing has been loaded. */
  cards: DiscoverCard[] | null;
  genres: GenreSlug[];
  /** How many places of the session have been read. */
  nextOffset: number;
  /** Open Library's trending books end a feed that isn't narrowed to genres. */
  isTrendingRead: boolean;
  isRefreshing: boolean;
  isLoadingMore: boolean;
  isRevalidating: boolean;
  failure: DiscoverFailureReason | null;
  /** The next page couldn't be had. What is there stays, and its end says so. */
  hasMoreFailed: boolean;
}

interface FeedSource {
  start: (genres: readonly GenreSlug[]) => Promise<StartedSession>;
  readPage: (session: DiscoverSession, offset: number, limit: number) => Promise<DiscoverPage>;
  readTrending: () => Promise<DiscoverCard[]>;
}

type CardChange = (cards: DiscoverCard[]) => DiscoverCard[];
type LoadedFeed = Pick<DiscoverFeed, "nextOffset" | "isTrendingRead"> & { cards: DiscoverCard[] };

const IDLE = { isRefreshing: false, isLoadingMore: false, isRevalidating: false };
const EMPTY: DiscoverFeed = {
  session: null,
  cards: null,
  genres: [],
  nextOffset: 0,
  isTrendingRead: false,
  failure: null,
  hasMoreFailed: false,
  ...IDLE,
};

export function hasMoreCards({ session, nextOffset, isTrendingRead }: DiscoverFeed): boolean {
  if (!session) return false;
  return nextOffset < session.candidateCount || (session.genres.length === 0 && !isTrendingRead);
}

/** Holds one reader's feed. Its operations never fail: what went wrong stands in the feed. */
export function createSessionFeed({ start, readPage, readTrending }: FeedSource) {
  const store = createStore(EMPTY);
  const change = (changes: Partial<DiscoverFeed>) => store.set({ ...store.get(), ...changes });
  let newestRun = 0;
  let changesMeanwhile: CardChange[] = [];
  /** What a refresh goes back to when it fails, however often it is begun anew. */
  let earlier = EMPTY;
  /** Of the refresh that came last. When it failed, the feed shown may have others. */
  let askedGenres: readonly GenreSlug[] = [];
  /** The list asks for its next page only once. */
  let isMoreAwaited = false;

  /** Runs one reading at a time: what an older one still brings is thrown away. */
  async function run(
    begin: Partial<DiscoverFeed>,
    read: () => Promise<Partial<DiscoverFeed>>,
  ): Promise<void> {
    const ownRun = ++newestRun;
    changesMeanwhile = [];
    change({ ...IDLE, ...begin });
    const result = await read().catch((error: unknown) => toFailure(getDiscoverFailure(error)));
    if (ownRun !== newestRun) return;

    // The answer may not know yet what the reader did to a card while it was on its way.
    const cards = result.cards && changesMeanwhile.reduce((all, one) => one(all), result.cards);
    change({ ...result, ...(cards && { cards }), ...IDLE });
  }

  /** Without a connection the reader keeps what is there. */
  function toFailure(failure: DiscoverFailureReason): Partial<DiscoverFeed> {
    if (failure === "loadFailed" && store.get().cards?.length) return { failure };
    return { failure, cards: [], ...(failure === "expired" && { session: null }) };
  }

  /** Adds what comes next. Pages whose books are all hidden by now are passed over. */
  async function readOn(session: DiscoverSession, loaded: LoadedFeed): Promise<LoadedFeed> {
    let { nextOffset } = loaded;
    while (nextOffset < session.candidateCount) {
      const page = await readPage(session, nextOffset, FEED_PAGE_SIZE);
      nextOffset = page.nextOffset;
      if (page.cards.length > 0) {
        return { ...loaded, nextOffset, cards: [...loaded.cards, ...page.cards] };
      }
    }
    if (session.genres.length > 0 || loaded.isTrendingRead) return { ...loaded, nextOffset };
    return { nextOffset, isTrendingRead: true, cards: await addTrending(loaded.cards) };
  }

  /** Books that only add to others may be missing. Those that are there already stay. */
  async function addTrending(cards: DiscoverCard[]): Promise<DiscoverCard[]> {
    const trending = await readTrending().catch((error: unknown) => {
      const known = store.get().cards?.filter(({ kind }) => kind === "ol_trending") ?? [];
      if (cards.length + known.length > 0) return known;
      throw error;
    });
    return [...cards, ...withoutRepeats(cards, trending)];
  }

  async function loadMore(): Promise<void> {
    const feed = store.get();
    isMoreAwaited = feed.isRevalidating;
    const { session, cards, nextOffset, isTrendingRead, failure } = feed;
    const isBusy = feed.isRefreshing || feed.isLoadingMore || feed.isRevalidating;
    if (!session || isBusy || !hasMoreCards(feed) || failure === "invalid") return;
    const begin = { isLoadingMore: true, hasMoreFailed: false };
    await run({ ...begin, failure: failure === "loadFailed" ? null : failure }, async () => {
      try {
        return await readOn(session, { cards: cards ?? [], nextOffset, isTrendingRead });
      } catch (error) {
        if (!cards?.length || getDiscoverFailure(error) !== "loadFailed") throw error;
        return { hasMoreFailed: true };
      }
    });
  }

  return {
    get: store.get,
    set: store.set,
    subscribe: store.subscribe,

    /** Begins a new feed. When there is none to be had, the reader gets the one before back. */
    refresh(genres?: readonly GenreSlug[]): Promise<void> {
      const shown = store.get();
      if (!shown.isRefreshing) earlier = shown;
      const wanted = [...new Set(genres ?? (shown.failure ? askedGenres : shown.genres))].sort();
      askedGenres = wanted;
      return run({ ...EMPTY, genres: wanted, isRefreshing: true }, async () => {
        try {
          const { session, firstPage } = await start(wanted);
          const first = { ...firstPage, isTrendingRead: false };
          return {
            session,
            ...(first.cards.length > 0 ? first : await readOn(session, first)),
          };
        } catch (error) {
          const failure = getDiscoverFailure(error);
          const isPassing = failure === "rateLimited" || failure === "loadFailed";
          if (isPassing && earlier.session) return { ...earlier, failure };
          throw error;
        }
      });
    },

    loadMore,

    /** Reads again all that is loaded, since it may have changed elsewhere. */
    async revalidate(): Promise<void> {
      const { session, nextOffset, isTrendingRead, isRefreshing, isLoadingMore } = store.get();
      if (!session || isRefreshing) return;
      askedGenres = session.genres;
      isMoreAwaited ||= isLoadingMore;
      await run({ isRevalidating: true, failure: null }, async () => {
        const cards: DiscoverCard[] = [];
        for (let offset = 0; offset < nextOffset;) {
          const limit = Math.min(REREAD_PAGE_SIZE, nextOffset - offset);
          const page = await readPage(session, offset, limit);
          cards.push(...page.cards);
          offset = page.nextOffset;
        }
        return { cards: isTrendingRead ? await addTrending(cards) : cards };
      });
      if (isMoreAwaited) await loadMore();
    },

    /** The backend no longer has this feed. */
    expire(): void {
      newestRun += 1;
      change({ ...IDLE, ...toFailure("expired") });
    },

    /** Forgets everything, as when the reader signs out. */
    clear(): void {
      newestRun += 1;
      store.set(EMPTY);
    },

    updateCards(update: CardChange): void {
      changesMeanwhile.push(update);
      const { cards } = store.get();
      if (cards) change({ cards: update(cards) });
    },
  };
}

export type SessionFeed = ReturnType<typeof createSessionFeed>;
