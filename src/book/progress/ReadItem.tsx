import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PartialDateField } from "@/library/PartialDateField";
import { deleteReading, isOpenRead, type Reading, updateReadingDates } from "@/library/readings";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { DateField } from "@/ui/DateField";
import { FormActions } from "@/ui/FormActions";
import { useToday } from "@/ui/now";
import { readDateParts } from "@/ui/partialDay";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { useBookPage } from "../bookPage";
import { useReadingText } from "../readingTexts";
import { RemovalQuestion } from "../RemovalQuestion";
import { readTypedDates, toTypedReadDates } from "./readDates";

/** One read of the book, to look at, correct or remove. */
export function ReadItem({ read }: { read: Reading }) {
  const { t } = useTranslation();
  const { data, showSaved } = useBookPage();
  const [mode, setMode] = useState<"shown" | "edited" | "removed">("shown");
  const show = () => setMode("shown");

  if (mode === "edited") return <ReadEditor read={read} onClose={show} />;
  if (mode === "removed") {
    return (
      <RemovalQuestion
        question={t("book.history.removeConfirm")}
        onRemove={async () => {
          await deleteReading(read.id);
          // Without its open read the book has another status: the question stays until that shows.
          await showSaved({ history: data.history.filter((other) => other !== read) });
        }}
        onClose={show}
      />
    );
  }
  return (
    <ReadLine read={read} onEdit={() => setMode("edited")} onRemove={() => setMode("removed")} />
  );
}

interface ReadLineProps {
  read: Reading;
  onEdit: () => void;
  onRemove: () => void;
}

function ReadLine({ read, onEdit, onRemove }: ReadLineProps) {
  const { t } = useTranslation();
  const text = useReadingText()(read);
  return (
    <View style={styles.line}>
      <ThemedText type="small" style={styles.text}>
        {text}
      </ThemedText>
      <Button
        label={t("book.history.edit")}
        accessibilityLabel={`${t("book.history.edit")}: ${text}`}
        variant="ghost"
        size="small"
        onPress={onEdit}
      />
      <Button
        label={t("book.history.remove")}
        accessibilityLabel={`${t("book.history.remove")}: ${text}`}
        variant="ghost"
        size="small"
        onPress={onRemove}
      />
    </View>
  );
}

function ReadEditor({ read, onClose }: { read: Reading; onClose: () => void }) {
  const { t } = useTranslation();
  const { showSaved } = useBookPage();
  const form = useForm({
    initial: { ...toTypedReadDates(read), stoppedOn: read.stoppedOn },
    async send({ values: typed, changes }) {
      const { stoppedOn } = typed;
      const rules = { needsFinish: read.finishedOn !== null, stoppedOn };
      const { startedOn, finishedOn } = readTypedDates(typed, rules);
      await updateReadingDates(read.id, {
        ...(changes.started && { startedOn }),
        // A finish without a date stays one.
        ...(changes.finished && finishedOn && { finishedOn }),
        ...(changes.stoppedOn && { stoppedOn }),
      });
      await showSaved();
    },
    onSent: onClose,
  });
  const { values, change } = form;
  const isFinished = !isOpenRead(read) && !read.stoppedOn;
  const typedStart = readDateParts(values.started, useToday());

  return (
    <Card>
      <PartialDateField
        label={t("book.dates.started")}
        parts={values.started}
        onChangeParts={(started) => change({ started })}
        hasHint={!isFinished}
      />
      {isFinished && (
        <PartialDateField
          label={t("book.dates.finished")}
          parts={values.finished}
          onChangeParts={(finished) => change({ finished })}
          hasHint
        />
      )}
      {read.stoppedOn && (
        <DateField
          label={t("book.dates.stopped")}
          value={values.stoppedOn}
          minimumDate={typedStart.kind === "valid" ? typedStart.value.on : undefined}
          onChange={(stoppedOn) => change({ stoppedOn })}
        />
      )}
      <FormActions
        label={t("book.history.save")}
        saving={form}
        onSave={form.submit}
        onCancel={onClose}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  // The last button's label, not its empty edge, ends with the row's content.
  line: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  text: { flex: 1 },
});
