import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { Button, type IconComponent } from "./Button";
import { ButtonRow } from "./ButtonRow";
import { ErrorText } from "./ErrorText";
import { Spacing } from "./theme";

interface FormActionsProps {
  label: string;
  icon?: IconComponent;
  saving: { isBusy: boolean; error: string | null };
  /** What is filled in can't be saved yet. */
  disabled?: boolean;
  /** As a long form ends: with buttons over its whole width. */
  isWide?: boolean;
  onSave: () => void;
  onCancel: () => void;
}

/** The end of a form: why it couldn't be saved, and the two ways out of it. */
export function FormActions({ saving, isWide, onSave, onCancel, ...save }: FormActionsProps) {
  const { t } = useTranslation();
  const size = isWide ? "regular" : "small";
  const saveButton = <Button {...save} size={size} loading={saving.isBusy} onPress={onSave} />;
  const cancelButton = (
    <Button
      label={t("common.cancel")}
      variant="secondary"
      size={size}
      disabled={saving.isBusy}
      onPress={onCancel}
    />
  );
  return (
    <>
      <ErrorText message={saving.error} />
      {isWide ? (
        <View style={styles.wide}>
          <View style={styles.half}>{cancelButton}</View>
          <View style={styles.half}>{saveButton}</View>
        </View>
      ) : (
        <ButtonRow>
          {saveButton}
          {cancelButton}
        </ButtonRow>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  wide: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  half: { flexGrow: 1, flexBasis: 120 },
});
