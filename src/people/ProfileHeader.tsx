import ImageIcon from "lucide-react-native/icons/image";
import { Fragment, type ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { openPage } from "@/shell/navigation";
import { Avatar } from "@/ui/Avatar";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { nameOrUsername } from "./person";
import type { Profile } from "./profiles";
import { CONNECTION_KINDS, type ConnectionKind } from "./relationships";

const AVATAR_SIZE = 72;

interface ProfileHeaderProps {
  profile: Profile;
  action?: ReactNode;
}

/** Who somebody is, and how many people they know. */
export function ProfileHeader({ profile, action }: ProfileHeaderProps) {
  const { t } = useTranslation();

  return (
    <>
      <View style={styles.header}>
        <ProfilePhoto profile={profile} />
        <View style={styles.names}>
          <ThemedText role="heading" style={styles.name}>
            {nameOrUsername(profile)}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary">{`@${profile.username}`}</ThemedText>
          {profile.followsMe && !profile.isMe && (
            <ThemedText type="small" themeColor="textSecondary">
              {t("profile.followsYou")}
            </ThemedText>
          )}
        </View>
        {action}
      </View>
      {profile.bio && <ThemedText>{profile.bio}</ThemedText>}
      {!profile.bio && profile.isMe && (
        <Pressable
          role="button"
          onPress={() => openPage("/profile/edit")}
          style={({ pressed }) => [styles.link, pressed && styles.pressed]}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {t("profile.setup.addBio")}
          </ThemedText>
        </Pressable>
      )}
      <Counts profile={profile} />
    </>
  );
}

function ProfilePhoto({ profile }: { profile: Profile }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const photo = (
    <View style={[styles.ring, { borderColor: palette.accent }]}>
      <Avatar url={profile.avatarUrl} name={nameOrUsername(profile)} size={AVATAR_SIZE} />
    </View>
  );
  if (!profile.isMe || profile.avatarUrl) return photo;

  return (
    <Pressable
      role="button"
      aria-label={t("profile.setup.addPhoto")}
      onPress={() => openPage("/profile/edit")}
      style={({ pressed }) => pressed && styles.pressed}
    >
      <View aria-hidden>{photo}</View>
      <View
        aria-hidden
        style={[styles.badge, { backgroundColor: palette.accent, borderColor: palette.background }]}
      >
        <ImageIcon size={14} color={palette.background} />
      </View>
    </Pressable>
  );
}

function Counts({ profile }: { profile: Profile }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { username, friendsCount, followersCount, followingCount } = profile;
  const labels: Record<ConnectionKind, string> = {
    friends: t("profile.friendsCount", counted(friendsCount)),
    followers: t("profile.followersCount", counted(followersCount)),
    following: t("profile.followingCount", counted(followingCount)),
  };

  return (
    <View style={styles.counts}>
      {CONNECTION_KINDS.map((list, index) => (
        <Fragment key={list}>
          {index > 0 && (
            <ThemedText type="small" themeColor="textSecondary" aria-hidden>
              ·
            </ThemedText>
          )}
          <Pressable
            role="button"
            onPress={() =>
              openPage({ pathname: "/u/[username]/connections", params: { username, list } })
            }
            style={({ pressed }) => [styles.link, pressed && styles.pressed]}
          >
            <ThemedText type="smallBold">{labels[list]}</ThemedText>
          </Pressable>
        </Fragment>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  ring: { borderWidth: 2, borderRadius: AVATAR_SIZE, padding: Spacing.half },
  badge: {
    position: "absolute",
    right: -2,
    bottom: -2,
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 2,
    justifyContent: "center",
    alignItems: "center",
  },
  names: { flex: 1 },
  name: { fontSize: 20, lineHeight: 26, fontWeight: 700 },
  counts: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    columnGap: Spacing.two,
    marginVertical: -Spacing.two,
  },
  link: { minHeight: 44, justifyContent: "center", alignSelf: "flex-start" },
  pressed: { opacity: 0.7 },
});
