import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { SwitchRow } from "@/ui/SwitchRow";
import { Spacing } from "@/ui/theme";

import type { OwnerSettingsEditor } from "./useOwnerSettings";

interface ExposureNoteProps {
  control: string;
  editor: OwnerSettingsEditor;
}

/** Under a control: what its change waits for, or why it wasn't saved. */
export function ExposureNote({ control, editor }: ExposureNoteProps) {
  const { t } = useTranslation();
  const { waiting } = editor;
  return (
    <>
      {waiting?.control === control && (
        <InlinePrompt
          message={waiting.message}
          primaryLabel={waiting.agreeLabel}
          onPrimary={editor.agree}
          secondaryLabel={t("common.cancel")}
          onSecondary={editor.cancel}
        />
      )}
      <ErrorText message={editor.errorOf(control)} />
    </>
  );
}

interface ExposureSwitchProps extends ExposureNoteProps {
  label: string;
  help?: string | null;
  accessibilityLabel?: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
  /** Buttons beside the switch. */
  children?: ReactNode;
}

/** A switch of the owner's. It always shows what is saved. */
export function ExposureSwitch({
  control,
  editor,
  disabled = false,
  children,
  ...row
}: ExposureSwitchProps) {
  return (
    <View style={styles.field}>
      <View style={styles.line}>
        <View style={styles.row}>
          <SwitchRow
            {...row}
            disabled={disabled || editor.isLocked}
            isBusy={editor.isSaving(control)}
          />
        </View>
        {children}
      </View>
      <ExposureNote control={control} editor={editor} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.two },
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  row: { flex: 1 },
});
