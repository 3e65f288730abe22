import Send from "lucide-react-native/icons/send";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import {
  editReviewReply,
  postReviewReply,
  REVIEW_REPLY_MAX_LENGTH,
  type ReviewReply,
} from "./bookReviews";

const COUNTED_FROM = REVIEW_REPLY_MAX_LENGTH * 0.8;

interface ReplyFieldProps {
  reviewId: string;
  /** One of the reader's own replies; null for a new one. */
  edited: ReviewReply | null;
  listed: ReviewReply[] | undefined;
  /** Saved, or refused. */
  onSent: () => void;
  onSaved: (reply: ReviewReply) => void;
  onCancel: () => void;
}

export function ReplyField(props: ReplyFieldProps) {
  const { reviewId, edited, listed, onSaved, onCancel } = props;
  const { t } = useTranslation();
  const form = useForm({
    key: `reply ${edited?.id ?? reviewId}`,
    initial: { text: edited?.body ?? "" },
    listed,
    send({ id, values }) {
      const body = values.text.trim();
      const sending = edited
        ? editReviewReply(edited.id, body)
        : postReviewReply(id, reviewId, body);
      return sending.finally(props.onSent);
    },
    onSent(saved) {
      form.clear();
      onSaved(saved);
    },
  });
  const { text } = form.values;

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
        {...form.field("text")}
        maxLength={REVIEW_REPLY_MAX_LENGTH}
        helperText={text.length > COUNTED_FROM ? `${text.length}/${REVIEW_REPLY_MAX_LENGTH}` : null}
        isHelperQuiet
        autoFocus={edited !== null}
        multiline
      />
      <ErrorText message={form.error} />
      <ButtonRow>
        <Button
          label={t(edited ? "book.reviews.saveReply" : "book.reviews.sendReply")}
          icon={Send}
          size="small"
          loading={form.isBusy}
          disabled={!text.trim()}
          onPress={form.submit}
        />
        {edited && (
          <Button
            label={t("common.cancel")}
            variant="ghost"
            size="small"
            disabled={form.isBusy}
            onPress={() => {
              form.clear();
              onCancel();
            }}
          />
        )}
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.two } });
