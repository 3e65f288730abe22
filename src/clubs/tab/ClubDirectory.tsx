import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GenreSelector } from "@/discover/GenreSelector";
import { IconButton } from "@/ui/IconButton";
import { PagedList } from "@/ui/PagedList";
import { SearchField } from "@/ui/SearchField";
import { Spacing } from "@/ui/theme";

import type { DirectoryClub } from "../clubs";
import { DirectoryClubCard } from "./DirectoryClubCard";
import type { ClubDirectoryState } from "./useClubDirectory";

/** Looks for clubs by their words and genres. */
export function ClubDirectory({ search, genres, setGenres, clubs }: ClubDirectoryState) {
  const { t } = useTranslation();
  const [isFilterOpen, setIsFilterOpen] = useState(false);

  return (
    <>
      <View style={styles.search}>
        <View style={styles.field}>
          <SearchField
            label={t("clubs.directory.searchLabel")}
            placeholder={t("clubs.directory.searchLabel")}
            value={search.text}
            onChange={search.setText}
            onSubmit={search.submit}
            clearLabel={t("library.shelfSearch.clear")}
            maxLength={100}
          />
        </View>
        <IconButton
          icon={SlidersHorizontal}
          label={t("clubs.directory.filterByGenre")}
          isSelected={genres.length > 0}
          onPress={() => setIsFilterOpen(true)}
        />
      </View>
      <GenreSelector
        genres={genres}
        onApply={setGenres}
        isOpen={isFilterOpen}
        onClose={() => setIsFilterOpen(false)}
      />
      <PagedList
        list={clubs}
        emptyText={t(genres.length > 0 ? "clubs.directory.emptyFiltered" : "clubs.directory.empty")}
        keyExtractor={(club) => club.id}
        renderItem={renderClub}
        refreshing={clubs.isLoading && clubs.items !== undefined}
        onRefresh={() => void clubs.reload()}
      />
    </>
  );
}

const renderClub = ({ item }: { item: DirectoryClub }) => <DirectoryClubCard club={item} />;

const styles = StyleSheet.create({
  search: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  field: { flex: 1 },
});
