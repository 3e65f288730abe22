import { setStringAsync } from "expo-clipboard";
import Check from "lucide-react-native/icons/check";
import Copy from "lucide-react-native/icons/copy";
import Plus from "lucide-react-native/icons/plus";
import Share from "lucide-react-native/icons/share-2";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { shareLink } from "@/people/shareLink";
import { buildJoinLink } from "@/shell/joinLinks";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { formatDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type ClubInvite, createClubInvite, revokeClubInvite } from "../membership";
import { ManageSection } from "./ManageSection";
import type { ClubSettingsPartProps } from "./parts";

/** The codes that let whoever has them join, each to copy, to share or to take back. */
export function ClubInvites({ clubId, club, page }: ClubSettingsPartProps) {
  const { t } = useTranslation();
  const [copiedId, setCopiedId] = useState<string | null>(null);
  const [revoked, setRevoked] = useState<ClubInvite | null>(null);

  const copy = useAction(
    async ({ id, code }: ClubInvite) => {
      setCopiedId(null);
      if (!(await setStringAsync(code))) throw new Error(t("clubs.copyFailed"));
      setCopiedId(id);
    },
    { fallback: t("clubs.copyFailed") },
  );
  const share = useAction(
    async ({ id, code }: ClubInvite) => {
      setCopiedId(null);
      const link = buildJoinLink("code", code);
      const message = t("clubs.inviteShareMessage", { club: page.club.name, link });
      if ((await shareLink({ link, message })) === "copied") setCopiedId(id);
    },
    { fallback: t("clubs.shareFailed") },
  );

  return (
    <ManageSection title={t("clubs.invites")}>
      <ThemedText type="small" themeColor="textSecondary">
        {t("clubs.inviteLinkHelp")}
      </ThemedText>
      <ErrorText message={copy.error ?? share.error} />
      {page.invites.map((invite) => (
        <InviteRow
          key={invite.id}
          invite={invite}
          isCopied={invite.id === copiedId}
          isBusy={club.isBusy || copy.isBusy}
          onShare={() => void share.run(invite)}
          onCopy={() => void copy.run(invite)}
          onRevoke={() => setRevoked(invite)}
        />
      ))}
      <Button
        label={t("clubs.createInvite")}
        icon={Plus}
        size="small"
        variant="secondary"
        loading={club.isBusy}
        onPress={() => void club.run(() => createClubInvite(clubId))}
      />
      <ConfirmMenu
        visible={revoked !== null}
        title={t("clubs.revokeConfirm")}
        confirmLabel={t("clubs.revoke")}
        isBusy={club.isBusy}
        error={club.error}
        onConfirm={async () => {
          if (revoked && (await club.run(() => revokeClubInvite(revoked.id)))) setRevoked(null);
        }}
        onClose={() => setRevoked(null)}
      />
    </ManageSection>
  );
}

interface InviteRowProps {
  invite: ClubInvite;
  isCopied: boolean;
  isBusy: boolean;
  onShare: () => void;
  onCopy: () => void;
  onRevoke: () => void;
}

function InviteRow({ invite, isCopied, isBusy, ...props }: InviteRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { code, expires_at: expiresAt } = invite;
  return (
    <Card>
      <ThemedText type="code" selectable>
        {code}
      </ThemedText>
      {expiresAt && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("clubs.inviteExpires", { date: formatDate(expiresAt, locale) })}
        </ThemedText>
      )}
      <View style={styles.tools}>
        <Button
          label={t("clubs.shareLink")}
          icon={Share}
          size="small"
          variant="secondary"
          disabled={isBusy}
          onPress={props.onShare}
        />
        <IconButton
          icon={isCopied ? Check : Copy}
          label={t(isCopied ? "clubs.copied" : "clubs.copyCode")}
          disabled={isBusy}
          onPress={props.onCopy}
          isPlain
        />
        <IconButton
          icon={Trash2}
          label={t("clubs.revoke")}
          disabled={isBusy}
          onPress={props.onRevoke}
          isPlain
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  tools: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
});
