import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { BookNote } from "./noteRules";
import { QuoteBlock } from "./QuoteBlock";

interface NoteContentProps {
  note: BookNote;
  showsKindLabel: boolean;
  onAddMeaning: () => void;
}

/** What the reader wrote down, in the look of its kind. */
export function NoteContent({ note, showsKindLabel, onAddMeaning }: NoteContentProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const { kind, body } = note;

  if (kind === "note") return <ThemedText>{body}</ThemedText>;
  if (kind === "quote") {
    return (
      <>
        <QuoteBlock text={note.quoteText ?? ""} />
        {body && <ThemedText themeColor="textSecondary">{body}</ThemedText>}
      </>
    );
  }
  return (
    <View style={[styles.word, { borderColor: border }]}>
      {showsKindLabel && (
        <ThemedText type="small" themeColor="accent">
          {t("library.notes.kind.word")}
        </ThemedText>
      )}
      <ThemedText type="subtitle" style={styles.headword}>
        {note.word}
      </ThemedText>
      {body ? (
        <ThemedText>{body}</ThemedText>
      ) : (
        <TextLink label={t("library.notes.addMeaning")} onPress={onAddMeaning} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  word: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.one },
  headword: { fontSize: 24, lineHeight: 32 },
});
