import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

import type { ParsedImportFile } from "../importFile";
import { IMPORT_SOURCES, type ImportSource } from "../importRows";
import type { ImportOptions } from "../imports";
import { ChoiceList } from "./ChoiceList";
import { chooseImportFile } from "./chooseImportFile";
import { ChosenFile } from "./ChosenFile";
import { FilledCard } from "./FilledCard";
import type { StartImport } from "./useStartImport";

const DEFAULT_OPTIONS: ImportOptions = { ratings: "ignore", reviews: "reviews", notes: "notes" };

/** Where a reader chooses their file and what becomes of it. */
export function ImportSetup({ start }: { start: StartImport }) {
  const { t } = useTranslation();
  const [source, setSource] = useState<ImportSource>("goodreads");
  const [file, setFile] = useState<ParsedImportFile | null>(null);
  const [options, setOptions] = useState(DEFAULT_OPTIONS);
  const choose = useAction(async () => setFile(await chooseImportFile(source)), {
    fallback: t("imports.problems.unreadable"),
  });

  if (file) {
    return (
      <ChosenFile
        file={file}
        options={options}
        onChange={(changes) => setOptions((last) => ({ ...last, ...changes }))}
        start={start}
        onForget={() => {
          start.clearError();
          setFile(null);
        }}
      />
    );
  }
  return (
    <>
      <ThemedText themeColor="textSecondary">{t("imports.intro")}</ThemedText>
      <ChoiceList
        label={t("imports.sourceLabel")}
        choices={IMPORT_SOURCES.map((value) => ({ value, label: t(`imports.sources.${value}`) }))}
        value={source}
        onChange={(next) => {
          choose.clearError();
          setSource(next);
        }}
        disabled={choose.isBusy}
      />
      <FilledCard>
        <ThemedText type="small">{t(`imports.howTo.${source}`)}</ThemedText>
      </FilledCard>
      <ErrorText message={choose.error} />
      <Button
        label={t(choose.isBusy ? "imports.readingFile" : "imports.chooseFile")}
        loading={choose.isBusy}
        onPress={() => void choose.run()}
      />
    </>
  );
}
