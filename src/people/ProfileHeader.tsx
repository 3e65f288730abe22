/*
 * Draws the top of a profile: photo, names, an optional action, the bio and the links to the
 * person's connections. One profile object feeds all of it, and the components keep no state of
 * their own. What is missing from one's own profile turns into an invitation: without a photo or a
 * bio, the owner gets a button that leads to the edit page, while a visitor gets the plain avatar
 * and no bio. Pressing a count opens the connections page on the matching list.
 */
import ImageIcon from "lucide-react-native/icons/image";
import { Fragment, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { Profile } from "./profiles";
import type { ConnectionKind } from "./relationships";

/**
 * Also the corner radius of the ring. The ring is wider than the photo by its border and padding,
 * but a radius beyond half its side still gives a circle.
 */
const AVATAR_SIZE = 72;

interface ProfileHeaderProps {
  profile: Profile;
  /**
   * Stands at the right end of the header through an automatic left margin, also after it has
   * wrapped to a line of its own. Without it no wrapper is drawn, so no gap is left.
   */
  action?: ReactNode;
}

/** Who somebody is, and how many people they know. */
export function ProfileHeader({ profile, action }: ProfileHeaderProps) {
  const { t } = useTranslation();

  // The line saying that this person follows the reader is kept off one's own profile. The bio has
  // three cases: a written one is shown, a missing one gives the owner the button, and a visitor
  // sees nothing in its place.
  return (
    <>
      <View style={styles.header}>
        <View style={styles.person}>
          <ProfilePhoto profile={profile} />
          <View style={styles.names}>
            <ThemedText role="heading" aria-level={1} style={styles.name}>
              {nameOrUsername(profile)}
            </ThemedText>
            <ThemedText type="small" themeColor="textSecondary">
              {`@${profile.username}`}
            </ThemedText>
            {profile.followsMe && !profile.isMe && (
              <ThemedText type="small" themeColor="textSecondary">
                {t("profile.followsYou")}
              </ThemedText>
            )}
          </View>
        </View>
        {action && <View style={styles.action}>{action}</View>}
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
  // Built once, since the plain photo and the button below show the same ringed avatar.
  const photo = (
    <View style={[styles.ring, { borderColor: palette.accent }]}>
      <Avatar url={profile.avatarUrl} name={nameOrUsername(profile)} size={AVATAR_SIZE} />
    </View>
  );
  // Past this line the profile is the reader's own and has no photo, the one case in which the
  // avatar can be pressed.
  if (!profile.isMe || profile.avatarUrl) return photo;

  // Photo and badge are hidden from screen readers, which leaves the button announced by its label
  // alone. The badge is positioned absolutely and comes last, so it lies over the lower right
  // corner of the photo.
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
  // The first half of a pair is both the React key and the list parameter of the route; the second
  // is the text to show.
  const counts: [ConnectionKind, label: string][] = [
    ["followers", t("profile.followersCount", counted(followersCount))],
    ["following", t("profile.followingCount", counted(followingCount))],
  ];
  // Null leaves the friends entry out, while 0 is a real count and still gets one. It goes in
  // front, giving friends, followers, following.
  if (friendsCount !== null) {
    counts.unshift(["friends", t("profile.friendsCount", counted(friendsCount))]);
  }

  // The dot is drawn before an entry unless it is the first, so two entries get one dot and three
  // get two, with or without friends.
  return (
    <View style={styles.counts}>
      {counts.map(([list, label], index) => (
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
            <ThemedText type="smallBold">{label}</ThemedText>
          </Pressable>
        </Fragment>
      ))}
    </View>
  );
}

/**
 * Links are at least 44 high to be easy to hit. The negative vertical margin of the counts takes
 * some of that height back, so the row doesn't stand too far from what surrounds it. The badge's
 * 13 radius is half of its 26 side, which makes it round.
 */
const styles = StyleSheet.create({
  // Beside a long name there is no room for the action: it then stands below.
  header: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.three },
  person: {
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
  },
  action: { marginLeft: "auto" },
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
  names: { flexShrink: 1 },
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
