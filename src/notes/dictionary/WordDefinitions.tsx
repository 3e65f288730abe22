import Search from "lucide-react-native/icons/search";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { getErrorMessage } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";
import { useStore } from "@/backend/store";
import { Button } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import {
  DICTIONARY_LANGUAGES,
  dictionaryLanguage,
  type DictionaryQuery,
  keyOfQuery,
  lookups,
  lookUpWord,
  toDictionaryQuery,
} from "./lookUp";
import { MeaningChoice } from "./MeaningChoice";

interface WordDefinitionsProps {
  word: string;
  meaning: string;
  onPick: (meaning: string) => void;
}

/** Looks the typed word up, and offers what the dictionary says as its meaning. */
export function WordDefinitions({ word, meaning, onPick }: WordDefinitionsProps) {
  const { t } = useTranslation();
  const query = toDictionaryQuery(word, useStore(dictionaryLanguage));
  const { meanings, isLoading, error, lookUp } = useLookup(query);
  const note = isLoading
    ? t("library.notes.dictionary.lookingUp")
    : (error ?? (meanings?.length === 0 ? t("library.notes.dictionary.notFound") : null));

  return (
    <View style={styles.block}>
      <View style={styles.controls}>
        {query.source === "jmdict" ? (
          <ThemedText type="small" themeColor="textSecondary">
            {t("library.notes.dictionary.japaneseWord")}
          </ThemedText>
        ) : (
          <LanguageChoice />
        )}
        <Button
          label={t("library.notes.dictionary.lookUp")}
          accessibilityLabel={
            query.word ? t("library.notes.dictionary.lookUpLabel", { word: query.word }) : undefined
          }
          icon={Search}
          variant="secondary"
          size="small"
          loading={isLoading}
          disabled={!query.word}
          onPress={() => void lookUp()}
        />
      </View>
      <View aria-live="polite">
        {note && (
          <View style={styles.note}>
            {isLoading && <LoadingIndicator aria-hidden />}
            <ThemedText type="small" themeColor="textSecondary" style={styles.noteText}>
              {note}
            </ThemedText>
          </View>
        )}
        {!note && meanings && (
          <MeaningChoice
            meanings={meanings}
            source={query.source}
            meaning={meaning}
            onPick={onPick}
          />
        )}
      </View>
    </View>
  );
}

/** What is known of the word. An answer that comes after it has changed shows when it is typed again. */
function useLookup(query: DictionaryQuery) {
  const key = keyOfQuery(query);
  const meanings = useStore(lookups).get(key);
  const [last, setLast] = useState<{ key: string; error: string | null } | null>(null);
  const current = last?.key === key ? last : null;

  async function lookUp(): Promise<void> {
    setLast({ key, error: null });
    const outcome = await lookUpWord(query).then(
      () => null,
      (failure: unknown) => ({ key, error: getErrorMessage(failure) }),
    );
    setLast((newest) => (newest?.key === key ? outcome : newest));
  }
  return {
    meanings,
    isLoading: current?.error === null,
    error: current?.error ?? null,
    lookUp,
  };
}

function LanguageChoice() {
  const { t } = useTranslation();
  const language = useStore(dictionaryLanguage);
  return (
    <ChipChoice
      label={t("library.notes.dictionary.languageLabel")}
      options={DICTIONARY_LANGUAGES}
      nameOf={(option) => t(`library.notes.dictionary.language.${option}`)}
      value={language}
      onChange={dictionaryLanguage.set}
    />
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.two },
  controls: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "space-between",
    alignItems: "center",
    gap: Spacing.two,
  },
  note: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  noteText: { flexShrink: 1 },
});
