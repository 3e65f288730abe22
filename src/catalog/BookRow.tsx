import { Pressable, StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { ShelfLabel } from "@/library/shelfStates";
import { BookLine } from "@/ui/BookLine";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface BookRowProps {
  title: string;
  coverUrl: string | null;
  /** The lines under the title; empty ones are left out. */
  details: (string | null)[];
  shelfLabel?: ShelfLabel | null;
  onPress: () => void;
  isOpening?: boolean;
}

/** A book of the catalog or of another source in a list that opens it. */
export function BookRow({
  title,
  coverUrl,
  details,
  shelfLabel,
  onPress,
  isOpening = false,
}: BookRowProps) {
  const { t } = useTranslation();

  return (
    <Pressable
      role="button"
      aria-label={title}
      aria-busy={isOpening}
      aria-disabled={isOpening}
      disabled={isOpening}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <BookLine
        title={title}
        coverUrl={coverUrl}
        coverWidth={60}
        end={isOpening && <LoadingIndicator />}
      >
        {details.filter(Boolean).map((detail) => (
          <ThemedText key={detail} type="small" themeColor="textSecondary" numberOfLines={2}>
            {detail}
          </ThemedText>
        ))}
        {shelfLabel && (
          <ThemedText type="smallBold" themeColor="accent">
            {t(`discover.shelf.${shelfLabel}`)}
          </ThemedText>
        )}
      </BookLine>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // Room around the book for the pointer's and the finger's mark, without moving the book.
  row: { padding: Spacing.two, margin: -Spacing.two, borderRadius: Spacing.two },
  pressed: { opacity: 0.6 },
});
