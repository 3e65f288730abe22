import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { BookCover } from "@/ui/BookCover";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import type { IsbnPreview } from "../openLibrary";

/** The book behind an ISBN, for the reader to compare with the one in their hand. */
export function IsbnPreviewCard({ preview }: { preview: IsbnPreview }) {
  const { t } = useTranslation();
  const printing = joinParts(preview.publisher, preview.year ? String(preview.year) : null);
  const details = [
    printing,
    t("scan.isbnLabel", { isbn: preview.isbn }),
    preview.isCoverFromAnotherEdition && t("scan.coverFromAnotherEdition"),
  ];

  return (
    <ThemedView type="backgroundElement" style={styles.card}>
      <BookCover url={preview.coverUrl} title={preview.title} width={80} />
      <View style={styles.text}>
        <ThemedText type="smallBold">{preview.title}</ThemedText>
        {preview.authors.length > 0 && (
          <ThemedText type="small">{preview.authors.join(", ")}</ThemedText>
        )}
        {details.filter(Boolean).map((detail) => (
          <ThemedText key={String(detail)} type="small" themeColor="textSecondary">
            {detail}
          </ThemedText>
        ))}
      </View>
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: "row",
    gap: Spacing.three,
    padding: Spacing.three,
    borderRadius: Spacing.two,
  },
  text: { flex: 1, gap: Spacing.half },
});
