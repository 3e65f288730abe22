import { useLocalSearchParams, useNavigation } from "expo-router";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { isUuid } from "@/backend/readers";
import { openChatPage } from "@/navigation/navigation";
import { EmptyNote } from "@/ui/EmptyNote";
import { useTabContentWidth } from "@/ui/layout";
import { PageMain } from "@/ui/PageMain";
import { Screen } from "@/ui/Screen";
import { TabHeader } from "@/ui/TabHeader";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { ChatScreen } from "../conversation/ChatScreen";
import { InboxList } from "./InboxList";

/** From here on a chat has room beside the list. */
export const SPLIT_VIEW_MIN_WIDTH = 960;

/** The start of the Messages tab. Nothing of one reader stays when another signs in. */
export function MessagesScreen() {
  const { t } = useTranslation();
  const userId = useAuth().session?.user.id;
  if (userId) return <Messages key={userId} userId={userId} />;
  return (
    <Screen>
      <TabHeader title={t("chat.inbox.title")} />
      <EmptyNote>{t("profile.guest")}</EmptyNote>
    </Screen>
  );
}

function Messages({ userId }: { userId: string }) {
  const isSplit = useTabContentWidth() >= SPLIT_VIEW_MIN_WIDTH;
  return (
    <PageMain>
      <SafeAreaView edges={["top", "left", "right"]} style={styles.page}>
        {isSplit ? (
          <SplitView userId={userId} />
        ) : (
          <View style={styles.column}>
            <InboxList userId={userId} onOpen={openChatPage} />
          </View>
        )}
      </SafeAreaView>
    </PageMain>
  );
}

/** The list, and beside it the chat that the page's address names. */
function SplitView({ userId }: { userId: string }) {
  const { t } = useTranslation();
  const { border, textSecondary } = useTheme();
  const { chat } = useLocalSearchParams<{ chat?: string }>();
  // Of this page, also when another one has come in front of it meanwhile.
  const page = useNavigation<{ setParams: (params: { chat?: string }) => void }>();
  // The id goes into the filter of a live channel.
  const chatId = isUuid(chat) ? chat : null;

  return (
    <View style={styles.panes}>
      <View style={[styles.inbox, { borderRightColor: border }]}>
        <InboxList
          userId={userId}
          selectedId={chatId}
          onOpen={(id) => page.setParams({ chat: id })}
        />
      </View>
      <View style={styles.chat}>
        {chatId ? (
          <ChatScreen
            key={chatId}
            conversationId={chatId}
            isEmbedded
            onClose={() => page.setParams({ chat: undefined })}
          />
        ) : (
          <View style={styles.nothing}>
            <View aria-hidden>
              <MessageCircle size={32} color={textSecondary} />
            </View>
            <ThemedText themeColor="textSecondary">{t("chat.inbox.pickChat")}</ThemedText>
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, width: "100%", alignItems: "center" },
  column: { flex: 1, width: "100%", maxWidth: MaxContentWidth },
  panes: { flex: 1, width: "100%", flexDirection: "row" },
  inbox: { width: 360, borderRightWidth: 1 },
  chat: { flex: 1 },
  nothing: { flex: 1, justifyContent: "center", alignItems: "center", gap: Spacing.three },
});
