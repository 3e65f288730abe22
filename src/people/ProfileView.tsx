import { type ReactNode, useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { unblock } from "@/safety/blocks";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { FriendRequests, type useFriendRequests } from "./FriendRequests";
import { getMyUsername } from "./myProfile";
import { ProfileBody } from "./ProfileBody";
import { toOwnAccess } from "./profileContent";
import { ProfileHeader } from "./ProfileHeader";
import { ProfilePlaceholder } from "./ProfilePlaceholder";
import { getProfile, type Profile } from "./profiles";
import { RelationshipActions } from "./RelationshipActions";
import { onFriendRequestsChanged } from "./relationships";

interface ProfileViewProps {
  /** Left out for one's own profile. */
  username?: string;
  /** At the end of the header of one's own profile. */
  headerAction?: ReactNode;
  /** Under the counts of one's own profile. */
  friendRequests?: ReturnType<typeof useFriendRequests>;
}

/** Anybody's profile, as far as the signed-in reader may see it. */
export function ProfileView({ username, headerAction, friendRequests }: ProfileViewProps) {
  const { t } = useTranslation();
  const myId = useAuth().session?.user.id;
  const readProfile = async () => getProfile(username ?? (await getMyUsername()));
  const {
    data: profile,
    error,
    reload,
    update,
  } = useLoad(readProfile, [username ?? null], {
    on: "focus",
    fallback: t("profile.loadFailed"),
  });

  // An answered request may have made a friend, whom the counts then include.
  useEffect(() => onFriendRequestsChanged(() => void reload()), [reload]);

  /** Without an answer the refusal itself says enough. */
  async function readAfterRefusal() {
    const fresh = await readProfile().catch(() => undefined);
    if (fresh !== undefined) update(() => fresh);
    return fresh ?? null;
  }

  if (profile === null) return <EmptyNote>{t("profile.notFound")}</EmptyNote>;
  if (profile?.iBlocked) {
    return <BlockedProfile profile={profile} error={error} onUnblocked={reload} />;
  }

  // Readers may see all that is theirs, which is read before their profile says so.
  const access = profile ?? (username === undefined && myId ? toOwnAccess(myId) : null);
  return (
    <>
      {profile ? (
        <ProfileHeader profile={profile} action={profile.isMe && headerAction} />
      ) : error ? (
        <LoadingOrError error={error} onRetry={reload} />
      ) : (
        <ProfilePlaceholder isMe={username === undefined} />
      )}
      {profile && !profile.isMe && (
        <RelationshipActions profile={profile} onChanged={reload} onRefused={readAfterRefusal} />
      )}
      {profile && friendRequests?.data && (
        <FriendRequests
          people={friendRequests.data}
          onAnswered={(personId) =>
            friendRequests.update((people) => people.filter(({ id }) => id !== personId))
          }
        />
      )}
      {access && (
        // Each person has a body of their own: nothing of the one before stays behind.
        <ProfileBody
          key={access.id}
          access={access}
          profile={profile}
          isWaiting={friendRequests?.data === undefined && friendRequests?.isLoading === true}
          error={error ?? friendRequests?.error ?? null}
        />
      )}
    </>
  );
}

interface BlockedProfileProps {
  profile: Profile;
  error: string | null;
  onUnblocked: () => Promise<void>;
}

function BlockedProfile({ profile, error, onUnblocked }: BlockedProfileProps) {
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
      <ErrorText message={unblocking.error ?? error} />
    </>
  );
}

const styles = StyleSheet.create({
  blocked: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1 },
});
