import LogIn from "lucide-react-native/icons/log-in";
import Share2 from "lucide-react-native/icons/share-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { buildFriendLink, cleanFriendCode, getMyFriendLink, redeemFriendCode } from "./friendCodes";
import { notifyFriendRequestsChanged } from "./relationships";
import { shareLink } from "./shareLink";

/** A link that the reader opened: another record each time, also for the same code. */
export interface FriendLink {
  code: string;
}

/** Making friends with people one already knows: by sending a link, or with theirs. */
export function FriendLinkTools({ friendLink }: { friendLink?: FriendLink }) {
  const { t } = useTranslation();
  const [openedLink, setOpenedLink] = useState<FriendLink>();
  const [typedCode, setTypedCode] = useState<string | null>(null);
  const [note, setNote] = useState<string | null>(null);

  const invite = useAction(
    async () => {
      const link = buildFriendLink(await getMyFriendLink());
      const message = t("clubs.people.friendLinks.inviteMessage", { link });
      if ((await shareLink({ link, message })) === "copied") setNote(t("clubs.copied"));
    },
    { fallback: t("clubs.people.friendLinks.errors.share") },
  );
  const send = useAction(
    async () => {
      const code = cleanFriendCode(typedCode);
      if (!code) throw new Error(t("clubs.people.friendLinks.invalidCode"));
      const { result, person } = await redeemFriendCode(code);
      const text = t(`clubs.people.friendLinks.results.${result}`, {
        name: person ? nameOrUsername(person) : "",
      });
      if (!person) throw new Error(text);
      setNote(text);
      // Another one may have been typed meanwhile.
      setTypedCode((now) => (now === typedCode ? null : now));
      notifyFriendRequestsChanged();
    },
    { fallback: t("clubs.people.friendLinks.errors.use") },
  );
  const isBusy = invite.isBusy || send.isBusy;

  /** What is said belongs to the last thing done. */
  function forget() {
    setNote(null);
    invite.clearError();
    send.clearError();
  }
  function start(action: typeof invite) {
    if (isBusy) return;
    forget();
    void action.run();
  }
  function changeCode(text: string) {
    setTypedCode(text);
    forget();
  }

  // Another link was opened: its code goes into the field, and the reader decides.
  if (friendLink !== openedLink) {
    setOpenedLink(friendLink);
    const code = cleanFriendCode(friendLink?.code);
    if (code) changeCode(code);
  }

  return (
    <View style={styles.tools}>
      <ThemedText type="small" themeColor="textSecondary">
        {t("clubs.people.friendLinks.inviteHelp")}
      </ThemedText>
      <ButtonRow>
        <Button
          label={t("clubs.people.friendLinks.invite")}
          icon={Share2}
          size="small"
          loading={invite.isBusy}
          disabled={isBusy}
          onPress={() => start(invite)}
        />
        {typedCode === null && (
          <Button
            label={t("clubs.people.friendLinks.addWithCode")}
            icon={LogIn}
            size="small"
            variant="secondary"
            disabled={isBusy}
            onPress={() => changeCode("")}
          />
        )}
      </ButtonRow>
      {typedCode !== null && (
        <>
          <TextField
            label={t("clubs.people.friendLinks.codeLabel")}
            placeholder={t("clubs.people.friendLinks.codePlaceholder")}
            value={typedCode}
            onChangeText={changeCode}
            // A code that came with a link only waits to be sent.
            autoFocus={typedCode === ""}
            autoCapitalize="none"
            autoCorrect={false}
            maxLength={200}
            returnKeyType="send"
            onSubmitEditing={() => start(send)}
          />
          <Button
            label={t("clubs.people.friendLinks.send")}
            size="small"
            loading={send.isBusy}
            disabled={isBusy || typedCode.trim() === ""}
            onPress={() => start(send)}
          />
        </>
      )}
      <PoliteNote>{note}</PoliteNote>
      <ErrorText message={invite.error ?? send.error} />
    </View>
  );
}

const styles = StyleSheet.create({ tools: { gap: Spacing.two } });
