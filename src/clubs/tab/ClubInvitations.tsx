import { ScrollView, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ClubInvitation } from "../membership";
import type { useClubInvitations } from "./useClubInvitations";

type InvitationsProps = ReturnType<typeof useClubInvitations>;

/** Clubs that want the reader. Nothing as long as there are none. */
export function ClubInvitations(props: InvitationsProps) {
  const { invitations, error, isBusy, retry } = props;
  const { t } = useTranslation();
  const { accentSurface } = useTheme();

  if (invitations.length === 0 && !error) return null;
  return (
    <View style={[styles.section, { backgroundColor: accentSurface }]}>
      <ThemedText type="smallBold" role="heading">
        {t("clubs.invitations")}
      </ThemedText>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.list}
        contentContainerStyle={styles.rows}
      >
        {invitations.map((invitation) => (
          <InvitationRow key={invitation.id} invitation={invitation} {...props} />
        ))}
      </ScrollView>
      <ErrorText message={error} />
      {error && (
        <View style={styles.buttons}>
          <Button
            label={t("common.retry")}
            size="small"
            variant="secondary"
            disabled={isBusy}
            onPress={retry}
          />
        </View>
      )}
    </View>
  );
}

function InvitationRow({
  invitation,
  answer,
  answered,
  isBusy,
}: InvitationsProps & { invitation: ClubInvitation }) {
  const { t } = useTranslation();
  const { id, club_name: clubName, inviter_name: inviterName } = invitation;
  const button = (label: string, isAccepted: boolean) => (
    <Button
      label={label}
      accessibilityLabel={`${label}: ${clubName}`}
      size="small"
      variant={isAccepted ? "primary" : "secondary"}
      disabled={isBusy}
      loading={answered?.id === id && answered.isAccepted === isAccepted}
      onPress={() => void answer(invitation, isAccepted)}
    />
  );

  return (
    <View style={styles.row}>
      <View style={styles.text}>
        <ThemedText style={styles.name}>{clubName}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("clubs.invitedBy", { name: inviterName })}
        </ThemedText>
      </View>
      <View style={styles.buttons}>
        {button(t("clubs.acceptInvitation"), true)}
        {button(t("clubs.declineInvitation"), false)}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // However many there are, the rest of the page stays in reach.
  section: {
    maxHeight: "40%",
    padding: Spacing.three,
    gap: Spacing.two,
    borderRadius: Spacing.three,
  },
  list: { flexGrow: 0 },
  rows: { gap: Spacing.two },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 160 },
  name: { fontWeight: 700 },
  buttons: { flexDirection: "row", gap: Spacing.two },
});
