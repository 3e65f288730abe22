import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { ChatAvatar } from "../ChatAvatar";
import type { ConversationDetails } from "../conversations";
import { chatPhoto, chatTitle } from "../identity";
import { REQUEST_MESSAGE_LIMIT } from "../messages";

interface ChatBeginningProps {
  details: ConversationDetails;
  clubPhotoUrl: string | null;
}

/** What this chat is, above its first message. */
export function ChatBeginning({ details, clubPhotoUrl }: ChatBeginningProps) {
  const { t } = useTranslation();
  const { kind } = details;
  const title = chatTitle(details);

  function introduce(): string {
    if (details.hasRemovedMessages) return t("chat.conversation.olderRemoved");
    if (kind === "club") return t("chat.conversation.introClub", { name: title });
    if (kind === "shared_read") return t("chat.conversation.introSharedRead");
    if (kind === "group") return t("chat.conversation.introGroup", { count: details.memberCount });
    return details.isAwaitingReply
      ? t("chat.conversation.introRequestSent", { name: title, count: REQUEST_MESSAGE_LIMIT })
      : t("chat.conversation.introDirect", { name: title });
  }

  return (
    <View style={styles.beginning}>
      <View aria-hidden>
        <ChatAvatar kind={kind} title={title} url={chatPhoto(details, clubPhotoUrl)} size={56} />
      </View>
      <ThemedText type="smallBold" style={styles.text}>
        {title}
      </ThemedText>
      <ThemedText type="small" themeColor="textSecondary" style={styles.text}>
        {introduce()}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  beginning: { alignItems: "center", gap: Spacing.two, paddingVertical: Spacing.four },
  text: { textAlign: "center", maxWidth: 360 },
});
