import { useTranslation } from "@/backend/i18n";
import { getBookListsOf } from "@/library/bookLists";
import { getFavoriteBooksOf } from "@/library/favorites";
import { getReadingStats } from "@/stats/stats";
import { useLoad, useWaitForPart } from "@/ui/hooks";
import { useToday } from "@/ui/now";

import { getFeaturedList, getProfileContent, type ProfileAccess } from "./profileContent";
import { DEFAULT_PROFILE_SECTIONS, getProfileSections } from "./profileSections";

/** Of the favourites, whose row shows so many covers. */
export const COVERS_SHOWN = 3;

/**
 * Everything below a profile's head. Each part is read apart: one that fails doesn't take the others
 * with it. All of them show together, so that none pushes away what is being read. `isHeadLate` says
 * that something above them is still on its way.
 */
export function useProfileContent(access: ProfileAccess, isHeadLate: boolean) {
  const { t } = useTranslation();
  const { id, canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves } = access;
  // Other rights mean other content: what was shown before goes at once.
  const rights = [canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves];
  const content = useLoad(() => getProfileContent(access), [id, ...rights], {
    on: "focus",
    fallback: t("profile.loadFailed"),
  });
  const sections = useLoad(() => getProfileSections(id), [id], { on: "focus" });
  const listId = sections.data?.featuredListId ?? null;
  const featuredList = useLoad(async () => listId && getFeaturedList(listId), [listId], {
    on: "focus",
  });
  const lists = useLoad(() => getBookListsOf(id), [id], { on: "focus" });
  const favorites = useLoad(() => getFavoriteBooksOf(id, 0, COVERS_SHOWN), [id], { on: "focus" });
  const year = useLoad(() => getReadingStats(id), [id], {
    on: "focus",
    refresh: useToday(),
  });

  const isMissing = (part: { data?: unknown; isLoading: boolean }) =>
    part.data === undefined && part.isLoading;
  const areBooksMissing = isMissing(content);
  const isPartLate = isHeadLate || [sections, featuredList, lists, favorites, year].some(isMissing);
  const isWaiting = useWaitForPart(isPartLate, !areBooksMissing);
  return {
    content,
    sections: sections.data ?? DEFAULT_PROFILE_SECTIONS,
    featuredList: featuredList.data || null,
    lists: lists.data ?? [],
    favorites: favorites.data ?? { books: [], total: 0 },
    /** Null when it isn't for the viewer, or couldn't be read. */
    year: year.error === null ? (year.data ?? null) : null,
    isAwaited: areBooksMissing || isWaiting,
  };
}
