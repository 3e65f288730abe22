import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { Fonts, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { type BookNote, countNotesByKind, NOTE_KINDS } from "./noteRules";
import { getBookNotes } from "./notes";

/** For the page that shows the row: its notes are read along with what else the page needs. */
export function useBookNotes(workId: string) {
  const { t } = useTranslation();
  return useLoad(() => getBookNotes(workId), [workId], {
    on: "focus",
    fallback: t("library.notes.loadFailed"),
  });
}

interface BookNotesRowProps {
  workId: string;
  journal: ReturnType<typeof useBookNotes>;
}

/** On a book's page: leads to the reader's journal about it, and shows its newest entry. */
export function BookNotesRow({ workId, journal }: BookNotesRowProps) {
  const { t } = useTranslation();
  const { border, textSecondary } = useTheme();
  const { data: notes, error, isLoading, reload } = journal;
  const title = t("library.notes.title");
  const summary = useSummary(notes);
  const isEmpty = notes?.length === 0;

  return (
    <>
      <Pressable
        role="link"
        aria-label={summary ? `${title}: ${summary}` : title}
        accessibilityHint={t("library.notes.row.hint")}
        onPress={() =>
          openPage({
            pathname: "/book/[workId]/notes",
            // Whoever has none yet comes to write the first one.
            params: { workId, ...(isEmpty && { add: "1" }) },
          })
        }
        style={({ pressed }) => [styles.row, { borderTopColor: border }, pressed && styles.pressed]}
      >
        <View style={styles.text}>
          <ThemedText type="smallBold">{title}</ThemedText>
          {(summary || !error) && (
            <ThemedText type="small" themeColor="textSecondary">
              {/* Its line is there from the start, so that nothing below moves. */}
              {summary ?? " "}
            </ThemedText>
          )}
          {notes?.[0] && <NotePeek note={notes[0]} />}
        </View>
        <View aria-hidden>
          <ChevronRight size={20} color={textSecondary} />
        </View>
      </Pressable>
      {error && (
        <View style={styles.failure}>
          <ErrorText message={error} style={styles.text} />
          <Button
            label={t("common.retry")}
            variant="ghost"
            size="small"
            loading={isLoading}
            onPress={() => void reload()}
          />
        </View>
      )}
    </>
  );
}

/** "2 notes · 1 word"; null as long as nothing is known. */
function useSummary(notes: BookNote[] | undefined): string | null {
  const { t } = useTranslation();
  if (!notes) return null;
  if (notes.length === 0) return t("library.notes.empty");
  const counts = countNotesByKind(notes);
  return joinParts(
    ...NOTE_KINDS.map(
      (kind) => counts[kind] > 0 && t(`library.notes.filter.${kind}`, { count: counts[kind] }),
    ),
  );
}

function NotePeek({ note }: { note: BookNote }) {
  const { t } = useTranslation();
  const { accentSurface } = useTheme();
  const { kind, body, word } = note;
  if (kind === "quote") {
    return (
      <View style={[styles.quote, { backgroundColor: accentSurface }]}>
        <ThemedText numberOfLines={1} style={styles.quoteText}>
          {t("library.notes.row.quote", { text: note.quoteText ?? "" })}
        </ThemedText>
      </View>
    );
  }
  const text =
    kind === "word" && body ? t("library.notes.row.word", { word, meaning: body }) : null;
  return (
    <ThemedText type="small" numberOfLines={1}>
      {text ?? word ?? body}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderTopWidth: 1,
  },
  text: { flex: 1 },
  // The button's label, not its empty edge, ends with the row's content.
  failure: { flexDirection: "row", alignItems: "center", paddingLeft: Spacing.three },
  quote: {
    marginTop: Spacing.one,
    paddingVertical: Spacing.one,
    paddingHorizontal: Spacing.two,
    borderRadius: Spacing.two,
  },
  quoteText: { fontFamily: Fonts.serif, fontStyle: "italic", fontSize: 15, lineHeight: 22 },
  pressed: { opacity: 0.6 },
});
