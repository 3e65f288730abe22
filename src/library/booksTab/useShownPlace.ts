import { useState } from "react";

import { useStore } from "@/backend/store";
import { useSearchText } from "@/ui/useSearchText";

import { booksView } from "../booksView";
import type { PlaceQuery } from "../placeBooks";
import {
  clearActiveFilter,
  DEFAULT_LIBRARY_FILTERS,
  DEFAULT_LIBRARY_PLACE,
  isGroupedByPlace,
  type LibraryFilters,
  type LibraryPlace,
} from "../places";

export type ShownPlace = ReturnType<typeof useShownPlace>;

const START = {
  place: DEFAULT_LIBRARY_PLACE as LibraryPlace,
  listId: null as string | null,
  filters: DEFAULT_LIBRARY_FILTERS,
};

/** What the reader has chosen to see: a place or list, how it is filtered, sorted, searched and drawn. */
export function useShownPlace() {
  const [chosen, setChosen] = useState(START);
  const search = useSearchText();
  const view = useStore(booksView);
  const { place, filters } = chosen;
  const question: PlaceQuery = {
    ...chosen,
    query: search.query,
    isGrouped: isGroupedByPlace(place, view, filters),
  };

  const filter = (next: LibraryFilters) => setChosen({ ...chosen, filters: next });
  return {
    ...question,
    /** All of the above that decides about the books. */
    question,
    view,
    search,
    filter,
    clearFilter: () => filter(clearActiveFilter(filters)),
    /** Another place starts without filters, but the search goes on in it. */
    show: (next: LibraryPlace, nextListId: string | null = null) =>
      setChosen({ ...START, place: next, listId: nextListId }),
  };
}
