import { StyleSheet, View } from "react-native";

import { avatarUrl, nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { Avatar } from "@/ui/Avatar";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import type { ReadingTogetherStats, TogetherReader, YearBook } from "../records";
import { getFinishedBooks } from "../yearBooks";
import { BooksHeader } from "./BooksHeader";
import type { ShowBooks } from "./YearBooksSheet";

const MAX_AVATARS = 6;

interface ReadingTogetherSectionProps {
  together: ReadingTogetherStats;
  books: readonly YearBook[] | undefined;
  onShowBooks: ShowBooks;
}

/** What was read with a club or on a raft, and with whom. */
export function ReadingTogetherSection({
  together: { clubReads, rafts, otherReaders, readers, workIds },
  books = [],
  onShowBooks,
}: ReadingTogetherSectionProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  if (clubReads + rafts === 0) return null;

  const texts = {
    clubReads: t("stats.together.clubReads", counted(clubReads)),
    rafts: t("stats.together.rafts", counted(rafts)),
  };
  const line = rafts === 0 ? texts.clubReads : texts.rafts;
  return (
    <ThemedView type="backgroundElement" style={styles.card}>
      <BooksHeader
        title={t("stats.together.title")}
        action={t("stats.together.seeBooks")}
        books={getFinishedBooks(books).filter((book) => workIds?.includes(book.work_id))}
        onShowBooks={onShowBooks}
      />
      <ThemedText>{clubReads > 0 && rafts > 0 ? t("stats.together.both", texts) : line}</ThemedText>
      {readers && readers.length > 0 && otherReaders !== null && (
        <View style={styles.readers}>
          <Avatars readers={readers.slice(0, MAX_AVATARS)} />
          <ThemedText type="small" themeColor="textSecondary" style={styles.readerCount}>
            {t("stats.together.otherReaders", counted(otherReaders))}
          </ThemedText>
        </View>
      )}
    </ThemedView>
  );
}

function Avatars({ readers }: { readers: readonly TogetherReader[] }) {
  const { backgroundElement } = useTheme();
  return (
    <View aria-hidden style={styles.avatars}>
      {readers.map((reader, index) => (
        <View
          key={reader.id}
          style={[
            styles.avatar,
            { borderColor: backgroundElement },
            index > 0 && styles.overlapping,
          ]}
        >
          <Avatar url={avatarUrl(reader.avatarPath)} name={nameOrUsername(reader)} size={28} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: Spacing.three, gap: Spacing.two, borderRadius: Spacing.three },
  readers: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  readerCount: { flex: 1 },
  avatars: { flexDirection: "row" },
  avatar: { borderWidth: 2, borderRadius: 16 },
  overlapping: { marginLeft: -Spacing.two },
});
