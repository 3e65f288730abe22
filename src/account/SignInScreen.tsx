import { router } from "expo-router";
import { useRef, useState } from "react";
import { StyleSheet, type TextInput, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";

import { PageLink } from "./AccountLinks";
import { AccountPage } from "./AccountPage";
import { useAuth } from "./AuthProvider";
import { PasswordField } from "./PasswordField";
import { EmailNotConfirmedError } from "./signIn";

export function SignInScreen() {
  const { t } = useTranslation();
  const { signIn, signInNotice } = useAuth();
  const [identifier, setIdentifier] = useState("");
  const [password, setPassword] = useState("");
  const [isUnconfirmed, setIsUnconfirmed] = useState(false);
  const passwordField = useRef<TextInput>(null);

  const attempt = useAction(async () => {
    setIsUnconfirmed(false);
    try {
      await signIn(identifier, password);
    } catch (failure) {
      setIsUnconfirmed(failure instanceof EmailNotConfirmedError);
      throw failure;
    }
  });

  return (
    <AccountPage title={t("common.appName")} intro={t("auth.signIn.subtitle")}>
      {signInNotice && (
        <ThemedText type="small" role="status" style={styles.notice}>
          {t(signInNotice)}
        </ThemedText>
      )}
      <TextField
        label={t("auth.signIn.identifier")}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="username"
        returnKeyType="next"
        testID="sign-in-identifier"
        value={identifier}
        onChangeText={setIdentifier}
        onSubmitEditing={() => (password ? attempt.run() : passwordField.current?.focus())}
      />
      <PasswordField
        ref={passwordField}
        label={t("auth.password")}
        autoComplete="current-password"
        returnKeyType="go"
        testID="sign-in-password"
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={() => attempt.run()}
      />
      <ErrorText message={attempt.error} />
      {isUnconfirmed && (
        <Button
          variant="secondary"
          label={t("auth.signIn.enterCode")}
          onPress={() => router.push("/verify")}
        />
      )}
      <Button
        label={t("auth.signIn.submit")}
        loading={attempt.isBusy}
        testID="sign-in-submit"
        onPress={() => attempt.run()}
      />
      <View>
        <PageLink href="/forgot-password">{t("auth.signIn.forgotPassword")}</PageLink>
        <PageLink href="/sign-up">{t("auth.signIn.toSignUp")}</PageLink>
      </View>
    </AccountPage>
  );
}

const styles = StyleSheet.create({ notice: { textAlign: "center" } });
