import ArrowDown from "lucide-react-native/icons/arrow-down";
import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from "react";
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Pressable,
  StyleSheet,
  View,
} from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useFormatLocale } from "@/ui/formatLocale";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { MessageListItem } from "../messageList";
import type { ChatMessage } from "../messages";

export interface MessageListHandle {
  showNewest: () => void;
}

interface MessageListProps {
  ref: Ref<MessageListHandle>;
  items: MessageListItem[];
  messages: readonly ChatMessage[];
  myUserId: string | null;
  renderItem: (item: MessageListItem) => ReactNode;
  isLoadingOlder: boolean;
  onLoadOlder: () => void;
  /** What stands above the very first message; null while there are older ones. */
  beginning: ReactNode;
}

/** How far from the newest message the way back to it appears. */
const AWAY_DISTANCE = 400;

/** The messages from the newest at the foot upwards. */
export function MessageList(props: MessageListProps) {
  const { ref, items, messages, myUserId, renderItem } = props;
  const { t } = useTranslation();
  const list = useRef<FlatList<MessageListItem>>(null);
  /** The newest message when the reader began to look at older ones; 0 in an empty chat. */
  const [anchorId, setAnchorId] = useState<number | null>(null);
  const newCount =
    anchorId === null
      ? 0
      : messages.filter(({ id, sender }) => id > anchorId && (!sender || sender.id !== myUserId))
          .length;

  const showNewest = () => list.current?.scrollToOffset({ offset: 0, animated: true });
  useImperativeHandle(ref, () => ({ showNewest }));

  function handleScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    const isAway = nativeEvent.contentOffset.y > AWAY_DISTANCE;
    if (isAway !== (anchorId !== null)) setAnchorId(isAway ? (messages[0]?.id ?? 0) : null);
  }

  return (
    <View style={styles.frame}>
      <FlatList
        ref={list}
        inverted
        data={items}
        keyExtractor={keyOf}
        renderItem={({ item }) => <>{renderItem(item)}</>}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        // What arrives below doesn't move what the reader looks at.
        maintainVisibleContentPosition={{ minIndexForVisible: 0, autoscrollToTopThreshold: 80 }}
        onEndReached={props.onLoadOlder}
        onEndReachedThreshold={0.3}
        onScroll={handleScroll}
        scrollEventThrottle={100}
        initialNumToRender={20}
        ListFooterComponent={
          props.isLoadingOlder ? (
            <View style={styles.loading}>
              <LoadingIndicator aria-label={t("chat.conversation.loadingEarlier")} />
            </View>
          ) : (
            <>{props.beginning}</>
          )
        }
      />
      {anchorId !== null && <JumpButton newCount={newCount} onPress={showNewest} />}
    </View>
  );
}

const keyOf = (item: MessageListItem) => item.key;

function JumpButton({ newCount, onPress }: { newCount: number; onPress: () => void }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { accent, background, border } = useTheme();
  const count = newCount.toLocaleString(locale);
  return (
    <Pressable
      role="button"
      aria-label={
        newCount > 0
          ? t("chat.conversation.jumpToLatestNew", { count: newCount })
          : t("chat.conversation.jumpToLatest")
      }
      onPress={onPress}
      style={({ pressed }) => [
        styles.jump,
        { backgroundColor: background, borderColor: border },
        pressed && styles.pressed,
      ]}
    >
      {newCount > 0 && (
        <ThemedText type="smallBold" themeColor="accent">
          {t("chat.conversation.newCount", { count: newCount, formatted: count })}
        </ThemedText>
      )}
      <ArrowDown size={20} color={accent} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  // Inverted, so its end is the top of the page.
  content: { paddingHorizontal: Spacing.three, paddingTop: Spacing.three, flexGrow: 1 },
  loading: { padding: Spacing.four },
  jump: {
    position: "absolute",
    right: Spacing.three,
    bottom: Spacing.three,
    minWidth: 44,
    minHeight: 44,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
    paddingHorizontal: 12,
    borderRadius: 22,
    borderWidth: 1,
  },
  pressed: { opacity: 0.6 },
});
