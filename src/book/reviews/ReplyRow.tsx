import Ellipsis from "lucide-react-native/icons/ellipsis";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { WriterLine } from "@/people/WriterLine";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ReviewReply } from "./bookReviews";
import { useReplyWriterName } from "./useReplyWriterName";

interface ReplyRowProps {
  reply: ReviewReply;
  /** The reader has just reported it. */
  isReported: boolean;
  onOptions: () => void;
}

export function ReplyRow({ reply, isReported, onOptions }: ReplyRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const name = useReplyWriterName(reply);
  const date = formatDate(reply.createdAt, locale);

  return (
    <View style={styles.reply}>
      <View style={styles.header}>
        <WriterLine
          person={reply.author}
          name={name}
          date={reply.editedAt ? t("book.reviews.editedOn", { date }) : date}
          avatarSize={28}
        />
        <IconButton
          icon={Ellipsis}
          label={t("book.reviews.replyOptions", { name })}
          onPress={onOptions}
          isPlain
        />
      </View>
      <ThemedText selectable>{reply.body}</ThemedText>
      <PoliteNote>{isReported ? t("safety.report.sent") : null}</PoliteNote>
    </View>
  );
}

const styles = StyleSheet.create({
  reply: { gap: Spacing.one },
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
});
