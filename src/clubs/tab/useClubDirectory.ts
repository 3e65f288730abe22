import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import type { GenreSlug } from "@/catalog/genres";
import { usePagedList } from "@/ui/hooks";
import { useSearchText } from "@/ui/useSearchText";

import { CLUB_DIRECTORY_PAGE_SIZE, type DirectoryClub, searchClubs } from "../clubs";

export type ClubDirectoryState = ReturnType<typeof useClubDirectory>;

/** The clubs that anybody can find, by what the reader looks for. They are read when they are wanted. */
export function useClubDirectory(isWanted: boolean) {
  const { t } = useTranslation();
  const search = useSearchText();
  const [genres, setGenres] = useState<GenreSlug[]>([]);
  const clubs = usePagedList<DirectoryClub>(
    async (loaded) => {
      if (!isWanted) return { items: [], hasMore: false };
      const items = await searchClubs(search.query, loaded.length, genres);
      return { items, hasMore: items.length === CLUB_DIRECTORY_PAGE_SIZE };
    },
    (club) => club.id,
    [isWanted, search.query, genres],
    { on: "focus", fallback: t("clubs.directory.loadFailed") },
  );
  return { search, genres, setGenres, clubs };
}
