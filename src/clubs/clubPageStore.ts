import { createStore } from "@/backend/store";

export interface ClubPageSnapshot<Data> {
  /** Undefined until the first answer; null when there is nothing that this reader may see. */
  data: Data | null | undefined;
  isLoading: boolean;
  /** Why the last load failed; earlier data stay. */
  loadError: unknown;
  /** A change was saved, but what it led to couldn't be read. */
  isSavedRefreshFailed: boolean;
}

const EMPTY = {
  data: undefined,
  isLoading: false,
  loadError: null,
  isSavedRefreshFailed: false,
};

/** Holds what one page shows of a club, while that page is in use and no longer. */
export function createClubPageStore<Data>(load: () => Promise<Data | null>) {
  const store = createStore<ClubPageSnapshot<Data>>(EMPTY);
  let isActive = false;
  let generation = 0;

  return {
    getSnapshot: store.get,
    subscribe: store.subscribe,
    activate() {
      isActive = true;
    },
    deactivate() {
      isActive = false;
      generation += 1;
      store.set(EMPTY);
    },
    /**
     * Never fails: what went wrong stands in the snapshot. After a return to the app nothing tells of a failure while
     * there is something to show.
     */
    async refresh(after?: "save" | "return"): Promise<void> {
      if (!isActive) return;
      const run = (generation += 1);
      const publish = (changes: Partial<ClubPageSnapshot<Data>>) => {
        if (run === generation) store.set({ ...EMPTY, data: store.get().data, ...changes });
      };
      const isQuiet = after === "return" && Boolean(store.get().data);
      if (!isQuiet) publish({ isLoading: true });
      await load().then(
        (data) => publish({ data }),
        (loadError: unknown) => {
          if (isQuiet) publish({ ...store.get(), isLoading: false });
          else publish(after === "save" ? { isSavedRefreshFailed: true } : { loadError });
        },
      );
    },
  };
}
