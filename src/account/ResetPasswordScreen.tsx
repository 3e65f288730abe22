import { useRef, useState } from "react";
import { type TextInput, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

import { LinkButton, PageLink } from "./AccountLinks";
import { AccountPage } from "./AccountPage";
import { useAuth } from "./AuthProvider";
import { CODE_LENGTH, CodeInput } from "./CodeInput";
import { EmailField } from "./EmailField";
import { checkNewPassword } from "./newPassword";
import { NewPasswordFields } from "./NewPasswordFields";

/** Sends a code to the reader's address, then takes it together with the new password. */
export function ResetPasswordScreen() {
  const { t } = useTranslation();
  const { requestPasswordReset, resetPassword } = useAuth();
  const [typedEmail, setTypedEmail] = useState("");
  const [sentTo, setSentTo] = useState<string | null>(null);
  const [code, setCode] = useState("");
  const [newPassword, setNewPassword] = useState({ password: "", confirmation: "" });
  const [notice, setNotice] = useState<string | null>(null);
  const passwordField = useRef<TextInput>(null);

  const sending = useAction(async (text: string) => {
    const email = text.trim();
    if (!email) throw new Error(t("auth.reset.errors.emailRequired"));
    await requestPasswordReset(email);
    if (sentTo) setNotice(t("auth.reset.resent", { email }));
    setSentTo(email);
  });
  const saving = useAction(async (email: string) => {
    const password = checkNewPassword(newPassword);
    try {
      await resetPassword(email, code, password);
    } catch (failure) {
      setCode("");
      throw failure;
    }
  });
  const isBusy = sending.isBusy || saving.isBusy;

  function clearMessages() {
    setNotice(null);
    sending.clearError();
    saving.clearError();
  }

  if (sentTo === null) {
    return (
      <AccountPage title={t("auth.reset.title")} intro={t("auth.reset.requestBody")}>
        <EmailField
          returnKeyType="go"
          value={typedEmail}
          onChangeText={setTypedEmail}
          onSubmitEditing={() => sending.run(typedEmail)}
        />
        <ErrorText message={sending.error} />
        <Button
          label={t("auth.reset.sendCode")}
          loading={sending.isBusy}
          onPress={() => sending.run(typedEmail)}
        />
        <PageLink href="/sign-in">{t("auth.reset.toSignIn")}</PageLink>
      </AccountPage>
    );
  }

  const save = () => {
    if (code.length < CODE_LENGTH) return;
    clearMessages();
    void saving.run(sentTo);
  };

  return (
    <AccountPage title={t("auth.reset.title")} intro={t("auth.reset.sentBody", { email: sentTo })}>
      <CodeInput
        label={t("auth.reset.code")}
        autoFocus
        value={code}
        onChangeText={setCode}
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <NewPasswordFields
        ref={passwordField}
        labels={{
          password: t("auth.reset.newPassword"),
          confirmation: t("auth.reset.confirmPassword"),
        }}
        value={newPassword}
        onChange={(next) => {
          saving.clearError();
          setNewPassword(next);
        }}
        onSubmit={save}
      />
      <ErrorText message={sending.error ?? saving.error} />
      {notice && (
        <ThemedText type="small" themeColor="textSecondary">
          {notice}
        </ThemedText>
      )}
      <Button
        label={t("auth.reset.submit")}
        loading={saving.isBusy}
        disabled={code.length < CODE_LENGTH}
        onPress={save}
      />
      <View>
        <LinkButton
          disabled={isBusy}
          onPress={() => {
            clearMessages();
            void sending.run(sentTo);
          }}
        >
          {t("auth.reset.resend")}
        </LinkButton>
        <LinkButton
          disabled={isBusy}
          onPress={() => {
            clearMessages();
            setCode("");
            setSentTo(null);
          }}
        >
          {t("auth.reset.useDifferentEmail")}
        </LinkButton>
        <PageLink href="/sign-in">{t("auth.reset.toSignIn")}</PageLink>
      </View>
    </AccountPage>
  );
}
