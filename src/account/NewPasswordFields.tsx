import { type Ref, useRef, useState } from "react";
import type { TextInput } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { getConfirmationHint, type NewPassword } from "./newPassword";
import { PasswordField } from "./PasswordField";

interface NewPasswordFieldsProps {
  labels: NewPassword;
  value: NewPassword;
  onChange: (value: NewPassword) => void;
  /** Called from the keyboard once both fields hold something. */
  onSubmit: () => void;
  /** The first of the two fields. */
  ref?: Ref<TextInput>;
}

/** A new password and its repetition, shown and hidden together. */
export function NewPasswordFields({
  labels,
  value,
  onChange,
  onSubmit,
  ref,
}: NewPasswordFieldsProps) {
  const { t } = useTranslation();
  const [isVisible, setIsVisible] = useState(false);
  const confirmationField = useRef<TextInput>(null);
  const hint = getConfirmationHint(value);

  return (
    <>
      <PasswordField
        ref={ref}
        label={labels.password}
        helperText={t("auth.signUp.passwordRules")}
        autoComplete="new-password"
        returnKeyType="next"
        isVisible={isVisible}
        onToggleVisible={() => setIsVisible(!isVisible)}
        value={value.password}
        onChangeText={(password) => onChange({ ...value, password })}
        onSubmitEditing={() => confirmationField.current?.focus()}
      />
      <PasswordField
        ref={confirmationField}
        label={labels.confirmation}
        helperText={hint ? t(hint.key) : undefined}
        helperTone={hint?.tone}
        autoComplete="new-password"
        returnKeyType="go"
        isVisible={isVisible}
        showToggle={false}
        value={value.confirmation}
        onChangeText={(confirmation) => onChange({ ...value, confirmation })}
        onSubmitEditing={onSubmit}
      />
    </>
  );
}
