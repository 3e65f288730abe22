import { type ComponentProps, useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface PasswordFieldProps extends ComponentProps<typeof TextField> {
  /** Given when several fields are shown and hidden together. */
  isVisible?: boolean;
  onToggleVisible?: () => void;
  showToggle?: boolean;
}

export function PasswordField({
  isVisible,
  onToggleVisible,
  showToggle = true,
  ...field
}: PasswordFieldProps) {
  const { t } = useTranslation();
  const [isShown, setIsShown] = useState(false);
  const isReadable = isVisible ?? isShown;

  return (
    <TextField
      {...field}
      secureTextEntry={!isReadable}
      autoCapitalize="none"
      autoCorrect={false}
      accessory={
        showToggle && (
          <Pressable
            role="button"
            aria-label={t(isReadable ? "auth.hidePasswordLabel" : "auth.showPasswordLabel")}
            hitSlop={Spacing.two}
            style={styles.toggle}
            onPress={onToggleVisible ?? (() => setIsShown(!isShown))}
          >
            <ThemedText type="smallBold" themeColor="textSecondary">
              {t(isReadable ? "auth.hidePassword" : "auth.showPassword")}
            </ThemedText>
          </Pressable>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  toggle: { paddingHorizontal: Spacing.two, paddingVertical: Spacing.one },
});
