import Ellipsis from "lucide-react-native/icons/ellipsis";
import { StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { WriterLine } from "@/people/WriterLine";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ClubAnnouncement } from "../announcements";

interface AnnouncementCardProps {
  announcement: ClubAnnouncement;
  isNew: boolean;
  onOptions: () => void;
}

export function AnnouncementCard({ announcement, isNew, onOptions }: AnnouncementCardProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { author, createdAt, editedAt, body } = announcement;
  const date = formatDate(createdAt, locale);

  return (
    <PageCard>
      <View style={styles.head}>
        <WriterLine
          person={author}
          name={author ? nameOrUsername(author) : t("clubs.announcements.formerMember")}
          date={editedAt ? t("clubs.announcements.editedOn", { date }) : date}
          avatarSize={32}
        />
        {isNew && <NewBadge />}
        <IconButton
          icon={Ellipsis}
          label={t("clubs.announcements.options")}
          onPress={onOptions}
          isPlain
        />
      </View>
      <ThemedText>{body}</ThemedText>
    </PageCard>
  );
}

function NewBadge() {
  const { t } = useTranslation();
  const { accentSurface } = useTheme();
  return (
    <View style={[styles.badge, { backgroundColor: accentSurface }]}>
      <ThemedText type="smallBold" themeColor="accent">
        {t("clubs.announcements.new")}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: Spacing.two, marginRight: -Spacing.two },
  badge: { paddingHorizontal: Spacing.two, borderRadius: Spacing.two },
});
