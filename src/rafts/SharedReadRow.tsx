import BookUser from "lucide-react-native/icons/book-user";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openChatPage, openPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { SharedReadSummary } from "./records";

const MAX_SHOWN_COUNT = 99;

interface SharedReadRowProps {
  read: SharedReadSummary;
  /** Left out on the book's own page. */
  showBook?: boolean;
  /** Who takes part comes to the chat rather than to the read's page. */
  shouldOpenDiscussion?: boolean;
}

/** A raft or club read in a list. */
export function SharedReadRow({
  read,
  showBook = true,
  shouldOpenDiscussion = false,
}: SharedReadRowProps) {
  const { t } = useTranslation();
  const { accent, accentSurface, border, textSecondary } = useTheme();
  const { id, club, bookTitle, conversationId, unreadCount } = read;
  const heading = club?.name ?? read.title ?? bookTitle;

  function open() {
    if (shouldOpenDiscussion && read.hasJoined && conversationId) {
      openChatPage(conversationId);
    } else {
      openPage({ pathname: "/read-together/[sharedReadId]", params: { sharedReadId: id } });
    }
  }

  return (
    <Pressable
      role="button"
      onPress={open}
      style={({ pressed }) => [
        styles.row,
        { borderBottomColor: border },
        pressed && styles.pressed,
      ]}
    >
      {showBook ? (
        <View aria-hidden>
          <BookCover url={read.coverUrl} title={bookTitle} width={40} />
        </View>
      ) : (
        <View aria-hidden style={[styles.icon, { backgroundColor: accentSurface }]}>
          <BookUser size={20} color={accent} />
        </View>
      )}
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {heading}
        </ThemedText>
        {showBook && heading !== bookTitle && (
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {bookTitle}
          </ThemedText>
        )}
        <StateLine read={read} />
        {club && !read.hasJoined && !read.endedAt && (
          <ThemedText type="smallBold" themeColor="accent">
            {t("sharedReads.list.readAlong")}
          </ThemedText>
        )}
      </View>
      {unreadCount > 0 && (
        <View
          style={[styles.badge, { backgroundColor: accent }]}
          testID={`shared-read-unread-${id}`}
        >
          <ThemedText type="smallBold" themeColor="background">
            {t("sharedReads.list.unread", {
              count: unreadCount,
              formatted: unreadCount >= MAX_SHOWN_COUNT ? `${MAX_SHOWN_COUNT}+` : unreadCount,
            })}
          </ThemedText>
        </View>
      )}
      <View aria-hidden>
        <ChevronRight size={18} color={textSecondary} />
      </View>
    </Pressable>
  );
}

function StateLine({ read }: { read: SharedReadSummary }) {
  const { t } = useTranslation();
  const { invitedBy, memberCount: count } = read;
  if (read.isInvitation) {
    return (
      <ThemedText type="small" themeColor="accent">
        {invitedBy
          ? t("sharedReads.list.invitedBy", { name: invitedBy.displayName || invitedBy.username })
          : t("sharedReads.list.invitation")}
      </ThemedText>
    );
  }
  const state = read.club
    ? read.endedAt
      ? "clubEnded"
      : "clubReading"
    : read.endedAt
      ? "ended"
      : "reading";
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {t(`sharedReads.list.${state}`, { count })}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
    borderBottomWidth: 1,
  },
  pressed: { opacity: 0.7 },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    justifyContent: "center",
    alignItems: "center",
  },
  text: { flex: 1, minWidth: 0 },
  badge: { paddingHorizontal: Spacing.two, borderRadius: Spacing.three },
});
