/*
 * Draws grey blocks in the layout of a profile, so that little moves when the real content
 * arrives. The whole placeholder ends with the body placeholder, which is also exported for the
 * time when the head is already there and the rest is not. Just the body carries the loading role
 * and label, so loading is announced once in either case.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Spacing } from "@/ui/theme";

/** A profile's shape while it is awaited. */
export function ProfilePlaceholder({ isMe }: { isMe: boolean }) {
  // The 80 wide circle takes the place of the avatar with its ring. The row of actions is drawn
  // for other people's profiles alone: two wide buttons and a round one of 44.
  return (
    <>
      <View style={styles.person}>
        <PlaceholderBlock width={80} height={80} radius={40} />
        <View style={styles.names}>
          <PlaceholderBlock width="55%" height={22} />
          <PlaceholderBlock width="30%" height={16} />
        </View>
      </View>
      <View style={styles.bio}>
        <PlaceholderBlock height={18} />
        <PlaceholderBlock width="60%" height={18} />
      </View>
      <PlaceholderBlock width="70%" height={20} />
      {!isMe && (
        <View style={styles.actions}>
          <PlaceholderBlock height={44} radius={Spacing.three} isShared />
          <PlaceholderBlock height={44} radius={Spacing.three} isShared />
          <PlaceholderBlock width={44} height={44} radius={22} />
        </View>
      )}
      <ProfileBodyPlaceholder />
    </>
  );
}

/** What stands below a profile's head, which may be known before. */
export function ProfileBodyPlaceholder() {
  // Needed for the spoken label, as the blocks themselves have no text.
  const { t } = useTranslation();
  return (
    <View role="progressbar" aria-label={t("common.loading")} style={styles.body}>
      <Books />
      <Books />
    </View>
  );
}

/**
 * One shelf: a heading and three covers of 108 by 162, a ratio of 2 to 3. They need 324 plus two
 * gaps, and the row clips what a narrow screen has no room for.
 */
function Books() {
  return (
    <View style={styles.section}>
      <PlaceholderBlock width="35%" height={20} />
      <View style={styles.books}>
        <PlaceholderBlock width={108} height={162} />
        <PlaceholderBlock width={108} height={162} />
        <PlaceholderBlock width={108} height={162} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  person: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  names: { flex: 1, gap: Spacing.two },
  bio: { gap: Spacing.two },
  actions: { flexDirection: "row", gap: Spacing.two },
  body: { gap: Spacing.five },
  section: { gap: Spacing.two },
  books: { flexDirection: "row", gap: Spacing.three, overflow: "hidden" },
});
