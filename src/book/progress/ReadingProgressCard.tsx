import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { AddNoteButton } from "@/notes/AddNoteButton";
import { Button } from "@/ui/Button";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { takeFocus } from "@/ui/takeFocus";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import { RetryLine } from "../RetryLine";
import { ProgressEditor } from "./ProgressEditor";
import { ProgressHistory } from "./ProgressHistory";
import { ProgressLine } from "./ProgressLine";
import { ReadingTimer } from "./ReadingTimer";

/** How far the reader is with the book, and what they do about it while they read. */
export function ReadingProgressCard() {
  const { t } = useTranslation();
  const { workId, data, progress, changeStatus } = useBookPage();

  if (data.progress === undefined) {
    return (
      <RetryLine>
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.progress.unavailable")}
        </ThemedText>
      </RetryLine>
    );
  }
  return (
    <>
      <ProgressLine progress={progress.progress} total={progress.total} />
      {!progress.isEditing && (
        <View style={styles.row}>
          <View style={styles.wide}>
            <Button
              ref={progress.wasEdited ? returnFocus : undefined}
              label={t("book.actions.updateProgress")}
              onPress={progress.open}
            />
          </View>
          <AddNoteButton workId={workId} />
        </View>
      )}
      <Updates />
      <ReadingTimer />
      {progress.isEditing && <ProgressEditor />}
      {progress.hasReachedEnd && (
        <InlinePrompt
          message={t("book.progress.finishedPrompt")}
          primaryLabel={t("book.actions.markFinished")}
          // The question goes with the status, and stays when that couldn't be saved.
          onPrimary={() => changeStatus("finished")}
          secondaryLabel={t("book.progress.notYet")}
          onSecondary={progress.closeEndQuestion}
        />
      )}
    </>
  );
}

/** A closed editor leaves the keyboard and the screen reader where they came from. */
function returnFocus(button: View | null): void {
  if (button) takeFocus(button);
}

function Updates() {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { progress } = useBookPage().progress;
  const [isOpen, setIsOpen] = useState(false);
  if (!progress || !(progress.recordedOn || isOpen)) return null;
  return (
    <View>
      <View style={[styles.row, styles.updated]}>
        <ThemedText type="small" themeColor="textSecondary" style={styles.wide}>
          {progress.recordedOn &&
            t("book.progress.updated", { date: formatDay(progress.recordedOn, locale) })}
        </ThemedText>
        <Button
          label={t(`book.progress.history.${isOpen ? "hide" : "show"}`)}
          variant="ghost"
          size="small"
          onPress={() => setIsOpen(!isOpen)}
        />
      </View>
      {isOpen && (
        <View style={styles.history}>
          <ProgressHistory progress={progress} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  wide: { flex: 1 },
  // The button's label, not its empty edge, ends with the card's content.
  updated: { marginRight: -Spacing.three, marginVertical: -Spacing.two },
  history: { marginTop: Spacing.three },
});
