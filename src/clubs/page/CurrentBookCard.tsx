import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { pickWorkCoverUrl } from "@/catalog/covers";
import { listAuthors } from "@/catalog/works";
import { openPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubBook } from "../clubs";
import { ClubReadCard } from "./ClubReadCard";
import { MyBookStatus } from "./MyBookStatus";
import type { ClubReadState } from "./useClubRead";

const COVER_WIDTH = 96;

interface CurrentBookCardProps {
  book: ClubBook;
  read: ClubReadState;
}

/** The book that the club reads now, how far this reader is in it, and who reads along. */
export function CurrentBookCard({ book, read }: CurrentBookCardProps) {
  const { t } = useTranslation();
  const { work_id: workId, works: work } = book;
  const title = work?.title ?? t("clubs.unavailableBook");
  const authors = listAuthors(work?.work_authors ?? []).map(({ name }) => name);

  return (
    <PageCard>
      <Pressable
        role="link"
        disabled={!work}
        onPress={() => openPage({ pathname: "/book/[workId]", params: { workId } })}
        style={({ pressed }) => [styles.book, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <BookCover url={pickWorkCoverUrl(work?.covers ?? [])} title={title} width={COVER_WIDTH} />
        </View>
        <View style={styles.text}>
          <ThemedText numberOfLines={3} style={styles.title}>
            {title}
          </ThemedText>
          {authors.length > 0 && (
            <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
              {authors.join(", ")}
            </ThemedText>
          )}
          <MyBookStatus workId={workId} clubBookId={book.id} />
        </View>
      </Pressable>
      <ClubReadCard clubBookId={book.id} state={read} />
    </PageCard>
  );
}

const styles = StyleSheet.create({
  book: { flexDirection: "row", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.one },
  title: { fontSize: 18, lineHeight: 24, fontWeight: 700 },
  pressed: { opacity: 0.7 },
});
