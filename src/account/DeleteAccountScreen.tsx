import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { Screen } from "@/ui/Screen";
import { FormWidth } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { deleteMyAccount } from "./deleteAccount";
import { PasswordField } from "./PasswordField";

const CONSEQUENCES = ["personalData", "clubs", "messages", "covers"] as const;

export function DeleteAccountScreen() {
  const { t } = useTranslation();
  const [password, setPassword] = useState("");
  const [isAsking, setIsAsking] = useState(false);
  // Until the end of the session takes this page away.
  const [isDeleted, setIsDeleted] = useState(false);

  const deletion = useAction(async () => {
    await deleteMyAccount(password);
    setIsDeleted(true);
  });
  const isBusy = deletion.isBusy || isDeleted;

  return (
    <Screen maxWidth={FormWidth}>
      <ThemedText>{t("settings.deleteAccount.intro")}</ThemedText>
      <Card>
        {CONSEQUENCES.map((consequence) => (
          <ThemedText key={consequence} type="small" themeColor="textSecondary">
            {t(`settings.deleteAccount.${consequence}`)}
          </ThemedText>
        ))}
      </Card>
      <PasswordField
        label={t("settings.deleteAccount.password")}
        helperText={t("settings.deleteAccount.passwordHelp")}
        autoComplete="current-password"
        returnKeyType="go"
        readOnly={isBusy}
        value={password}
        onChangeText={(text) => {
          deletion.clearError();
          setPassword(text);
        }}
        onSubmitEditing={() => setIsAsking(password !== "")}
      />
      <ErrorText message={deletion.error} />
      <Button
        label={t("settings.deleteAccount.submit")}
        disabled={password === ""}
        loading={isBusy}
        onPress={() => setIsAsking(true)}
      />
      <ConfirmMenu
        visible={isAsking}
        title={t("settings.deleteAccount.confirmTitle")}
        confirmLabel={t("settings.deleteAccount.confirm")}
        onConfirm={() => {
          setIsAsking(false);
          void deletion.run();
        }}
        onClose={() => setIsAsking(false)}
      />
    </Screen>
  );
}
