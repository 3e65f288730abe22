import BookUser from "lucide-react-native/icons/book-user";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { pickRaftChip } from "./bookReads";
import type { SharedReadSummary } from "./records";

const MAX_SHOWN_COUNT = 99;

/** Leads from a book to the reader's raft, or to the invitation that waits. */
export function BookRaftChip({ reads }: { reads: readonly SharedReadSummary[] }) {
  const { t } = useTranslation();
  const { accent, accentSurface } = useTheme();
  const counted = useCounted();
  const choice = pickRaftChip(reads);
  if (!choice) return null;

  const { kind, unreadCount, sharedReadId } = choice;
  const count = counted(choice.count);
  const unread =
    unreadCount >= MAX_SHOWN_COUNT
      ? `${counted(MAX_SHOWN_COUNT).formatted}+`
      : counted(unreadCount).formatted;
  const texts = {
    invitation: () => t("sharedReads.book.chip.invitation", count),
    joined: () =>
      unreadCount > 0
        ? t("sharedReads.book.chip.raftUnread", { ...count, unread })
        : t("sharedReads.book.chip.raft", count),
  };

  return (
    <Pressable
      role="button"
      accessibilityHint={t(`sharedReads.book.chip.opens.${sharedReadId ? "raft" : "list"}`)}
      onPress={() =>
        openPage(
          sharedReadId
            ? { pathname: "/read-together/[sharedReadId]", params: { sharedReadId } }
            : "/read-together",
        )
      }
      style={({ pressed }) => [
        styles.chip,
        { backgroundColor: accentSurface },
        pressed && styles.pressed,
      ]}
    >
      <View aria-hidden>
        <BookUser size={18} color={accent} />
      </View>
      <ThemedText type="smallBold" themeColor="accent" style={styles.label}>
        {texts[kind]()}
      </ThemedText>
      <View aria-hidden>
        <ChevronRight size={18} color={accent} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    paddingVertical: Spacing.two,
    borderRadius: Spacing.two,
  },
  label: { flex: 1 },
  pressed: { opacity: 0.7 },
});
