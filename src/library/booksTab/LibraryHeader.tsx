import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { UpdateBanner } from "@/navigation/UpdateBanner";
import { FirstRunPrompts } from "@/notifications/firstRun/FirstRunPrompts";
import { NotificationsPrompt } from "@/notifications/firstRun/NotificationsPrompt";
import type { FirstRun } from "@/notifications/firstRun/useFirstRun";
import { BooksGoalLine } from "@/stats/BooksGoalLine";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { SearchField } from "@/ui/SearchField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { BookList } from "../bookLists";
import { booksView } from "../booksView";
import type { LibraryStats } from "../shelves";
import { BooksActions } from "./BooksActions";
import { BooksViewSwitch } from "./BooksViewSwitch";
import { EmptyPlace } from "./EmptyPlace";
import type { LibrarySheet } from "./LibrarySheets";
import { LibraryTopBar } from "./LibraryTopBar";
import { ThumbsToStarsPrompt } from "./ThumbsToStarsPrompt";
import type { LibraryBooks } from "./useLibraryBooks";
import type { ShownPlace } from "./useShownPlace";

interface LibraryHeaderProps {
  readerId: string;
  firstRun: FirstRun;
  /** The old ratings that may become stars. */
  thumbs: number | undefined;
  place: ShownPlace;
  library: LibraryBooks;
  shownList: BookList | null;
  isSelecting: boolean;
  onToggleSelecting: () => void;
  onOpenSheet: (sheet: LibrarySheet) => void;
  /** Notes about what was last done. */
  children: ReactNode;
}

/** Stands above the books and scrolls with them: what is shown, the ways to change that, and the news. */
export function LibraryHeader({
  readerId,
  firstRun,
  thumbs,
  place,
  library,
  shownList,
  isSelecting,
  onToggleSelecting,
  onOpenSheet,
  children,
}: LibraryHeaderProps) {
  const { t } = useTranslation();
  const { search } = place;
  const { shown, counts, myYear } = library;

  return (
    <View style={styles.header}>
      <LibraryTopBar
        placeName={
          place.place === "list" ? (shownList?.name ?? "") : t(`library.places.${place.place}`)
        }
        count={place.place === "list" ? shownList?.bookCount : counts?.[place.place]}
        onOpenPanel={() => onOpenSheet("panel")}
        onAdd={() => onOpenSheet("add")}
      />
      <View style={styles.searchRow}>
        <View style={styles.search}>
          <SearchField
            label={t("library.shelfSearch.label")}
            placeholder={t("library.shelfSearch.placeholder")}
            value={search.text}
            onChange={search.setText}
            clearLabel={t("library.shelfSearch.clear")}
            maxLength={100}
            busyLabel={library.isUpdating ? t("library.shelfSearch.searching") : null}
          />
        </View>
        <BooksViewSwitch view={place.view} onChange={booksView.set} />
      </View>
      <UpdateBanner />
      <NotificationsPrompt />
      <FirstRunPrompts firstRun={firstRun} />
      <ThumbsToStarsPrompt readerId={readerId} thumbs={thumbs} />
      {myYear && <BooksGoalLine stats={myYear} />}
      <BooksActions
        place={place.place}
        filters={place.filters}
        onClearFilter={place.clearFilter}
        onOpenFilters={() => onOpenSheet("filters")}
        listName={shownList?.name}
        onOpenListOptions={() => onOpenSheet("list")}
        isSelecting={isSelecting}
        canSelect={shown !== undefined && shown.books.length > 0}
        onToggleSelecting={onToggleSelecting}
      />
      {shown?.place === "finished" && shown.query === "" && shown.books.length > 0 && (
        <FinishedSummary stats={library.stats} />
      )}
      {children}
      {library.hasFailed && (
        <LoadingOrError
          error={t("library.loadFailed")}
          onRetry={() => void library.reload("change")}
        />
      )}
      {shown?.books.length === 0 && !library.hasFailed && (
        <EmptyPlace
          shown={shown}
          onClearSearch={() => search.setText("")}
          onClearFilter={place.clearFilter}
        />
      )}
    </View>
  );
}

function FinishedSummary({ stats }: { stats: LibraryStats | null | undefined }) {
  const { t } = useTranslation();
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {stats
        ? t("library.finishedSummaryLine", {
            finished: t("library.finishedSummary", { count: stats.booksFinished }),
            thisYear: t("library.finishedThisYear", { count: stats.booksFinishedThisYear }),
          })
        : // Keeps its line, so that the books don't move when the numbers come.
          " "}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  header: { gap: Spacing.two, paddingBottom: Spacing.two },
  searchRow: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  search: { flex: 1 },
});
