import { Stack, useLocalSearchParams } from "expo-router";

import { useTranslation } from "@/backend/i18n";
import { isUuid } from "@/backend/readers";
import { EmptyNote } from "@/ui/EmptyNote";
import { Screen } from "@/ui/Screen";

import { ChatScreen } from "./ChatScreen";

/** The page of one chat. */
export function ConversationScreen() {
  const { conversationId } = useLocalSearchParams<{ conversationId: string }>();
  const { t } = useTranslation();

  // The id goes into the filter of a live channel.
  if (!isUuid(conversationId)) {
    return (
      <Screen>
        <Stack.Screen options={{ title: t("tabs.messages") }} />
        <EmptyNote>{t("chat.conversation.notFound")}</EmptyNote>
      </Screen>
    );
  }
  return <ChatScreen key={conversationId} conversationId={conversationId} />;
}
