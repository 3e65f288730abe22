import { setStringAsync } from "expo-clipboard";
import Check from "lucide-react-native/icons/check";
import Copy from "lucide-react-native/icons/copy";
import Plus from "lucide-react-native/icons/plus";
import Share from "lucide-react-native/icons/share-2";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { shareLink } from "@/people/shareLink";
import { Button } from "@/ui/Button";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { formatDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { buildInviteLink } from "../inviteCodes";
import { type ClubInvite, createClubInvite, revokeClubInvite } from "../membership";
import { ManageDivider, ManageSection } from "./ManageSection";
import type { ClubSettingsPartProps } from "./useClubChanges";

/** The codes that let whoever has them join, each to copy, to share or to take back. */
export function ClubInvites({ club, page }: ClubSettingsPartProps) {
  const { t } = useTranslation();
  const [copiedId, setCopiedId] = useState<string | null>(null);
  const [revokedId, setRevokedId] = useState<string | null>(null);

  return (
    <ManageSection title={t("clubs.invites")}>
      <ThemedText type="small" themeColor="textSecondary">
        {t("clubs.inviteLinkHelp")}
      </ThemedText>
      {page.invites.map((invite) => (
        <InviteRow
          key={invite.id}
          invite={invite}
          clubName={page.club.name}
          isBusy={club.isBusy}
          isCopied={invite.id === copiedId}
          onCopied={(isCopied) => setCopiedId(isCopied ? invite.id : null)}
          onRevoke={() => {
            club.forgetError();
            setRevokedId(invite.id);
          }}
        />
      ))}
      {page.invites.length > 0 && <ManageDivider />}
      <Button
        label={t("clubs.createInvite")}
        icon={Plus}
        size="small"
        variant="secondary"
        loading={club.isSaving("invite")}
        disabled={club.isBusy}
        onPress={() =>
          void club.change("invite", () => createClubInvite(page.club.id, page.invites))
        }
      />
      <ErrorText message={club.errorOf("invite")} />
      <ConfirmMenu
        // It may be gone already, revoked by somebody else.
        visible={page.invites.some(({ id }) => id === revokedId)}
        title={t("clubs.revokeConfirm")}
        confirmLabel={t("clubs.revoke")}
        isBusy={club.isSaving("revoke")}
        error={club.errorOf("revoke")}
        onConfirm={async () => {
          if (!revokedId) return;
          const isRevoked = await club.change("revoke", () => revokeClubInvite(revokedId));
          if (isRevoked) setRevokedId(null);
        }}
        onClose={() => setRevokedId(null)}
      />
    </ManageSection>
  );
}

interface InviteRowProps {
  invite: ClubInvite;
  clubName: string;
  isBusy: boolean;
  /** This is what the clipboard got last. */
  isCopied: boolean;
  onCopied: (isCopied: boolean) => void;
  onRevoke: () => void;
}

function InviteRow({ invite, clubName, isBusy, isCopied, onCopied, onRevoke }: InviteRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { code, expires_at: expiresAt } = invite;

  const copy = useAction(
    async () => {
      onCopied(false);
      if (!(await setStringAsync(code))) throw new Error(t("clubs.copyFailed"));
      onCopied(true);
    },
    { fallback: t("clubs.copyFailed") },
  );
  const share = useAction(
    async () => {
      onCopied(false);
      const link = buildInviteLink(code);
      const message = t("clubs.inviteShareMessage", { club: clubName, link });
      onCopied((await shareLink({ link, message })) === "copied");
    },
    { fallback: t("clubs.shareFailed") },
  );

  return (
    <>
      <ManageDivider />
      <View style={styles.invite}>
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
            onPress={() => {
              copy.clearError();
              void share.run();
            }}
          />
          <IconButton
            icon={isCopied ? Check : Copy}
            label={t(isCopied ? "clubs.copied" : "clubs.copyCode")}
            disabled={isBusy}
            onPress={() => {
              share.clearError();
              void copy.run();
            }}
            isPlain
          />
          <IconButton
            icon={Trash2}
            label={t("clubs.revoke")}
            disabled={isBusy}
            onPress={onRevoke}
            isPlain
          />
        </View>
        <ErrorText message={copy.error ?? share.error} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  invite: { gap: Spacing.one },
  tools: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
});
