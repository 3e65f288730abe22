import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { FormActions } from "@/ui/FormActions";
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
  const removal = useAction(onRemove);
  return (
    <View aria-live="polite" style={styles.question}>
      <ThemedText>{question}</ThemedText>
      <FormActions
        label={t("book.removeCopyYes")}
        saving={removal}
        onSave={() => void removal.run()}
        onCancel={onClose}
      />
    </View>
  );
}

const styles = StyleSheet.create({ question: { gap: Spacing.two } });
