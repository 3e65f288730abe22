import { useState } from "react";
import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { isSharedPendingSource } from "@/catalog/editions";
import { CoverChoicePicker } from "@/contributions/CoverChoicePicker";
import { getShelfBook } from "@/library/shelfOrder";
import { BookCover } from "@/ui/BookCover";
import { ErrorText } from "@/ui/ErrorText";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BookAbout } from "./BookAbout";
import { BookEditionDetails } from "./BookEditionDetails";
import { BookFriends } from "./BookFriends";
import { BookHeading } from "./BookHeading";
import { RAIL_WIDTH, useBookLayout, WIDE_MAX_WIDTH } from "./bookLayout";
import { BookOptionsMenu } from "./BookOptionsMenu";
import { BookPagePlaceholder } from "./BookPagePlaceholder";
import { BookSectionTitle } from "./BookSectionTitle";
import { cleanDescription, getDisplayTitle } from "./bookTexts";
import type { BookPageData } from "./pageData";
import { ReadingCard } from "./ReadingCard";
import { BookReaders, type RatingSummary } from "./reviews/BookReaders";
import { type BookDetails, useBookDetails } from "./useBookDetails";
import { YoursCard } from "./YoursCard";

interface BookDetailScreenProps {
  workId: string;
  editionId?: string;
}

export function BookDetailScreen({ workId, editionId }: BookDetailScreenProps) {
  const details = useBookDetails(workId, editionId);
  const { data, loadError } = details.page;

  if (data) return <LoadedBook details={details} data={data} />;
  if (!loadError) return <BookPagePlaceholder book={getShelfBook(workId)} />;
  return (
    <Screen>
      <ErrorText message={loadError} />
    </Screen>
  );
}

function LoadedBook({ details, data }: { details: BookDetails; data: BookPageData }) {
  const { t } = useTranslation();
  const { session } = useAuth();
  const { isWide, coverWidth } = useBookLayout();
  const [isAddingToList, setIsAddingToList] = useState(false);
  const [isCoverPickerOpen, setIsCoverPickerOpen] = useState(false);
  const [rating, setRating] = useState<RatingSummary | null>(null);

  const { page, cover } = details;
  const { book, copies, review } = data;
  const edition = data.edition ?? cover.ownedEdition;
  const { title, original } = getDisplayTitle(book.title, edition?.title ?? null);
  const isInMyBooks =
    data.status !== "not_started" ||
    data.wishlist !== null ||
    copies.length > 0 ||
    data.history.length > 0;
  // Newest first, for the covers that the reader most likely holds in their hands.
  const ownedEditionIds = [...copies].reverse().flatMap((copy) => copy.editionId ?? []);
  const openCoverPicker = cover.canChoose ? () => setIsCoverPickerOpen(true) : undefined;

  const options = (
    <BookOptionsMenu
      workId={book.id}
      title={title}
      canSend={book.status === "verified"}
      isInMyBooks={isInMyBooks}
      onRemoved={details.showRemoved}
      onAddToList={session ? () => setIsAddingToList(true) : undefined}
      onChangeCover={openCoverPicker}
    />
  );
  const coverBlock = (
    <>
      <Pressable
        role={openCoverPicker && "button"}
        aria-label={openCoverPicker && t("book.coverChoice.change")}
        disabled={!openCoverPicker}
        onPress={openCoverPicker}
        style={({ pressed }) => [styles.cover, pressed && styles.pressed]}
      >
        <BookCover
          url={cover.url}
          title={title}
          author={book.authors.join(", ")}
          width={coverWidth}
        />
      </Pressable>
      {isCoverPickerOpen && (
        <CoverChoicePicker
          workId={book.id}
          title={title}
          ownedEditionIds={[...new Set(ownedEditionIds)]}
          chosenCoverId={cover.chosenCoverId}
          shownUrl={cover.url}
          onChoose={cover.choose}
          onClose={() => setIsCoverPickerOpen(false)}
        />
      )}
    </>
  );
  const heading = (
    <BookHeading
      book={book}
      title={title}
      originalTitle={original}
      edition={edition}
      rating={rating}
      isLarge={isWide}
    />
  );
  const pendingNotice = book.status === "pending" && (
    <ThemedText type="small" themeColor="textSecondary">
      {t(isSharedPendingSource(book.source) ? "book.sharedPendingNotice" : "book.pendingNotice")}
    </ThemedText>
  );
  const readingCard = <ReadingCard details={details} data={data} title={title} edition={edition} />;
  const yoursCard = (
    <YoursCard
      details={details}
      data={data}
      isAddingToList={isAddingToList}
      onAddingToListChange={setIsAddingToList}
    />
  );
  const about = (
    <View style={styles.section}>
      <BookSectionTitle hasDivider={false}>{t("book.aboutTitle")}</BookSectionTitle>
      <BookAbout
        description={cleanDescription(book.description)}
        genres={book.genres}
        tags={book.subjects}
        details={
          <BookEditionDetails
            workId={book.id}
            bookTitle={title}
            edition={edition}
            ownedEditionIds={ownedEditionIds}
            onChange={(chosen) => page.patch({ edition: chosen })}
            onChangeCover={openCoverPicker}
          />
        }
      />
    </View>
  );
  const others = (
    <>
      <BookFriends workId={book.id} />
      <BookReaders
        workId={book.id}
        refreshKey={JSON.stringify([review?.stars, review?.body])}
        onRatingLoaded={setRating}
      />
    </>
  );

  if (!isWide) {
    return (
      <Screen>
        {options}
        <View style={styles.hero}>
          {coverBlock}
          {heading}
        </View>
        {pendingNotice}
        {readingCard}
        {isInMyBooks && yoursCard}
        {about}
        {!isInMyBooks && yoursCard}
        {others}
      </Screen>
    );
  }
  return (
    <Screen maxWidth={WIDE_MAX_WIDTH}>
      {options}
      <View style={styles.columns}>
        <View style={styles.rail}>
          {coverBlock}
          {readingCard}
          {yoursCard}
        </View>
        <View style={styles.reading}>
          {heading}
          {pendingNotice}
          {about}
          {others}
        </View>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.three },
  cover: { alignSelf: "flex-start" },
  pressed: { opacity: 0.7 },
  section: { gap: Spacing.two },
  columns: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.five },
  rail: { width: RAIL_WIDTH, gap: Spacing.four },
  reading: { flex: 1, gap: Spacing.four },
});
