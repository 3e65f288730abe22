import CalendarDays from "lucide-react-native/icons/calendar-days";
import { useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { pickWorkCoverUrl } from "@/catalog/covers";
import { listAuthors } from "@/catalog/works";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { formatAppointment } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ClubBook } from "../clubs";
import { ClubReadCard } from "./ClubReadCard";
import { MyBookStatus } from "./MyBookStatus";
import type { ClubReadState } from "./useClubRead";

const COVER_WIDTH = 96;

interface CurrentBookCardProps {
  book: ClubBook;
  /** The next one about this book. */
  meeting: { starts_at: string } | undefined;
  read: ClubReadState;
}

/** The book that the club reads now, when it meets about it, how far this reader is, and who reads along. */
export function CurrentBookCard({ book, meeting, read: { read, reload } }: CurrentBookCardProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { textSecondary } = useTheme();
  const { work_id: workId, works: work } = book;
  const title = work?.title ?? t("clubs.unavailableBook");
  // The club may have begun another book since.
  const isOfThisBook = read?.clubBookId === book.id;
  useEffect(() => {
    if (!isOfThisBook) void reload();
  }, [isOfThisBook, book.id, reload]);
  const bookRead = isOfThisBook ? read : null;
  const authors = listAuthors(work?.work_authors ?? []).map(({ name }) => name);

  return (
    <PageCard>
      <Pressable
        role="link"
        disabled={!work}
        onPress={() => openBookPage(workId)}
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
          {meeting && (
            <View style={styles.meeting}>
              <View aria-hidden>
                <CalendarDays size={16} color={textSecondary} />
              </View>
              <ThemedText type="small" themeColor="textSecondary" style={styles.when}>
                {t("clubs.booksTab.meeting", {
                  when: formatAppointment(meeting.starts_at, locale),
                })}
              </ThemedText>
            </View>
          )}
          <MyBookStatus workId={workId} read={bookRead} />
        </View>
      </Pressable>
      {bookRead && <ClubReadCard read={bookRead} />}
    </PageCard>
  );
}

const styles = StyleSheet.create({
  book: { flexDirection: "row", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.one },
  title: { fontSize: 18, lineHeight: 24, fontWeight: 700 },
  meeting: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
  when: { flexShrink: 1 },
  pressed: { opacity: 0.7 },
});
