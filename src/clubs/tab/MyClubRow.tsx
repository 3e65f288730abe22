import type { TFunction } from "i18next";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Users from "lucide-react-native/icons/users";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { pickWorkCoverUrl } from "@/catalog/covers";
import { openClubPage } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { BookCover } from "@/ui/BookCover";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { isNewAnnouncement } from "../announcements";
import { clubAvatarUrl, type MyClub } from "../clubs";

/** One of the reader's clubs: what it reads, and whether anything waits there. */
export function MyClubRow({ club }: { club: MyClub }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const title = club.club_books[0]?.works?.title;
  const news = listNews(t, club);
  const details = t("clubs.listMetadata", {
    visibility: t(`clubs.${club.visibility}`),
    role: t(`clubs.${club.role}`),
    members: t("clubs.memberCount", { count: club.club_members[0]?.count ?? 0 }),
  });

  return (
    <Pressable
      role="button"
      aria-label={[club.name, ...news].join(", ")}
      onPress={() => openClubPage(club.id)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View aria-hidden style={styles.picture}>
        <ClubPicture club={club} />
      </View>
      <View style={styles.text}>
        <ThemedText style={styles.name}>{club.name}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {details}
        </ThemedText>
        <ThemedText
          type="small"
          themeColor={title ? "text" : "textSecondary"}
          numberOfLines={title ? 1 : 2}
        >
          {title ?? t("clubs.noCurrent")}
        </ThemedText>
        {news.map((text) => (
          <View key={text} style={styles.news}>
            <View style={[styles.dot, { backgroundColor: palette.accent }]} />
            <ThemedText type="smallBold" themeColor="accent">
              {text}
            </ThemedText>
          </View>
        ))}
      </View>
      <View aria-hidden>
        <ChevronRight size={20} color={palette.textSecondary} />
      </View>
    </Pressable>
  );
}

/** The book that the club reads; without one its photo. */
function ClubPicture({ club }: { club: MyClub }) {
  const { textSecondary } = useTheme();
  const work = club.club_books[0]?.works;
  if (work) return <BookCover url={pickWorkCoverUrl(work.covers)} title={work.title} width={48} />;
  return (
    <Avatar
      url={clubAvatarUrl(club.avatar_path)}
      name={club.name}
      size={48}
      shape="rounded"
      fallback={<Users size={24} color={textSecondary} />}
    />
  );
}

function listNews(t: TFunction, club: MyClub): string[] {
  const [announcement] = club.club_announcements;
  const seenAt = club.club_announcement_reads[0]?.seen_at ?? null;
  const requestCount = club.club_join_requests[0]?.count ?? 0;
  const news: string[] = [];
  if (announcement && isNewAnnouncement(announcement.created_at, seenAt)) {
    news.push(t("clubs.announcements.waiting"));
  }
  if (requestCount > 0) news.push(t("clubs.requestsWaiting", { count: requestCount }));
  return news;
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    padding: Spacing.three,
    borderRadius: Spacing.three,
  },
  pressed: { opacity: 0.7 },
  picture: { width: 48, minHeight: 48, alignItems: "center", justifyContent: "center" },
  text: { flex: 1, gap: Spacing.half },
  name: { fontWeight: 700 },
  news: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
