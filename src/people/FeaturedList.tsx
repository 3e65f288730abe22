import ChevronRight from "lucide-react-native/icons/chevron-right";
import { useTranslation } from "react-i18next";
import { FlatList, Pressable, StyleSheet, View } from "react-native";

import { getBookList, getBookListBooks } from "@/library/bookLists";
import { LibraryGridItem } from "@/library/LibraryGridItem";
import { openPage } from "@/shell/navigation";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

const BOOKS_SHOWN = 24;
const COVER_WIDTH = 88;

interface FeaturedListProps {
  listId: string;
  isMe: boolean;
}

/** The list that a reader chose for their profile. Nothing when it is empty or not shared. */
export function FeaturedList({ listId, isMe }: FeaturedListProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const locale = useFormatLocale();
  const { data } = useLoad(
    () => Promise.all([getBookList(listId), getBookListBooks(listId, 0, BOOKS_SHOWN)]),
    [listId],
    { on: "focus" },
  );
  const [list, books = []] = data ?? [];
  if (!list || books.length === 0) return null;

  const openList = () => openPage({ pathname: "/list/[listId]", params: { listId } });
  return (
    <View style={styles.section}>
      <Pressable
        role="link"
        onPress={openList}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <ThemedText type="smallBold" numberOfLines={1} style={styles.title}>
          {t("library.showing", {
            place: list.name,
            count: list.bookCount.toLocaleString(locale),
          })}
        </ThemedText>
        <ChevronRight size={16} color={palette.textSecondary} />
      </Pressable>
      <FlatList
        horizontal
        data={books}
        keyExtractor={(book) => book.workId}
        renderItem={({ item }) => <LibraryGridItem book={item} width={COVER_WIDTH} isCompact />}
        contentContainerStyle={styles.books}
        ListFooterComponent={
          list.bookCount > books.length ? (
            <Pressable
              role="button"
              aria-label={t("library.bookcase.seeAllLabel", { shelf: list.name })}
              onPress={openList}
              style={({ pressed }) => [
                styles.seeAll,
                { borderColor: palette.textSecondary },
                pressed && styles.pressed,
              ]}
            >
              <ThemedText type="smallBold" themeColor="accent">
                {t("library.bookcase.seeAll")}
              </ThemedText>
            </Pressable>
          ) : null
        }
      />
      {isMe && (list.audience === "only_me" || list.isTakenDown) && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("editProfile.sections.listPrivate")}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  header: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.one },
  title: { flexShrink: 1 },
  books: { gap: Spacing.three, paddingBottom: Spacing.two },
  seeAll: {
    flex: 1,
    minWidth: 64,
    padding: Spacing.two,
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: Spacing.one,
    justifyContent: "center",
    alignItems: "center",
  },
  pressed: { opacity: 0.7 },
});
