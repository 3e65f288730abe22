import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { BookSectionTitle } from "@/library/BookSectionTitle";
import { WriterLine } from "@/people/WriterLine";
import { ReportMenu } from "@/safety/ReportMenu";
import { submitReport } from "@/safety/reports";
import { Button } from "@/ui/Button";
import { formatDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { usePagedList } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { QuoteBlock } from "./QuoteBlock";
import { getBookSharedNotes, type SharedNote } from "./sharedNotes";

/** On a book's page: what other readers let this one read of their notes. Nothing as long as there is none. */
export function SharedNotes({ workId }: { workId: string }) {
  const { t } = useTranslation();
  const [reported, setReported] = useState<SharedNote | null>(null);
  const [isReportSent, setIsReportSent] = useState(false);
  const notes = usePagedList<SharedNote>(
    (loaded) => getBookSharedNotes(workId, loaded.length),
    (note) => note.id,
    [workId],
    { fallback: t("library.notes.sharing.fromReaders.loadFailed") },
  );

  const hasNone = !notes.items?.length;
  if (hasNone && (!notes.error || notes.isLoading)) return null;
  return (
    <View style={styles.section}>
      <BookSectionTitle>{t("library.notes.sharing.fromReaders.title")}</BookSectionTitle>
      {notes.items?.map((note) => (
        <SharedNoteCard key={note.id} note={note} onOptions={() => setReported(note)} />
      ))}
      {hasNone && <LoadingOrError error={notes.error} onRetry={() => void notes.reload()} />}
      {!hasNone && <ErrorText message={notes.moreError ?? notes.error} />}
      {notes.hasMore && (
        <Button
          label={t("library.notes.sharing.fromReaders.showMore")}
          variant="secondary"
          size="small"
          loading={notes.isLoadingMore}
          onPress={() => void notes.loadMore()}
        />
      )}
      <PoliteNote>{isReportSent ? t("safety.report.sent") : null}</PoliteNote>
      {reported && (
        <ReportMenu
          title={t("library.notes.sharing.fromReaders.options", {
            name: nameOrUsername(reported.author),
          })}
          actionLabel={t("safety.report.note")}
          reasonsTitle={t("safety.report.noteTitle")}
          onReport={(reason) => submitReport("note", reported.id, reason)}
          onClose={() => setReported(null)}
          onSent={() => {
            setReported(null);
            setIsReportSent(true);
          }}
        />
      )}
    </View>
  );
}

interface SharedNoteCardProps {
  note: SharedNote;
  onOptions: () => void;
}

function SharedNoteCard({ note, onOptions }: SharedNoteCardProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const locale = useFormatLocale();
  const name = nameOrUsername(note.author);
  const date = formatDate(note.createdAt, locale);

  return (
    <View style={[styles.card, { borderTopColor: border }]}>
      <View style={styles.header}>
        <WriterLine
          person={note.author}
          name={name}
          date={note.isFriend ? t("book.readers.friendOn", { date }) : date}
          avatarSize={32}
        />
        <IconButton
          icon={Ellipsis}
          label={t("library.notes.sharing.fromReaders.options", { name })}
          onPress={onOptions}
          isPlain
        />
      </View>
      <SharedContent note={note} />
      {note.page !== null && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("library.notes.page", { page: note.page.toLocaleString(locale) })}
        </ThemedText>
      )}
    </View>
  );
}

/** A note with spoilers waits until the reader asks for it. */
function SharedContent({ note }: { note: SharedNote }) {
  const { t } = useTranslation();
  const [isRevealed, setIsRevealed] = useState(false);
  if (note.hasSpoilers && !isRevealed) {
    const show = t("library.notes.sharing.fromReaders.show");
    const name = nameOrUsername(note.author);
    return (
      <View style={styles.spoilers}>
        <ThemedText type="small" themeColor="textSecondary">
          {t("library.notes.sharing.fromReaders.spoilers")}
        </ThemedText>
        <Button
          label={show}
          accessibilityLabel={`${show}: ${t("library.notes.sharing.fromReaders.options", { name })}`}
          variant="ghost"
          size="small"
          onPress={() => setIsRevealed(true)}
        />
      </View>
    );
  }
  const isQuote = note.kind === "quote";
  return (
    <>
      {isQuote && <QuoteBlock text={note.quoteText ?? ""} />}
      {note.body && (
        <ThemedText themeColor={isQuote ? "textSecondary" : "text"}>{note.body}</ThemedText>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.three },
  card: {
    gap: Spacing.two,
    paddingTop: Spacing.three,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  spoilers: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.one },
});
