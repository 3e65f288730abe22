import BellOff from "lucide-react-native/icons/bell-off";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { ChatAvatar } from "../ChatAvatar";
import type { Conversation } from "../conversations";
import { chatPhoto, chatTitle } from "../identity";

interface ChatHeaderTitleProps {
  details: Conversation;
  clubPhotoUrl: string | null;
  onPress: () => void;
}

/** Who or what this chat is, as the way to its details. */
export function ChatHeaderTitle({ details, clubPhotoUrl, onPress }: ChatHeaderTitleProps) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  const { kind, other, isMuted } = details;
  const title = chatTitle(details);
  const subtitle = getSubtitle();

  function getSubtitle(): string | null {
    if (kind === "direct") return other && `@${other.username}`;
    if (kind === "club") return t("chat.inbox.kind.club");
    return t("chat.conversation.members", { count: details.memberCount });
  }

  return (
    <Pressable
      role="button"
      aria-label={t("chat.conversation.openDetails", { title })}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <ChatAvatar kind={kind} title={title} url={chatPhoto(details, clubPhotoUrl)} size={32} />
      </View>
      <View style={styles.text}>
        <View style={styles.title}>
          <ThemedText type="smallBold" numberOfLines={1} style={styles.name}>
            {title}
          </ThemedText>
          {isMuted && (
            <View role="img" aria-label={t("chat.inbox.muted")}>
              <BellOff size={14} color={textSecondary} />
            </View>
          )}
        </View>
        {subtitle && (
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {subtitle}
          </ThemedText>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
  },
  text: { flexShrink: 1, minWidth: 0 },
  title: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
  name: { flexShrink: 1 },
  pressed: { opacity: 0.6 },
});
