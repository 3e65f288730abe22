import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { type TextKey, useTranslation } from "@/backend/i18n";
import { useCanScan } from "@/catalog/scan/ScannerCamera";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { Emptiness } from "@/ui/EmptyNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { findBook } from "../findBook";
import type { PlaceQuery } from "../placeBooks";
import { getActiveFilter, type LibraryPlace } from "../places";
import { EmptyShelf } from "./EmptyShelf";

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

  if (query) {
    return (
      <Empty text={t("library.shelfSearch.noMatches", { query })}>
        <Button
          label={t("library.shelfSearch.clear")}
          variant="secondary"
          onPress={onClearSearch}
        />
      </Empty>
    );
  }
  if (getActiveFilter(place, filters)) {
    return (
      <Empty text={t("library.shelfSearch.noFilterMatches")}>
        <Button
          label={t("library.shelfSearch.clearFilter")}
          variant="secondary"
          onPress={onClearFilter}
        />
      </Empty>
    );
  }
  return (
    <Empty picture={<EmptyShelf />} text={t(PLACE_TEXTS[place])}>
      <FirstStep place={place} listId={listId} />
    </Empty>
  );
}

/** What brings the first book to a place. */
function FirstStep({ place, listId }: Pick<PlaceQuery, "place" | "listId">) {
  const { t } = useTranslation();
  const canScan = useCanScan();
  if (place === "favorites") return null;
  if (place === "collection") {
    const label = t(canScan ? "library.scan" : "scan.titleWithoutCamera");
    return <Button label={label} onPress={() => openPage("/scan")} />;
  }
  if (listId) {
    return (
      <Button
        label={t("library.lists.addBooks")}
        onPress={() => openPage({ pathname: "/list/[listId]/add", params: { listId } })}
      />
    );
  }
  return <Button label={t("library.browseBooks")} onPress={findBook} />;
}

function Empty(props: { picture?: ReactNode; text: string; children: ReactNode }) {
  return (
    <View style={styles.empty}>
      {props.picture}
      <Emptiness>
        <ThemedText themeColor="textSecondary" aria-live="polite" style={styles.text}>
          {props.text}
        </ThemedText>
      </Emptiness>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: "center", gap: Spacing.three, paddingVertical: Spacing.five },
  text: { maxWidth: 400, textAlign: "center" },
});
