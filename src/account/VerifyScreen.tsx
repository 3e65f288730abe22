import { useRef, useState } from "react";
import { StyleSheet, type TextInput, View } from "react-native";

import { isUnanswered } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { ThemedText } from "@/ui/ThemedText";

import { LinkButton, PageLink } from "./AccountLinks";
import { AccountPage } from "./AccountPage";
import { useAuth } from "./AuthProvider";
import { CODE_LENGTH, CodeInput } from "./CodeInput";
import { checkEmail } from "./emailAddress";
import { EmailField } from "./EmailField";
import type { PendingAccount } from "./signUp";

/** Confirms the address of a new account with the code from the email. */
export function VerifyScreen() {
  const { t } = useTranslation();
  const { pendingAccount } = useAuth();
  if (pendingAccount) return <CodePage account={pendingAccount} />;

  // Opened anew, the app has forgotten the password, and that of the account may be a stranger's.
  return (
    <AccountPage title={t("auth.verify.title")} intro={t("auth.verify.signInFirst")}>
      <PageLink href="/sign-in">{t("auth.verify.toSignIn")}</PageLink>
    </AccountPage>
  );
}

function CodePage({ account }: { account: PendingAccount }) {
  const { t } = useTranslation();
  const { verifyEmailCode, resendEmailCode } = useAuth();
  const pendingEmail = account.email;
  const [typedEmail, setTypedEmail] = useState("");
  const [code, setCode] = useState("");
  const [notice, setNotice] = useState<string | null>(null);
  const [mayBeReady, setMayBeReady] = useState(false);
  const codeField = useRef<TextInput>(null);
  const email = (pendingEmail ?? typedEmail).trim();

  function requireEmail() {
    if (!email) throw new Error(t("auth.verify.errors.emailRequired"));
    checkEmail(email);
  }

  const confirmation = useAction(async (fullCode: string) => {
    requireEmail();
    try {
      await verifyEmailCode(email, fullCode, account);
    } catch (failure) {
      setCode("");
      if (isUnanswered(failure)) setMayBeReady(true);
      throw failure;
    }
  });
  const resending = useAction(async () => {
    requireEmail();
    await resendEmailCode(email);
    setNotice(t("auth.verify.resent", { email }));
  });

  function confirm(typedCode: string) {
    if (typedCode.length < CODE_LENGTH) return;
    setNotice(null);
    resending.clearError();
    void confirmation.run(typedCode);
  }

  function resend() {
    setNotice(null);
    confirmation.clearError();
    void resending.run();
  }

  return (
    <AccountPage
      title={t("auth.verify.title")}
      intro={
        pendingEmail === null
          ? t("auth.verify.bodyNoEmail")
          : t("auth.verify.body", { email: pendingEmail })
      }
    >
      {pendingEmail === null && (
        <EmailField
          returnKeyType="next"
          value={typedEmail}
          onChangeText={setTypedEmail}
          onSubmitEditing={() => codeField.current?.focus()}
        />
      )}
      <CodeInput
        ref={codeField}
        label={t("auth.verify.code")}
        autoFocus={pendingEmail !== null}
        value={code}
        onChangeText={setCode}
        onComplete={confirm}
        onSubmitEditing={() => confirm(code)}
      />
      <ErrorText message={confirmation.error ?? resending.error} />
      <PoliteNote themeColor="textSecondary">{notice}</PoliteNote>
      {mayBeReady && <ThemedText type="small">{t("auth.verify.mayBeReady")}</ThemedText>}
      <Button
        label={t("auth.verify.submit")}
        loading={confirmation.isBusy}
        disabled={code.length < CODE_LENGTH}
        onPress={() => confirm(code)}
      />
      <View>
        <LinkButton onPress={resend}>{t("auth.verify.resend")}</LinkButton>
        <ThemedText type="small" themeColor="textSecondary" style={styles.aside}>
          {t("auth.verify.linkInstead")}
        </ThemedText>
        <PageLink href="/sign-in">{t("auth.verify.toSignIn")}</PageLink>
        {notice && <PageLink href="/forgot-password">{t("auth.signIn.forgotPassword")}</PageLink>}
      </View>
    </AccountPage>
  );
}

const styles = StyleSheet.create({ aside: { textAlign: "center" } });
