import Send from "lucide-react-native/icons/send-horizontal";
import X from "lucide-react-native/icons/x";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { useTranslation } from "react-i18next";
import { Platform, Pressable, StyleSheet, type TextInput, View } from "react-native";

import { useBegunText } from "@/ui/begun";
import { CharactersLeft } from "@/ui/CharactersLeft";
import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { MESSAGE_MAX_LENGTH } from "../messages";

interface ChatComposerProps {
  /** What is typed is kept under this name: it is still there after another page, or an edit in between. */
  draftKey: string;
  /** The message that is being changed; null while a new one is written. */
  editingText: string | null;
  onCancelEdit: () => void;
  replyingTo: { id: number; name: string; text: string } | null;
  onCancelReply: () => void;
  /** Answers whether the text was taken. */
  onSubmit: (text: string) => Promise<boolean>;
  /** Stands above the field. */
  header?: ReactNode;
}

export function ChatComposer(props: ChatComposerProps) {
  const { editingText, replyingTo, onSubmit } = props;
  const { t } = useTranslation();
  const palette = useTheme();
  const draft = useBegunText(props.draftKey, editingText ?? "");
  const [sent, setSent] = useState<string | null>(null);
  const field = useRef<TextInput>(null);
  const replyId = replyingTo?.id;
  const isEditing = editingText !== null;
  const isBusy = sent !== null;
  // A new message stands in the chat at once. Until it is taken it remains the start of the draft: what is
  // typed now stands on a line of its own below it.
  const hidden = isBusy && !isEditing ? `${sent}\n` : "";
  const text = draft.text.slice(hidden.length);
  const canSend = text.trim() !== "" && !isBusy;

  // Whoever answers a message wants to write at once, when its menu has closed.
  useEffect(() => {
    if (replyId === undefined) return;
    const timer = setTimeout(() => field.current?.focus(), 50);
    return () => clearTimeout(timer);
  }, [replyId]);

  async function submit() {
    setSent(text);
    // A browser moves the focus to the button, and a phone's browser closes its keyboard then.
    if (Platform.OS === "web") field.current?.focus();
    if (await onSubmit(text)) {
      if (isEditing) draft.forget();
      else draft.removeStart(text);
    }
    setSent(null);
  }

  return (
    <View style={[styles.composer, { borderTopColor: palette.border }]}>
      {isEditing && (
        <ComposerBar
          title={t("chat.conversation.editing")}
          text={editingText}
          cancelLabel={t("chat.conversation.cancelEdit")}
          onCancel={() => {
            draft.forget();
            props.onCancelEdit();
          }}
        />
      )}
      {!isEditing && replyingTo && (
        <ComposerBar
          title={t("chat.conversation.replyingTo", { name: replyingTo.name })}
          text={replyingTo.text}
          cancelLabel={t("chat.conversation.cancelReply")}
          onCancel={props.onCancelReply}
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
            onChangeText={(typed) => draft.change(hidden + typed)}
            maxLength={MESSAGE_MAX_LENGTH}
            multiline
            ref={field}
            autoFocus={isEditing}
            style={styles.input}
          />
        </View>
        <Pressable
          role="button"
          aria-label={t(isEditing ? "chat.conversation.saveEdit" : "chat.conversation.send")}
          aria-disabled={!canSend}
          aria-busy={isBusy}
          disabled={!canSend}
          onPress={() => void submit()}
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
