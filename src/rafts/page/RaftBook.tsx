import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage, openClubPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { SharedRead } from "../records";

/** What is read together, and by which club or under which name. */
export function RaftBook({ read }: { read: SharedRead }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { bookTitle, authors, coverUrl, club, endedAt } = read;
  const title = club?.name ?? read.title;

  return (
    <View style={styles.hero}>
      {club?.id ? (
        <ClubLink id={club.id} name={club.name} />
      ) : (
        title && (
          <ThemedText type="smallBold" themeColor="accent">
            {title}
          </ThemedText>
        )
      )}
      <Pressable
        role="link"
        onPress={() => openBookPage(read.workId)}
        style={({ pressed }) => [styles.book, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <BookCover url={coverUrl} title={bookTitle} author={authors[0]} width={64} />
        </View>
        <View style={styles.text}>
          <ThemedText style={styles.title} numberOfLines={3}>
            {bookTitle}
          </ThemedText>
          {authors.length > 0 && (
            <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
              {authors.join(", ")}
            </ThemedText>
          )}
          <ThemedText type="small" themeColor="textSecondary">
            {endedAt
              ? t("sharedReads.endedOn", { date: formatDate(endedAt, locale) })
              : t("sharedReads.startedOn", { date: formatDate(read.createdAt, locale) })}
          </ThemedText>
        </View>
      </Pressable>
    </View>
  );
}

function ClubLink({ id: clubId, name }: { id: string; name: string }) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  return (
    <Pressable
      role="link"
      aria-label={t("sharedReads.club.openClubNamed", { club: name })}
      onPress={() => openClubPage(clubId)}
      style={({ pressed }) => [styles.club, pressed && styles.pressed]}
    >
      <ThemedText type="smallBold" themeColor="accent" numberOfLines={1} style={styles.clubName}>
        {name}
      </ThemedText>
      <View aria-hidden>
        <ChevronRight size={16} color={accent} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  hero: { gap: Spacing.two },
  club: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.one },
  clubName: { flexShrink: 1 },
  book: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.half },
  title: { fontSize: 20, lineHeight: 26, fontWeight: 700 },
  pressed: { opacity: 0.7 },
});
