import Ellipsis from "lucide-react-native/icons/ellipsis";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookLine } from "@/ui/BookLine";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ListBook } from "../bookLists";

interface OrderRowProps {
  book: ListBook;
  place: number;
  onPlacePress: () => void;
  onOptionsPress: () => void;
}

/** A book of a list that is being put in order, after its grip. */
export function OrderRow({ book, place, onPlacePress, onOptionsPress }: OrderRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { border } = useTheme();
  const number = (place + 1).toLocaleString(locale);

  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={t("library.lists.order.position", { number, title: book.title })}
        onPress={onPlacePress}
        hitSlop={Spacing.one}
        style={({ pressed }) => [styles.place, { borderColor: border }, pressed && styles.pressed]}
      >
        <ThemedText type="smallBold" style={styles.number}>
          {number}
        </ThemedText>
      </Pressable>
      <View style={styles.book}>
        <BookLine
          title={book.title}
          titleLines={1}
          author={book.authors.join(", ")}
          coverUrl={book.coverUrl}
          coverWidth={28}
          end={
            <IconButton
              icon={Ellipsis}
              label={t("library.lists.order.bookOptions", { title: book.title })}
              onPress={onOptionsPress}
              isPlain
            />
          }
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  place: {
    minWidth: 44,
    minHeight: 36,
    justifyContent: "center",
    alignItems: "center",
    borderWidth: 1,
    borderRadius: Spacing.two,
  },
  pressed: { opacity: 0.6 },
  number: { fontVariant: ["tabular-nums"] },
  book: { flex: 1 },
});
