import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";

import { changeUnsent, useUnsent } from "../unsent";

/** What was being written when its chat ended. It can't be sent any more, only copied or removed. */
export function UnsentText({ textKey }: { textKey: string }) {
  const { t } = useTranslation();
  const { text } = useUnsent(textKey);
  if (!text) return null;
  return (
    <View style={styles.unsent}>
      <TextField
        label={t("chat.conversation.placeholder")}
        hideLabel
        value={text}
        // Where nothing can be typed, a phone lets nobody select.
        onChangeText={(next) => changeUnsent(textKey, { text: next })}
        multiline
        style={styles.text}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  unsent: { padding: Spacing.two },
  text: { minHeight: 44, maxHeight: 120 },
});
