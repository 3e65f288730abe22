import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { BooksInCommon } from "./showcase";

/** The first books that the reader shares with somebody, and how many there are. */
export function BooksInCommonRow({ books, totalCount }: BooksInCommon) {
  const { t } = useTranslation();
  const counted = useCounted();

  return (
    <View style={styles.section}>
      <View>
        <ThemedText type="smallBold" role="heading">
          {t("profile.inCommon.title", counted(totalCount))}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("profile.inCommon.hint")}
        </ThemedText>
      </View>
      <View style={styles.row}>
        {books.map(({ workId, title, coverUrl }) => (
          <Pressable
            key={workId}
            role="button"
            aria-label={title}
            onPress={() => openBookPage(workId)}
            style={({ pressed }) => pressed && styles.pressed}
          >
            <BookCover url={coverUrl} title={title} width={64} />
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  row: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  pressed: { opacity: 0.7 },
});
