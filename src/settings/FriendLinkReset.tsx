import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { resetMyFriendLink } from "@/people/friendCodes";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

export function FriendLinkReset() {
  const { t } = useTranslation();
  const [isDone, setIsDone] = useState(false);
  const reset = useAction(async () => {
    setIsDone(false);
    await resetMyFriendLink();
    setIsDone(true);
  });

  return (
    <View style={styles.row}>
      <View style={styles.text}>
        <ThemedText>{t("settings.friendLink.title")}</ThemedText>
        <PoliteNote>{isDone ? t("settings.friendLink.done") : null}</PoliteNote>
        {!isDone && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("settings.friendLink.help")}
          </ThemedText>
        )}
        <ErrorText message={reset.error && t("settings.friendLink.failed")} />
      </View>
      <Button
        label={t("settings.friendLink.reset")}
        accessibilityLabel={t("settings.friendLink.resetLabel")}
        variant="secondary"
        size="small"
        loading={reset.isBusy}
        onPress={reset.run}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1 },
});
