import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import type { SearchListing } from "@/catalog/catalogSearch";
import { BookCover } from "@/ui/BookCover";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

/** What shows of a book before it is in the catalog. */
export type PickerBook = Pick<SearchListing, "title" | "authors" | "coverUrl">;

interface PickerRowProps {
  book: PickerBook;
  /** What sets this book apart, such as its place in the club. */
  caption?: string;
  isDisabled?: boolean;
  /** It has been chosen, and is being brought into the club. */
  isChosen?: boolean;
  /** Why that failed. */
  error?: string | null;
  onPress: () => void;
}

/** A book that can be chosen. */
export function PickerRow({
  book: { title, authors, coverUrl },
  caption,
  isDisabled = false,
  isChosen = false,
  error,
  onPress,
}: PickerRowProps) {
  const { t } = useTranslation();
  const isOff = isDisabled || isChosen;
  return (
    <View>
      <Pressable
        role="button"
        aria-label={joinParts(t("clubs.select", { title }), caption)}
        aria-disabled={isOff}
        aria-busy={isChosen}
        disabled={isOff}
        onPress={onPress}
        style={({ pressed }) => [styles.row, (pressed || isOff) && styles.dimmed]}
      >
        <View aria-hidden>
          <BookCover url={coverUrl} title={title} width={48} />
        </View>
        <View style={styles.text}>
          {caption && (
            <ThemedText type="small" themeColor="textSecondary">
              {caption}
            </ThemedText>
          )}
          <ThemedText type="smallBold" numberOfLines={3}>
            {title}
          </ThemedText>
          {authors.length > 0 && (
            <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
              {authors.join(", ")}
            </ThemedText>
          )}
        </View>
        {isChosen && <LoadingIndicator />}
      </Pressable>
      <ErrorText message={error} style={styles.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Room around the book for the pointer's and the finger's mark, without moving the book.
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    padding: Spacing.two,
    margin: -Spacing.two,
    borderRadius: Spacing.two,
  },
  text: { flex: 1, gap: Spacing.half },
  dimmed: { opacity: 0.6 },
  error: { marginTop: Spacing.two },
});
