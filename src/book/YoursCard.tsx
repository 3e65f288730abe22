import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { joinParts } from "@/backend/text";
import { isOpenRead } from "@/library/readings";
import { DateField } from "@/ui/DateField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { BookListsRow } from "./BookListsRow";
import { BookSectionTitle } from "./BookSectionTitle";
import { CollectionSection } from "./copies/CollectionSection";
import { WishlistSection } from "./copies/WishlistSection";
import { PageCard } from "./PageCard";
import type { BookPageData } from "./pageData";
import { ReadingHistory } from "./progress/ReadingHistory";
import { useStatusSummary } from "./readingTexts";
import { ReviewBlock } from "./reviews/ReviewBlock";
import { ShelfRow } from "./ShelfRow";
import type { BookDetails } from "./useBookDetails";

interface YoursCardProps {
  details: BookDetails;
  data: BookPageData;
  isAddingToList: boolean;
  onAddingToListChange: (isAdding: boolean) => void;
}

/** What the reader has to do with the book: review, lists, reads, copies, the wish for it. */
export function YoursCard({ details, data, isAddingToList, onAddingToListChange }: YoursCardProps) {
  const { t } = useTranslation();
  const { session } = useAuth();
  return (
    <PageCard hasRows>
      <View style={styles.top}>
        <BookSectionTitle hasDivider={false}>{t("book.yoursTitle")}</BookSectionTitle>
        {data.status !== "finished" && <ReviewBlock review={details.review} data={data} />}
      </View>
      {session && (
        <BookListsRow
          workId={details.page.workId}
          isAdding={isAddingToList}
          onAddingChange={onAddingToListChange}
        />
      )}
      <ShelfRows details={details} data={data} />
    </PageCard>
  );
}

function ShelfRows({ details, data }: { details: BookDetails; data: BookPageData }) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const statusSummary = useStatusSummary(data);
  const { openSection, toggleSection, cover, ownership } = details;
  const { status, history, copies, wishlist, edition } = data;

  const hasReads = status !== "not_started" || history.length > 0;
  const hasCopies = copies.length > 0 || openSection === "collection";
  const hasWish = wishlist !== null || openSection === "saved";
  if (!hasReads && !hasCopies && !hasWish) return null;

  const savedSummary = wishlist?.wantsToOwn ? "onSavedListWantsToOwn" : "onSavedList";
  return (
    <View style={[styles.rows, { borderTopColor: border }]}>
      {hasReads && (
        <ShelfRow
          title={t("book.history.title")}
          summary={statusSummary}
          isOpen={openSection === "reading"}
          onToggle={() => toggleSection("reading")}
        >
          <ReadsSection reads={details.reads} data={data} />
        </ShelfRow>
      )}
      {hasCopies && (
        <ShelfRow
          title={t("book.shelf.collection")}
          summary={
            copies.length > 0
              ? t("book.ownedCount", { count: copies.length })
              : t("book.shelf.notOwned")
          }
          isOpen={openSection === "collection"}
          onToggle={() => toggleSection("collection")}
        >
          <CollectionSection
            workId={details.page.workId}
            copies={copies}
            coverStates={cover.copyStates}
            coverError={cover.copyStatesError}
            onAddCopy={() => ownership.addCopy({ isFromShortcut: false })}
            isAddingCopy={ownership.isBusy}
            onChanged={() => void ownership.readCopies()}
          />
        </ShelfRow>
      )}
      {hasWish && (
        <ShelfRow
          title={t("book.shelf.saved")}
          summary={t(`book.shelf.${wishlist ? savedSummary : "notSaved"}`)}
          isOpen={openSection === "saved"}
          onToggle={() => toggleSection("saved")}
        >
          <WishlistSection
            // Another kind of entry starts with fresh fields.
            key={String(wishlist?.wantsToOwn)}
            entry={wishlist}
            scannedEditionId={edition?.id ?? null}
            scannedEditionDetails={
              edition &&
              joinParts(
                edition.publisher,
                edition.publishedYear?.toString(),
                edition.isbn13 ?? edition.isbn10,
              )
            }
            onChange={(entry) => void details.changeWish(entry)}
          />
        </ShelfRow>
      )}
    </View>
  );
}

function ReadsSection({ reads, data }: { reads: BookDetails["reads"]; data: BookPageData }) {
  const { t } = useTranslation();
  const { status, history } = data;
  const [latest] = history;
  const openRead = status === "reading" && latest && isOpenRead(latest) ? latest : null;
  const stoppedRead = status === "did_not_finish" && latest?.stoppedOn ? latest : null;

  return (
    <>
      {openRead && (
        <DateField
          label={t("book.dates.started")}
          value={openRead.startedOn}
          precision={openRead.startedPrecision}
          onChange={(on) =>
            void reads.updateReading(openRead.id, { startedOn: { on, precision: "day" } })
          }
        />
      )}
      {stoppedRead && (
        <DateField
          label={t("book.dates.stopped")}
          value={stoppedRead.stoppedOn}
          minimumDate={stoppedRead.startedOn ?? undefined}
          onChange={(stoppedOn) => void reads.updateReading(stoppedRead.id, { stoppedOn })}
        />
      )}
      {history.length > 0 && (
        <>
          <ThemedText type="smallBold">
            {t("book.historyCount", { count: history.length })}
          </ThemedText>
          <ReadingHistory
            readings={history}
            onUpdate={(readingId, dates) => void reads.updateReading(readingId, dates)}
            onRemove={(readingId) => void reads.removeReading(readingId)}
          />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  top: { padding: Spacing.three, gap: Spacing.two },
  rows: { borderTopWidth: 1 },
});
