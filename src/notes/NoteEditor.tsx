import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { countCharacters } from "@/backend/text";
import { CharactersLeft } from "@/ui/CharactersLeft";
import { ChipChoice } from "@/ui/ChipChoice";
import { FormActions } from "@/ui/FormActions";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { WordDefinitions } from "./dictionary/WordDefinitions";
import {
  canShareNote,
  NOTE_AUDIENCES,
  NOTE_KINDS,
  NOTE_TEXT_MAX_LENGTH,
  type NoteDraft,
  type NoteFields,
  parseNoteDraft,
  QUOTE_MAX_LENGTH,
} from "./noteRules";

interface NoteEditorProps {
  title: string;
  draft: NoteDraft;
  onChange: (changes: Partial<NoteDraft>) => void;
  /** Only of a new entry. */
  isKindChangeable?: boolean;
  /** After a report it can't be shared any more. */
  isTakenDown?: boolean;
  /** Once it was opened; when it comes back into view, the focus stays where it is. */
  takesFocus: boolean;
  onSave: (fields: NoteFields) => Promise<void>;
  onCancel: () => void;
}

/** Its texts may grow too long: a reader sees what is wrong rather than losing the end of what they pasted. */
export function NoteEditor(props: NoteEditorProps) {
  const { draft, onSave, onCancel } = props;
  const { t } = useTranslation();
  const { border } = useTheme();
  const locale = useFormatLocale();
  const [takesFocus, setTakesFocus] = useState(props.takesFocus);
  const save = useAction(async () => onSave(parseNoteDraft(draft, locale)));
  const change = (changes: Partial<NoteDraft>) => {
    // It would show, and be gone with the form.
    if (save.isBusy) return;
    save.clearError();
    props.onChange(changes);
  };
  const part = { draft, onChange: change, isBusy: save.isBusy };

  return (
    <View style={[styles.editor, { borderColor: border }]}>
      <ThemedText type="smallBold" role="heading">
        {props.title}
      </ThemedText>
      {props.isKindChangeable && (
        <ChipChoice
          label={t("library.notes.kindLabel")}
          options={NOTE_KINDS}
          nameOf={(kind) => t(`library.notes.kind.${kind}`)}
          value={draft.kind}
          onChange={(kind) => {
            setTakesFocus(true);
            change({ kind });
          }}
          disabled={save.isBusy}
        />
      )}
      <OwnField {...part} takesFocus={takesFocus} />
      <TextPart {...part} takesFocus={takesFocus} />
      <TextField
        label={t("library.notes.fields.page")}
        value={draft.pageText}
        onChangeText={(pageText) => change({ pageText })}
        keyboardType="number-pad"
        maxLength={5}
        readOnly={save.isBusy}
      />
      {canShareNote(draft.kind) && <Sharing {...part} isTakenDown={props.isTakenDown ?? false} />}
      <FormActions
        label={t("library.notes.save")}
        saving={save}
        isWide
        onSave={() => void save.run()}
        onCancel={onCancel}
      />
    </View>
  );
}

interface PartProps {
  draft: NoteDraft;
  onChange: (changes: Partial<NoteDraft>) => void;
  isBusy: boolean;
}

interface FieldProps extends PartProps {
  takesFocus: boolean;
}

/** The passage of a quote, or a word with its look-up. */
function OwnField({ draft, onChange, isBusy, takesFocus }: FieldProps) {
  const { t } = useTranslation();
  if (draft.kind === "quote") {
    return (
      <View>
        <TextField
          label={t("library.notes.fields.quote")}
          placeholder={t("library.notes.fields.quotePlaceholder")}
          value={draft.quote}
          onChangeText={(quote) => onChange({ quote })}
          readOnly={isBusy}
          autoFocus={takesFocus}
          multiline
        />
        <CharactersLeft length={countCharacters(draft.quote)} limit={QUOTE_MAX_LENGTH} from={100} />
      </View>
    );
  }
  if (draft.kind === "note") return null;
  return (
    <>
      <TextField
        label={t("library.notes.fields.word")}
        placeholder={t("library.notes.fields.wordPlaceholder")}
        value={draft.word}
        onChangeText={(word) => onChange({ word })}
        autoCapitalize="none"
        readOnly={isBusy}
        autoFocus={takesFocus}
      />
      <WordDefinitions
        word={draft.word}
        meaning={draft.text}
        onPick={(text) => onChange({ text })}
      />
    </>
  );
}

function TextPart({ draft, onChange, isBusy, takesFocus }: FieldProps) {
  const { t } = useTranslation();
  const { kind } = draft;
  return (
    <View>
      <TextField
        label={t(`library.notes.fields.text.${kind}`)}
        placeholder={kind === "note" ? t("library.notes.fields.notePlaceholder") : undefined}
        value={draft.text}
        onChangeText={(text) => onChange({ text })}
        helperText={kind === "word" ? t("library.notes.fields.meaningHint") : null}
        readOnly={isBusy}
        autoFocus={takesFocus && kind === "note"}
        multiline
      />
      <CharactersLeft
        length={countCharacters(draft.text)}
        limit={NOTE_TEXT_MAX_LENGTH}
        from={200}
      />
    </View>
  );
}

function Sharing({ draft, onChange, isBusy, isTakenDown }: PartProps & { isTakenDown: boolean }) {
  const { t } = useTranslation();
  const { audience } = draft;
  const title = t("library.notes.sharing.title");
  return (
    <View style={styles.sharing}>
      <ThemedText type="small">{title}</ThemedText>
      {isTakenDown ? (
        <ThemedText type="small" themeColor="textSecondary">
          {t("library.notes.sharing.takenDown")}
        </ThemedText>
      ) : (
        <>
          <ChipChoice
            label={title}
            options={NOTE_AUDIENCES}
            nameOf={(option) => t(`library.notes.sharing.audience.${option}`)}
            value={audience}
            onChange={(next) => onChange({ audience: next })}
            helperText={t(`library.notes.sharing.audienceHelp.${audience}`)}
            disabled={isBusy}
          />
          {audience !== "only_me" && (
            <SwitchRow
              label={t("library.notes.sharing.spoilers")}
              help={t("library.notes.sharing.spoilersHint")}
              isOn={draft.hasSpoilers}
              onChange={(hasSpoilers) => onChange({ hasSpoilers })}
              disabled={isBusy}
            />
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  editor: {
    borderWidth: 1,
    borderRadius: Spacing.three,
    padding: Spacing.three,
    gap: Spacing.three,
  },
  sharing: { gap: Spacing.two },
});
