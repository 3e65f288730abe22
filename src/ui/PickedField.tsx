import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";

interface PickedFieldProps {
  label: string;
  hideLabel?: boolean;
  /** The value as it reads; null while there is none. */
  text: string | null;
  /** Opens the picker. */
  onPress: () => void;
}

/** A field whose value is picked in a dialog of its own, such as a day or a time. */
export function PickedField({ label, hideLabel = false, text, onPress }: PickedFieldProps) {
  const { t } = useTranslation();

  return (
    <View style={styles.row}>
      {!hideLabel && (
        <ThemedText type="small" style={styles.wide}>
          {label}
        </ThemedText>
      )}
      <ThemedText
        type="small"
        themeColor={text ? "text" : "textSecondary"}
        style={hideLabel && styles.wide}
      >
        {text ?? t("dates.notSet")}
      </ThemedText>
      <Pressable
        role="button"
        aria-label={`${t("dates.change")} ${label}`}
        hitSlop={Spacing.two}
        onPress={onPress}
        style={styles.change}
      >
        <ThemedText type="smallBold" themeColor="textSecondary">
          {t("dates.change")}
        </ThemedText>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  wide: { flex: 1 },
  change: { paddingVertical: Spacing.two },
});
