import { Stack } from "expo-router";
import Info from "lucide-react-native/icons/info";
import type { ReactNode } from "react";
import { KeyboardAvoidingView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useTranslation } from "@/backend/i18n";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { ConversationDetails } from "../conversations";
import { chatTitle } from "../identity";
import { ChatHeaderTitle } from "./ChatHeaderTitle";

interface ChatFrameProps {
  details: ConversationDetails | null;
  clubPhotoUrl: string | null;
  isEmbedded: boolean;
  onOpenInfo: () => void;
  children: ReactNode;
}

/** A chat as a page of its own, with its name in the page's header, or beside the list of chats. */
export function ChatFrame({
  details,
  clubPhotoUrl,
  isEmbedded,
  onOpenInfo,
  children,
}: ChatFrameProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const { top } = useSafeAreaInsets();
  const title = details && (
    <ChatHeaderTitle details={details} clubPhotoUrl={clubPhotoUrl} onPress={onOpenInfo} />
  );
  const infoButton = details && (
    <IconButton icon={Info} label={t("chat.conversation.details")} onPress={onOpenInfo} isPlain />
  );

  if (!isEmbedded) {
    return (
      <Screen scroll={false}>
        {details && (
          <Stack.Screen
            options={{
              title: chatTitle(details),
              headerTitle: () => title,
              headerRight: () => infoButton,
            }}
          />
        )}
        <View style={styles.page}>{children}</View>
      </Screen>
    );
  }
  return (
    // The pane begins below the status bar, which its own layout doesn't know.
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={top} style={styles.pane}>
      <View style={[styles.header, { borderBottomColor: border }]}>
        <View style={styles.title}>{title}</View>
        {infoButton}
      </View>
      <View style={styles.column}>{children}</View>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  // The messages reach to the edges of the page.
  page: { flex: 1, margin: -Spacing.three },
  pane: { flex: 1 },
  header: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    paddingHorizontal: Spacing.three,
    borderBottomWidth: 1,
  },
  title: { flex: 1, flexDirection: "row" },
  column: { flex: 1, width: "100%", maxWidth: MaxContentWidth, alignSelf: "center" },
});
