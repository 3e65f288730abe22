import Check from "lucide-react-native/icons/check";
import Lock from "lucide-react-native/icons/lock";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openClubPage } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { BookCover } from "@/ui/BookCover";
import { useFormatLocale } from "@/ui/formatLocale";
import { useNow } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { clubAvatarUrl, type DirectoryClub } from "../clubs";
import { ClubGenreTags } from "../genres/ClubGenreTags";
import { describeActivity } from "./clubActivity";

/** A club as those see it who look for one. */
export function DirectoryClubCard({ club }: { club: DirectoryClub }) {
  const { t } = useTranslation();
  const palette = useTheme();

  return (
    <Pressable
      role="link"
      aria-label={t("clubs.directory.open", { name: club.name })}
      onPress={() => openClubPage(club.id)}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: palette.backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <View aria-hidden>
          <Avatar
            url={clubAvatarUrl(club.avatar_path)}
            name={club.name}
            size={48}
            shape="rounded"
          />
        </View>
        <View style={styles.text}>
          <View style={styles.title}>
            <ThemedText type="subtitle" style={styles.name}>
              {club.name}
            </ThemedText>
            {club.visibility === "private" && (
              <View aria-hidden>
                <Lock size={14} color={palette.textSecondary} />
              </View>
            )}
          </View>
          <ClubMeta club={club} />
        </View>
      </View>
      {Boolean(club.description) && (
        <ThemedText type="small" numberOfLines={2}>
          {club.description}
        </ThemedText>
      )}
      <ClubGenreTags genres={club.genres} />
      {club.current_title && (
        <View style={[styles.reading, { borderTopColor: palette.border }]}>
          <View aria-hidden>
            <BookCover url={club.current_cover_url} title={club.current_title} width={28} />
          </View>
          <View style={styles.text}>
            <ThemedText type="small" themeColor="textSecondary">
              {t("clubs.directory.readingNow")}
            </ThemedText>
            <ThemedText type="smallBold" numberOfLines={1}>
              {club.current_title}
            </ThemedText>
          </View>
        </View>
      )}
    </Pressable>
  );
}

/** How many members, how lively, and what the reader is to the club. */
function ClubMeta({ club }: { club: DirectoryClub }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { success } = useTheme();
  const { last_active_at: lastActiveAt } = club;
  const activity = useNow((now) => lastActiveAt && describeActivity(t, lastActiveAt, locale, now));
  const members = t("clubs.memberCount", { count: club.member_count });

  return (
    <View style={styles.line}>
      <ThemedText type="small" themeColor="textSecondary">
        {activity ? t("clubs.directory.metaShort", { members, activity }) : members}
      </ThemedText>
      {club.my_role ? (
        <View style={styles.line}>
          <View aria-hidden>
            <Check size={14} color={success} />
          </View>
          <ThemedText type="small" themeColor="success">
            {t(`clubs.${club.my_role}`)}
          </ThemedText>
        </View>
      ) : (
        club.join_request_status === "pending" && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.directory.requested")}
          </ThemedText>
        )
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: Spacing.three, gap: Spacing.two, borderRadius: Spacing.three },
  pressed: { opacity: 0.7 },
  head: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1 },
  title: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: Spacing.two },
  name: { flexShrink: 1, minWidth: 0, fontSize: 18, lineHeight: 24 },
  reading: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingTop: Spacing.two,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
