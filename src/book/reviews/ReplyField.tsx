import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { makeRequestKey } from "@/backend/requestKey";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { useUnsavedChanges } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import {
  editReviewReply,
  postReviewReply,
  REVIEW_REPLY_MAX_LENGTH,
  type ReviewReply,
} from "./bookReviews";

const COUNTED_FROM = REVIEW_REPLY_MAX_LENGTH * 0.8;

/** A new reply while it is typed. The same text goes out under the same id, also when it is shown anew. */
export interface BegunReply {
  id: string;
  text: string;
}

interface ReplyFieldProps {
  reviewId: string;
  /** One of the reader's own replies; null for a new one. */
  edited: ReviewReply | null;
  begunReplies: Map<string, BegunReply>;
  /** Gets the reply as it is now, if that is known. */
  onSaved: (reply: ReviewReply | null) => void;
  onCancel: () => void;
}

export function ReplyField(props: ReplyFieldProps) {
  const { reviewId, edited, begunReplies, onSaved, onCancel } = props;
  const { t } = useTranslation();
  const [{ id, text }, setReply] = useState<BegunReply>(() =>
    edited
      ? { id: edited.id, text: edited.body }
      : (begunReplies.get(reviewId) ?? { id: makeRequestKey(), text: "" }),
  );
  const body = text.trim();
  useUnsavedChanges(body !== (edited?.body ?? ""));
  function type(next: string) {
    const reply = { id: edited?.id ?? makeRequestKey(), text: next };
    setReply(reply);
    if (!edited) begunReplies.set(reviewId, reply);
  }
  const sending = useAction(async () => {
    if (edited) await editReviewReply(id, body);
    const saved = edited ? { ...edited, body } : await postReviewReply(id, reviewId, body);
    type("");
    onSaved(saved);
  });

  return (
    <View style={styles.form}>
      {edited && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.reviews.editingReply")}
        </ThemedText>
      )}
      <TextField
        label={t("book.reviews.replyLabel")}
        placeholder={t("book.reviews.replyPlaceholder")}
        value={text}
        onChangeText={type}
        maxLength={REVIEW_REPLY_MAX_LENGTH}
        helperText={text.length > COUNTED_FROM ? `${text.length}/${REVIEW_REPLY_MAX_LENGTH}` : null}
        readOnly={sending.isBusy}
        autoFocus={edited !== null}
        multiline
      />
      <ButtonRow>
        <Button
          label={t(edited ? "book.reviews.saveReply" : "book.reviews.sendReply")}
          icon={Send}
          size="small"
          loading={sending.isBusy}
          disabled={!body}
          onPress={() => void sending.run()}
        />
        {edited && (
          <Button
            label={t("common.cancel")}
            variant="ghost"
            size="small"
            disabled={sending.isBusy}
            onPress={onCancel}
          />
        )}
      </ButtonRow>
      <ErrorText message={sending.error} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.two } });
