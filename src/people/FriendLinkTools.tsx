import LogIn from "lucide-react-native/icons/log-in";
import Share2 from "lucide-react-native/icons/share-2";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { buildFriendLink, cleanFriendCode, getMyFriendLink, redeemFriendCode } from "./friendCodes";
import { nameOrUsername } from "./person";
import { notifyFriendRequestsChanged } from "./relationships";
import { shareLink } from "./shareLink";

interface FriendLinkToolsProps {
  /** The code of a friend link that the reader opened. */
  friendCode?: string;
}

/** Making friends with people one already knows: by sending a link, or with theirs. */
export function FriendLinkTools({ friendCode }: FriendLinkToolsProps) {
  const { t } = useTranslation();
  const [openedCode, setOpenedCode] = useState<string>();
  const [typedCode, setTypedCode] = useState<string | null>(null);
  const [note, setNote] = useState<string | null>(null);
  const [problem, setProblem] = useState<string | null>(null);

  function say(next: { note?: string; problem?: string } = {}) {
    setNote(next.note ?? null);
    setProblem(next.problem ?? null);
  }

  // Another link was opened: its code goes into the field, and the reader decides.
  if (friendCode !== openedCode) {
    setOpenedCode(friendCode);
    const code = cleanFriendCode(friendCode);
    if (code) {
      setTypedCode(code);
      say();
    }
  }

  const invite = useAction(
    async () => {
      say();
      const link = buildFriendLink(await getMyFriendLink());
      const message = t("clubs.people.friendLinks.inviteMessage", { link });
      if ((await shareLink({ link, message })) === "copied") say({ note: t("clubs.copied") });
    },
    { fallback: t("clubs.people.friendLinks.errors.share") },
  );

  const send = useAction(
    async () => {
      const code = cleanFriendCode(typedCode);
      if (!code) return say({ problem: t("clubs.people.friendLinks.invalidCode") });

      say();
      const { result, person } = await redeemFriendCode(code);
      const text = t(`clubs.people.friendLinks.results.${result}`, {
        name: person ? nameOrUsername(person) : "",
      });
      if (!person) return say({ problem: text });
      say({ note: text });
      setTypedCode(null);
      notifyFriendRequestsChanged();
    },
    { fallback: t("clubs.people.friendLinks.errors.use") },
  );
  const isBusy = invite.isBusy || send.isBusy;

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
          onPress={invite.run}
        />
        {typedCode === null && (
          <Button
            label={t("clubs.people.friendLinks.addWithCode")}
            icon={LogIn}
            size="small"
            variant="secondary"
            disabled={isBusy}
            onPress={() => {
              setTypedCode("");
              say();
            }}
          />
        )}
      </ButtonRow>
      {typedCode !== null && (
        <>
          <TextField
            label={t("clubs.people.friendLinks.codeLabel")}
            placeholder={t("clubs.people.friendLinks.codePlaceholder")}
            value={typedCode}
            onChangeText={(text) => {
              setTypedCode(text);
              say();
            }}
            autoCapitalize="none"
            autoCorrect={false}
            maxLength={200}
            returnKeyType="send"
            onSubmitEditing={() => {
              if (!isBusy) void send.run();
            }}
          />
          <Button
            label={t("clubs.people.friendLinks.send")}
            size="small"
            loading={send.isBusy}
            disabled={isBusy || typedCode.trim() === ""}
            onPress={send.run}
          />
        </>
      )}
      <PoliteNote>{note}</PoliteNote>
      <ErrorText message={problem ?? invite.error ?? send.error} />
    </View>
  );
}

const styles = StyleSheet.create({ tools: { gap: Spacing.two } });
