import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getPrivateNotice, isPrivate } from "@/catalog/editions";
import { SharedNotes } from "@/notes/SharedNotes";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BookAbout } from "./BookAbout";
import { BookHeading } from "./BookHeading";
import { RAIL_WIDTH, useBookLayout, WIDE_MAX_WIDTH } from "./bookLayout";
import { BookOptionsMenu } from "./BookOptionsMenu";
import { useBookPage } from "./bookPage";
import { BookPageCover } from "./BookPageCover";
import { BookReadTogether } from "./BookReadTogether";
import { ReadingCard } from "./ReadingCard";
import { BookReaders } from "./reviews/BookReaders";
import { YoursCard } from "./YoursCard";

/**
 * What the page shows, in its order. A section takes what it needs from `useBookPage`; to add one, name it
 * here and put it into both layouts. Under a stable key in one column it keeps what is typed in it, also
 * when the sections change places or the window its width.
 */
export function BookSections() {
  const { workId, isInMyBooks } = useBookPage();
  const { isWide } = useBookLayout();

  const cover = <BookPageCover key="cover" />;
  const heading = <BookHeading key="heading" />;
  const notice = <PendingNotice key="notice" />;
  const reading = <ReadingCard key="reading" />;
  const yours = <YoursCard key="yours" />;
  const about = <BookAbout key="about" />;
  const others = [
    <BookReadTogether key="together" />,
    <BookReaders key="readers" />,
    <SharedNotes key="notes" workId={workId} />,
  ];

  return (
    <Screen maxWidth={isWide ? WIDE_MAX_WIDTH : undefined}>
      <BookOptionsMenu />
      <View style={isWide ? styles.columns : styles.column}>
        <View style={isWide ? styles.rail : styles.column}>
          {isWide
            ? [cover, reading, yours]
            : [
                <View key="hero" style={styles.hero}>
                  {cover}
                  {heading}
                </View>,
                notice,
                reading,
                ...(isInMyBooks ? [yours, about] : [about, yours]),
              ]}
        </View>
        <View style={isWide ? styles.reading : styles.column}>
          {isWide ? [heading, notice, about, ...others] : others}
        </View>
      </View>
    </Screen>
  );
}

function PendingNotice() {
  const { t } = useTranslation();
  const { book } = useBookPage().data;
  if (book.status === "verified") return null;
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {t(isPrivate(book) ? getPrivateNotice(book) : "book.sharedPendingNotice")}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  column: { gap: Spacing.three },
  hero: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.three },
  columns: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.five },
  rail: { width: RAIL_WIDTH, gap: Spacing.four },
  reading: { flex: 1, gap: Spacing.four },
});
