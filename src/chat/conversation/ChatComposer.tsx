import Send from "lucide-react-native/icons/send-horizontal";
import X from "lucide-react-native/icons/x";
import { type ReactNode, useEffect, useRef } from "react";
import { Platform, Pressable, StyleSheet, type TextInput, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { CharactersLeft } from "@/ui/CharactersLeft";
import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { showKeyboardSoon } from "@/ui/showKeyboard";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { type ChatMessage, MESSAGE_MAX_LENGTH } from "../messages";

interface ChatComposerProps {
  text: string;
  onChangeText: (text: string) => void;
  /** The change is being saved. */
  isBusy: boolean;
  /** The message that is being changed; null while a new one is written. */
  editing: ChatMessage | null;
  replyingTo: { id: number; name: string; text: string } | null;
  /** The question that is being answered. */
  questionId?: string;
  /** Ends the change, or the answer. */
  onCancel: () => void;
  onSubmit: () => void;
  /** Stands above the field. */
  header?: ReactNode;
}

export function ChatComposer(props: ChatComposerProps) {
  const { text, isBusy, editing, replyingTo } = props;
  const { t } = useTranslation();
  const palette = useTheme();
  const field = useRef<TextInput>(null);
  const subjectId = editing?.id ?? replyingTo?.id ?? props.questionId;
  const canSend = text.trim() !== "" && !isBusy;

  // Whoever changes or answers a message wants to write at once, when its menu has closed.
  useEffect(() => {
    if (subjectId !== undefined) return showKeyboardSoon(() => field.current);
  }, [subjectId]);

  // A browser moves the focus to the button, and a phone's browser closes its keyboard then.
  const thenWrite = (act: () => void) => () => {
    act();
    if (Platform.OS === "web") field.current?.focus();
  };

  return (
    <View style={[styles.composer, { borderTopColor: palette.border }]}>
      {editing && (
        <ComposerBar
          title={t("chat.conversation.editing")}
          text={editing.body ?? ""}
          cancelLabel={t("chat.conversation.cancelEdit")}
          onCancel={thenWrite(props.onCancel)}
        />
      )}
      {!editing && replyingTo && (
        <ComposerBar
          title={t("chat.conversation.replyingTo", { name: replyingTo.name })}
          text={replyingTo.text}
          cancelLabel={t("chat.conversation.cancelReply")}
          onCancel={thenWrite(props.onCancel)}
        />
      )}
      {props.header}
      <View style={styles.row}>
        <View style={styles.field}>
          <TextField
            label={t("chat.conversation.placeholder")}
            hideLabel
            placeholder={t("chat.conversation.placeholder")}
            value={text}
            onChangeText={props.onChangeText}
            maxLength={MESSAGE_MAX_LENGTH}
            multiline
            ref={field}
            style={styles.input}
          />
        </View>
        <Pressable
          role="button"
          aria-label={t(editing ? "chat.conversation.saveEdit" : "chat.conversation.send")}
          aria-disabled={!canSend}
          aria-busy={isBusy}
          disabled={!canSend}
          onPress={thenWrite(props.onSubmit)}
          style={({ pressed }) => [
            styles.send,
            { backgroundColor: canSend || isBusy ? palette.accent : palette.backgroundElement },
            pressed && styles.pressed,
          ]}
        >
          {isBusy ? (
            <LoadingIndicator color={palette.background} />
          ) : (
            <Send size={20} color={canSend ? palette.background : palette.textSecondary} />
          )}
        </Pressable>
      </View>
      <CharactersLeft length={text.length} limit={MESSAGE_MAX_LENGTH} from={200} />
    </View>
  );
}

interface ComposerBarProps {
  title: string;
  text: string;
  cancelLabel: string;
  onCancel: () => void;
}

function ComposerBar({ title, text, cancelLabel, onCancel }: ComposerBarProps) {
  const { accent } = useTheme();
  return (
    <View style={styles.bar}>
      <View style={[styles.stripe, { backgroundColor: accent }]} />
      <View style={styles.barText}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {title}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
          {text}
        </ThemedText>
      </View>
      <IconButton icon={X} label={cancelLabel} onPress={onCancel} isPlain />
    </View>
  );
}

const styles = StyleSheet.create({
  composer: {
    padding: Spacing.two,
    gap: Spacing.two,
    borderTopWidth: 1,
  },
  bar: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  stripe: { width: 3, alignSelf: "stretch", borderRadius: 2 },
  barText: { flex: 1, minWidth: 0 },
  row: { flexDirection: "row", alignItems: "flex-end", gap: Spacing.two },
  field: { flex: 1, minWidth: 0 },
  input: { minHeight: 44, maxHeight: 120 },
  send: {
    width: 44,
    height: 44,
    borderRadius: 22,
    justifyContent: "center",
    alignItems: "center",
  },
  pressed: { opacity: 0.6 },
});
