import { type ReactNode, useEffect } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { unblock } from "@/safety/blocks";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { nameOrUsername } from "./person";
import { ProfileBody } from "./ProfileBody";
import { ProfileHeader } from "./ProfileHeader";
import { getProfile, type Profile } from "./profiles";
import { RelationshipActions } from "./RelationshipActions";
import { onFriendRequestsChanged } from "./relationships";

interface ProfileViewProps {
  username: string;
  /** At the end of the header of one's own profile. */
  headerAction?: ReactNode;
  /** Under the counts of one's own profile. */
  ownerExtras?: ReactNode;
}

/** Anybody's profile, as far as the signed-in reader may see it. */
export function ProfileView({ username, headerAction, ownerExtras }: ProfileViewProps) {
  const { t } = useTranslation();
  const {
    data: profile,
    error,
    reload,
  } = useLoad(() => getProfile(username), [username], {
    on: "focus",
    fallback: t("profile.loadFailed"),
  });

  // An answered request may have made a friend, whom the counts then include.
  useEffect(() => onFriendRequestsChanged(() => void reload()), [reload]);

  if (profile === undefined) return <LoadingOrError error={error} onRetry={reload} />;
  if (profile === null) return <EmptyNote>{t("profile.notFound")}</EmptyNote>;
  if (profile.iBlocked) return <BlockedProfile profile={profile} onUnblocked={reload} />;
  return (
    <>
      <ErrorText message={error} />
      <ProfileHeader profile={profile} action={profile.isMe && headerAction} />
      {profile.isMe ? ownerExtras : <RelationshipActions profile={profile} onChanged={reload} />}
      {/* Each person has a body of their own: nothing of the one before stays behind. */}
      <ProfileBody key={profile.id} profile={profile} />
    </>
  );
}

interface BlockedProfileProps {
  profile: Profile;
  onUnblocked: () => Promise<void>;
}

function BlockedProfile({ profile, onUnblocked }: BlockedProfileProps) {
  const { t } = useTranslation();
  const unblocking = useAction(async () => {
    await unblock(profile.id);
    await onUnblocked();
  });

  return (
    <>
      <View style={styles.blocked}>
        <Avatar url={profile.avatarUrl} name={nameOrUsername(profile)} size={72} />
        <ThemedText style={styles.text}>
          {t("profile.youBlocked", { username: profile.username })}
        </ThemedText>
      </View>
      <Button
        label={t("profile.unblock")}
        variant="secondary"
        loading={unblocking.isBusy}
        onPress={unblocking.run}
      />
      <ErrorText message={unblocking.error} />
    </>
  );
}

const styles = StyleSheet.create({
  blocked: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1 },
});
