/*
 * Shows what a parsed file holds, lets the reader set how reviews and notes are treated, and
 * starts the import. The counts come from previewImport and decide which lines and choices appear
 * at all. The options live with the parent: each change goes up through onChange, and the current
 * options go to start.run together with the file. While the start is busy, the choices and the
 * button for another file are disabled, so neither can be changed from here.
 */
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { ThemedText } from "@/ui/ThemedText";

import { type ParsedImportFile, previewImport } from "../importFile";
import type { ImportOptions } from "../imports";
import { ChoiceList } from "./ChoiceList";
import { FilledCard } from "./FilledCard";
import type { StartImport } from "./useStartImport";

/**
 * The order in which the counts are shown. Each name is both a field of ImportPreview and the last
 * part of a translation key, so a new entry needs both. The total is left out because the heading
 * shows it.
 */
const LISTED_COUNTS = [
  "read",
  "reading",
  "toRead",
  "didNotFinish",
  "other",
  "rated",
  "reviews",
  "notes",
  "owned",
] as const;

interface ChosenFileProps {
  file: ParsedImportFile;
  options: ImportOptions;
  /**
   * Gets only the field that changed, such as { notes: "skip" }, so the parent has to merge it
   * into the options it holds.
   */
  onChange: (change: Partial<ImportOptions>) => void;
  start: StartImport;
  onForget: () => void;
}

/** What is in the file, and what the reader wants of it. */
export function ChosenFile({ file, options, onChange, start, onForget }: ChosenFileProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  // Counts the rows that were kept. Skipped ones are not part of the total in the heading and on
  // the start button; they have a line of their own.
  const preview = previewImport(file.rows);

  // Ratings get an explanation instead of a choice, as "ignore" is the only value their option
  // allows. The lists for reviews and notes appear only when the file has some, yet start.run
  // receives the full options either way, so a hidden list still passes on the value the parent
  // holds.
  return (
    <>
      <FilledCard>
        <ThemedText type="smallBold" role="heading">
          {t("imports.preview.books", counted(preview.total))}
        </ThemedText>
        <View>
          {LISTED_COUNTS.filter((name) => preview[name] > 0).map((name) => (
            <ThemedText key={name} type="small">
              {t(`imports.preview.${name}`, counted(preview[name]))}
            </ThemedText>
          ))}
        </View>
        {file.skipped > 0 && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("imports.preview.skipped", counted(file.skipped))}
          </ThemedText>
        )}
      </FilledCard>
      {preview.rated > 0 && (
        <View>
          <ThemedText type="smallBold">{t("imports.options.ratings")}</ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t("imports.options.ratingsHelp")}
          </ThemedText>
        </View>
      )}
      {preview.reviews > 0 && (
        <ChoiceList
          label={t("imports.options.reviews")}
          choices={[
            {
              value: "reviews",
              label: t("imports.options.reviewsAdd"),
              help: t("imports.options.reviewsAddHelp"),
            },
            { value: "notes", label: t("imports.options.reviewsAsNotes") },
            { value: "skip", label: t("imports.options.reviewsSkip") },
          ]}
          value={options.reviews}
          onChange={(reviews) => onChange({ reviews })}
          disabled={start.isBusy}
        />
      )}
      {preview.notes > 0 && (
        <ChoiceList
          label={t("imports.options.notes")}
          choices={[
            { value: "notes", label: t("imports.options.notesAdd") },
            { value: "skip", label: t("imports.options.notesSkip") },
          ]}
          value={options.notes}
          onChange={(notes) => onChange({ notes })}
          disabled={start.isBusy}
        />
      )}
      <ThemedText type="small" themeColor="textSecondary">
        {t("imports.options.privacy")}
      </ThemedText>
      <ErrorText message={start.error} />
      <Button
        label={t("imports.start", counted(preview.total))}
        loading={start.isBusy}
        onPress={() => void start.run(file, options)}
      />
      <Button
        label={t("imports.chooseDifferent")}
        variant="secondary"
        disabled={start.isBusy}
        onPress={onForget}
      />
    </>
  );
}
