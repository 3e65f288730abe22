import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { isValidUsername, normalizeUsername, USERNAME_MAX_LENGTH } from "@/account/usernames";
import {
  type UsernameAvailability,
  useUsernameAvailability,
} from "@/account/useUsernameAvailability";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { formatDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { PoliteNote } from "@/ui/PoliteNote";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { changeUsername, type UsernameChangeStatus } from "./myProfile";

const HINTS: { [status in UsernameAvailability]?: "available" | "taken" | "checking" | "rules" } = {
  available: "available",
  taken: "taken",
  checking: "checking",
  invalid: "rules",
};
const HINT_TONES = {
  available: "success",
  taken: "danger",
  checking: "neutral",
  rules: "neutral",
} as const;

interface UsernameEditorProps {
  username: string;
  changeStatus: UsernameChangeStatus;
  onChanged: (username: string) => Promise<void>;
}

export function UsernameEditor({ username, changeStatus, onChanged }: UsernameEditorProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [isChanged, setIsChanged] = useState(false);
  const form = useForm({
    key: "username",
    initial: { typedName: "" },
    send: () => changeUsername(newName),
    onSent() {
      form.clear();
      setIsChanged(true);
      void onChanged(newName);
    },
  });
  const { typedName } = form.values;
  const availability = useUsernameAvailability(typedName);
  const { changesLeft, nextChangeAt } = changeStatus;

  const newName = normalizeUsername(typedName);
  const isOther = newName !== username;
  const hint = isOther ? HINTS[availability] : undefined;

  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("editProfile.username")}
      </ThemedText>
      <ThemedText>{t("editProfile.currentUsername", { username })}</ThemedText>
      <View>
        {(changesLeft > 0 || nextChangeAt) && (
          <ThemedText type="small" themeColor="textSecondary">
            {changesLeft > 0
              ? t("editProfile.usernameChangesLeft", { count: changesLeft })
              : t("editProfile.usernameNextChange", {
                  date: formatDate(nextChangeAt ?? "", locale),
                })}
          </ThemedText>
        )}
        <ThemedText type="small" themeColor="textSecondary">
          {t("editProfile.usernameHeld")}
        </ThemedText>
      </View>
      {changesLeft > 0 && (
        <>
          <TextField
            label={t("editProfile.newUsername")}
            {...form.field("typedName")}
            autoCapitalize="none"
            autoCorrect={false}
            maxLength={USERNAME_MAX_LENGTH}
            helperText={hint && t(`auth.signUp.usernameStatus.${hint}`, { username: newName })}
            helperTone={hint && HINT_TONES[hint]}
          />
          <Button
            label={t("editProfile.changeUsername")}
            loading={form.isBusy}
            disabled={!isOther || !isValidUsername(newName) || availability !== "available"}
            onPress={form.submit}
          />
        </>
      )}
      <PoliteNote>
        {isChanged && !form.isDirty ? t("editProfile.usernameChanged") : null}
      </PoliteNote>
      <ErrorText message={form.error} />
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.three, marginTop: Spacing.three } });
