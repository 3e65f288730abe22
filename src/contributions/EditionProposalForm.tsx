import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { makeRequestKey } from "@/backend/requestKey";
import { checkEdition } from "@/catalog/typedBook";
import { BOOK_FORMATS, type BookFormat } from "@/library/formats";
import { ButtonRow } from "@/ui/ButtonRow";
import { Chip } from "@/ui/Chip";
import { useUnsavedChanges } from "@/ui/drafts";
import { FormActions } from "@/ui/FormActions";
import { useAction, useDraft } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import type { useKeptInView } from "@/ui/useKeptInView";

import { type EditionProposal, proposeBookEdition } from "./editionProposals";
import { parsePageCount } from "./pageCounts";

interface EditionProposalFormProps {
  workId: string;
  onSaved: (editionId: string, format: BookFormat | null) => void;
  onCancel: () => void;
  editionView: ReturnType<typeof useKeptInView>;
}

const EMPTY: Required<EditionProposal> = {
  title: "",
  publisher: "",
  year: "",
  pages: "",
  isbn: "",
  language: "",
  format: null,
};

/** Adds an edition that the catalog lacks. Until it is reviewed, only its proposer sees it. */
export function EditionProposalForm(props: EditionProposalFormProps) {
  const { workId, onSaved, onCancel, editionView } = props;
  const { t } = useTranslation();
  const [requestKey] = useState(makeRequestKey);
  const { values: typed, change, isDirty } = useDraft(EMPTY);
  useUnsavedChanges(isDirty);

  const save = useAction(async () => {
    checkEdition(typed);
    if (parsePageCount(typed.pages) === "invalid") {
      throw new Error(t("book.corrections.errors.pageCount"));
    }
    onSaved(await proposeBookEdition(workId, typed, requestKey), typed.format);
  });

  const fieldProps = (name: Exclude<keyof EditionProposal, "format">, maxLength: number) => ({
    value: typed[name],
    onChangeText: (text: string) => change({ [name]: text }),
    maxLength,
    readOnly: save.isBusy,
  });
  return (
    <View {...editionView} style={styles.form}>
      <ThemedText type="smallBold" role="heading">
        {t("book.covers.addEdition")}
      </ThemedText>
      <TextField label={t("book.covers.editionTitle")} autoFocus {...fieldProps("title", 300)} />
      <TextField label={t("book.publisherLabel")} {...fieldProps("publisher", 200)} />
      <View style={styles.pair}>
        <View style={styles.half}>
          <TextField
            label={t("book.yearLabel")}
            keyboardType="number-pad"
            {...fieldProps("year", 4)}
          />
        </View>
        <View style={styles.half}>
          <TextField
            label={t("book.pagesLabel")}
            keyboardType="number-pad"
            {...fieldProps("pages", 5)}
          />
        </View>
      </View>
      <TextField label={t("book.isbnLabel")} autoCorrect={false} {...fieldProps("isbn", 24)} />
      <TextField label={t("book.languageLabel")} {...fieldProps("language", 16)} />
      <View role="radiogroup" aria-label={t("book.formatLabel")} style={styles.format}>
        <ThemedText type="small">{t("book.formatLabel")}</ThemedText>
        <ButtonRow>
          {BOOK_FORMATS.map((format) => (
            <Chip
              key={format}
              role="radio"
              label={t(`book.format.${format}`)}
              isSelected={format === typed.format}
              onPress={() => change({ format })}
              disabled={save.isBusy}
            />
          ))}
        </ButtonRow>
      </View>
      <FormActions
        label={t("book.covers.addEdition")}
        saving={save}
        onSave={() => void save.run()}
        onCancel={onCancel}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.three },
  pair: { flexDirection: "row", alignItems: "flex-end", gap: Spacing.three },
  half: { flex: 1 },
  format: { gap: Spacing.two },
});
