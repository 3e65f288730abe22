import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface RemovalQuestionProps {
  question: string;
  onRemove: () => Promise<void>;
  onClose: () => void;
}

/** Stands in the place of what it would remove from a list. */
export function RemovalQuestion({ question, onRemove, onClose }: RemovalQuestionProps) {
  const { t } = useTranslation();
  const { run, isBusy, error } = useAction(onRemove);
  return (
    <View aria-live="polite" style={styles.question}>
      <ThemedText>{question}</ThemedText>
      <ButtonRow>
        <Button
          label={t("book.removeCopyYes")}
          size="small"
          onPress={() => void run()}
          loading={isBusy}
        />
        <Button
          label={t("book.cancel")}
          variant="secondary"
          size="small"
          onPress={onClose}
          disabled={isBusy}
        />
      </ButtonRow>
      <ErrorText message={error} />
    </View>
  );
}

const styles = StyleSheet.create({ question: { gap: Spacing.two } });
