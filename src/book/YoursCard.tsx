import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookSectionTitle } from "@/library/BookSectionTitle";
import { BookNotesRow } from "@/notes/BookNotesRow";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { BookListsRow } from "./BookListsRow";
import { useBookPage } from "./bookPage";
import { CollectionSection } from "./copies/CollectionSection";
import { WishlistSection } from "./copies/WishlistSection";
import { ReadingHistory } from "./progress/ReadingHistory";
import { useStatusSummary } from "./readingTexts";
import { ReviewBlock } from "./reviews/ReviewBlock";
import { ShelfRow } from "./ShelfRow";

/** What the reader has to do with the book: review, lists, reads, copies, the wish for it. */
export function YoursCard() {
  const { t } = useTranslation();
  const { workId, data, journal } = useBookPage();
  return (
    <PageCard hasRows>
      <View style={styles.top}>
        <BookSectionTitle hasDivider={false}>{t("book.yoursTitle")}</BookSectionTitle>
        {data.status !== "finished" && <ReviewBlock />}
      </View>
      <BookNotesRow workId={workId} journal={journal} />
      <BookListsRow />
      <ShelfRows />
    </PageCard>
  );
}

function ShelfRows() {
  const { t } = useTranslation();
  const { border } = useTheme();
  const { data, openSection } = useBookPage();
  const { status, history, copies, wishlist } = data;
  const statusSummary = useStatusSummary(data);

  const hasReads = status !== "not_started" || history.length > 0;
  const hasCopies = copies.length > 0 || openSection === "collection";
  const hasWish = wishlist !== null || openSection === "saved";
  if (!hasReads && !hasCopies && !hasWish) return null;

  const savedSummary = wishlist?.wantsToOwn ? "onSavedListWantsToOwn" : "onSavedList";
  return (
    <View style={[styles.rows, { borderTopColor: border }]}>
      {hasReads && (
        <ShelfRow section="reading" title={t("book.history.title")} summary={statusSummary}>
          <ReadingHistory />
        </ShelfRow>
      )}
      {hasCopies && (
        <ShelfRow
          section="collection"
          title={t("book.shelf.collection")}
          summary={
            copies.length > 0
              ? t("book.ownedCount", { count: copies.length })
              : t("book.shelf.notOwned")
          }
        >
          <CollectionSection />
        </ShelfRow>
      )}
      {hasWish && (
        <ShelfRow
          section="saved"
          title={t("book.shelf.saved")}
          summary={t(`book.shelf.${wishlist ? savedSummary : "notSaved"}`)}
        >
          <WishlistSection />
        </ShelfRow>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { padding: Spacing.three, gap: Spacing.two },
  rows: { borderTopWidth: 1 },
});
