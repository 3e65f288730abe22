/*
 * Draws the favourites and lists section of a profile as a column of pressable rows. The data
 * comes in through props and nothing is fetched here. Favourites stand first when there are some,
 * then the lists in the order given. Both kinds go through the same row component, which takes
 * finished text, cover addresses and a press handler, so the section alone decides what a row says
 * and where it leads. Favourites open a page found by username, while a list opens by its own id.
 */
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Heart from "lucide-react-native/icons/heart";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { BookListSummary } from "@/library/bookLists";
import type { FavoriteBooksPage } from "@/library/favorites";
import { openPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { COVERS_SHOWN } from "./useProfileContent";

interface ProfileBookListsProps {
  /**
   * Goes into the route of the favourites page; the list rows do without it.
   */
  username: string;
  /**
   * When true, a list's line also says who may see the list. A visitor gets the bare book count.
   */
  isMe: boolean;
  lists: readonly BookListSummary[];
  /** The first of them. */
  favorites: FavoriteBooksPage;
}

/** Somebody's favourites and lists, as far as the reader may see them. Nothing when there are none. */
export function ProfileBookLists({ username, isMe, lists, favorites }: ProfileBookListsProps) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const counted = useCounted();
  // Shared by both kinds of row, so that favourites and lists word and format their counts alike.
  const countLine = (count: number) => t("library.lists.bookCount", counted(count));

  // Tests the total rather than the loaded books, which are just the first of them. The hooks
  // stand above this return because React needs them called in the same order on every render.
  if (lists.length === 0 && favorites.total === 0) return null;
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("library.lists.profile.title")}
      </ThemedText>
      <View>
        {favorites.total > 0 && (
          <ListRow
            name={t("library.places.favorites")}
            icon={<Heart size={16} color={accent} fill={accent} />}
            line={countLine(favorites.total)}
            coverUrls={favorites.books.map((book) => book.coverUrl)}
            onPress={() =>
              openPage({
                pathname: "/u/[username]/books",
                params: { username, view: "favorites" },
              })
            }
          />
        )}
        {lists.map((list) => (
          <ListRow
            key={list.id}
            name={list.name}
            line={
              isMe
                ? t("library.lists.profile.mine", {
                    count: countLine(list.bookCount),
                    audience: t(`library.lists.sharing.state.${list.audience}`),
                  })
                : countLine(list.bookCount)
            }
            coverUrls={list.coverUrls}
            onPress={() => openPage({ pathname: "/list/[listId]", params: { listId: list.id } })}
          />
        ))}
      </View>
    </View>
  );
}

interface ListRowProps {
  name: string;
  icon?: ReactNode;
  /**
   * Already translated. It is drawn under the name and also becomes part of the row's spoken
   * label.
   */
  line: string;
  /**
   * A null entry still takes its place in the stack. Entries past COVERS_SHOWN are ignored.
   */
  coverUrls: readonly (string | null)[];
  onPress: () => void;
}

function ListRow({ name, icon, line, coverUrls, onPress }: ListRowProps) {
  const { t } = useTranslation();
  const palette = useTheme();

  // Covers after the first are pulled left so that they overlap, and falling z-indices keep the
  // earlier one on top: with a limit of 3 they would be 3, 2 and 1. Without them a later sibling
  // would be painted over an earlier one. The index serves as key because addresses can be null or
  // repeat. The covers are hidden from screen readers, as the row's label already gives name and
  // line.
  return (
    <Pressable
      role="link"
      aria-label={t("library.lists.profile.label", { name, line })}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { borderTopColor: palette.border },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.covers} aria-hidden>
        {coverUrls.slice(0, COVERS_SHOWN).map((url, index) => (
          <View
            key={index}
            style={[index > 0 && styles.coverBehind, { zIndex: COVERS_SHOWN - index }]}
          >
            <BookCover url={url} title="" width={32} />
          </View>
        ))}
      </View>
      <View style={styles.text}>
        <View style={styles.name}>
          {icon}
          <ThemedText type="smallBold" numberOfLines={1} style={styles.nameText}>
            {name}
          </ThemedText>
        </View>
        <ThemedText type="small" themeColor="textSecondary">
          {line}
        </ThemedText>
      </View>
      <ChevronRight size={20} color={palette.textSecondary} />
    </Pressable>
  );
}

/**
 * The cover column stays 64 wide with one cover or none, so the names of all rows begin at the
 * same place. The name may shrink, which lets a long one be cut to a single line beside its icon.
 */
const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  row: {
    minHeight: 64,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  covers: { width: 64, flexDirection: "row" },
  coverBehind: { marginLeft: -Spacing.three },
  text: { flex: 1 },
  name: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
  nameText: { flexShrink: 1 },
  pressed: { opacity: 0.7 },
});
