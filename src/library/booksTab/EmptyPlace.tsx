import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import type { TextKey } from "@/backend/i18n";
import { openPage } from "@/shell/navigation";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { getActiveFilter, type LibraryPlace } from "../places";
import { findBook } from "./AddMenu";
import type { PlaceQuery } from "./placeBooks";

const PLACE_TEXTS: Record<LibraryPlace, TextKey> = {
  all: "library.emptyAll",
  reading: "library.emptyReading",
  collection: "library.emptyCollection",
  wishlist: "library.emptyWishlist",
  finished: "library.emptyFinished",
  stopped: "library.emptyStopped",
  favorites: "library.emptyFavorites",
  list: "library.lists.empty",
};

interface EmptyPlaceProps {
  /** What was looked for. */
  shown: PlaceQuery;
  onClearSearch: () => void;
  onClearFilter: () => void;
}

/** Says why there are no books, and offers the way on. */
export function EmptyPlace({ shown, onClearSearch, onClearFilter }: EmptyPlaceProps) {
  const { t } = useTranslation();
  const { place, listId, filters, query } = shown;

  function getText(): string {
    if (query) return t("library.shelfSearch.noMatches", { query });
    if (getActiveFilter(place, filters)) return t("library.shelfSearch.noFilterMatches");
    return t(PLACE_TEXTS[place]);
  }
  function getAction(): [label: string, onPress: () => void] | null {
    if (query) return [t("library.shelfSearch.clear"), onClearSearch];
    if (getActiveFilter(place, filters)) {
      return [t("library.shelfSearch.clearFilter"), onClearFilter];
    }
    if (place === "favorites") return null;
    if (place === "collection") return [t("library.scan"), () => openPage("/scan")];
    if (listId) {
      const addBooks = () => openPage({ pathname: "/list/[listId]/add", params: { listId } });
      return [t("library.lists.addBooks"), addBooks];
    }
    return [t("library.browseBooks"), findBook];
  }

  const action = getAction();
  return (
    <View style={styles.empty}>
      <ThemedText themeColor="textSecondary" aria-live="polite" style={styles.text}>
        {getText()}
      </ThemedText>
      {action && <Button label={action[0]} variant="secondary" onPress={action[1]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: "center", gap: Spacing.three, paddingVertical: Spacing.five },
  text: { maxWidth: 400, textAlign: "center" },
});
