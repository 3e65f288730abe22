import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ISBN_INPUT } from "@/catalog/isbn";
import { checkEdition } from "@/catalog/typedBook";
import { BOOK_FORMATS, type BookFormat } from "@/library/formats";
import { ChipChoice } from "@/ui/ChipChoice";
import { FormActions } from "@/ui/FormActions";
import type { useKeptInView } from "@/ui/PageScroll";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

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
  const form = useForm({
    initial: EMPTY,
    async send({ id, values }) {
      checkEdition(values);
      if (parsePageCount(values.pages) === "invalid") {
        throw new Error(t("book.corrections.errors.pageCount"));
      }
      return proposeBookEdition(workId, values, id);
    },
    onSent: (editionId) => onSaved(editionId, form.values.format),
  });

  const fieldProps = (name: Exclude<keyof EditionProposal, "format">, maxLength: number) => ({
    ...form.field(name),
    maxLength,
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
      <TextField label={t("book.isbnLabel")} {...ISBN_INPUT} {...form.field("isbn")} />
      <TextField label={t("book.languageLabel")} {...fieldProps("language", 300)} />
      <ChipChoice
        label={t("book.formatLabel")}
        labelType="small"
        options={BOOK_FORMATS}
        nameOf={(format) => t(`book.format.${format}`)}
        value={form.values.format}
        onChange={(format) => form.change({ format })}
        disabled={form.isBusy}
      />
      <FormActions
        label={t("book.covers.addEdition")}
        saving={form}
        onSave={form.submit}
        onCancel={onCancel}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.three },
  pair: { flexDirection: "row", alignItems: "flex-end", gap: Spacing.three },
  half: { flex: 1 },
});
