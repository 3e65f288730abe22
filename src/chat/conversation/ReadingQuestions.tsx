import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Lock from "lucide-react-native/icons/lock";
import MessageCircleQuestion from "lucide-react-native/icons/message-circle-question-mark";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { QuestionGroup } from "@/meetings/schedule/places";
import type { DiscussionQuestion } from "@/meetings/schedule/questions";
import { formatSectionLabel } from "@/meetings/schedule/sections";
import { useAskedFor } from "@/navigation/useAskedFor";
import { ReportMenu } from "@/safety/ReportMenu";
import { submitReport } from "@/safety/reports";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { Reading } from "./useReading";

interface ReadingQuestionsProps {
  reading: Reading;
  canAnswer: boolean;
  onAnswer: (question: DiscussionQuestion) => void;
  onNotice: (notice: string) => void;
}

/** The club's questions about what the reader has read: a line above the talk, and the sheet behind it. */
export function ReadingQuestions(props: ReadingQuestionsProps) {
  const { reading, onAnswer, onNotice } = props;
  const { t } = useTranslation();
  const { accent, backgroundElement, border, textSecondary } = useTheme();
  const [isOpen, setIsOpen] = useAskedFor("questions");
  const [reported, setReported] = useState<DiscussionQuestion | null>(null);
  const { groups, summary } = reading;
  const close = () => setIsOpen(false);

  return (
    <>
      {summary && (
        <Pressable
          role="button"
          onPress={() => setIsOpen(true)}
          style={({ pressed }) => [
            styles.bar,
            { backgroundColor: backgroundElement, borderColor: border },
            pressed && styles.pressed,
          ]}
        >
          <MessageCircleQuestion size={20} color={accent} />
          <ThemedText type="small" style={styles.wide}>
            {summary.section
              ? t("readingSchedule.questions.bar", {
                  count: summary.count,
                  section: formatSectionLabel(summary.section, t),
                })
              : t("readingSchedule.questions.barSeveral", { count: summary.count })}
          </ThemedText>
          <ChevronRight size={20} color={textSecondary} />
        </Pressable>
      )}
      <BottomSheet
        visible={isOpen && groups.length > 0}
        title={t("readingSchedule.questions.listTitle")}
        onClose={close}
      >
        <ThemedText type="small" themeColor="textSecondary">
          {t("readingSchedule.questions.fromHosts")}
        </ThemedText>
        {groups.map((group) => (
          <QuestionGroupPart
            key={group.section.id}
            group={group}
            canAnswer={props.canAnswer}
            onAnswer={(question) => {
              close();
              onAnswer(question);
            }}
            onOptions={setReported}
          />
        ))}
      </BottomSheet>
      {reported && (
        <ReportMenu
          title={t("readingSchedule.questions.optionsTitle")}
          actionLabel={t("readingSchedule.questions.report")}
          reasonsTitle={t("readingSchedule.questions.reportTitle")}
          onReport={(reason) => submitReport("discussion_question", reported.id, reason)}
          onSent={() => {
            setReported(null);
            close();
            onNotice(t("chat.conversation.reported"));
          }}
          onClose={() => setReported(null)}
        />
      )}
    </>
  );
}

interface QuestionGroupPartProps {
  group: QuestionGroup;
  canAnswer: boolean;
  onAnswer: (question: DiscussionQuestion) => void;
  onOptions: (question: DiscussionQuestion) => void;
}

function QuestionGroupPart({ group, canAnswer, onAnswer, onOptions }: QuestionGroupPartProps) {
  const { t } = useTranslation();
  const { background, border, success, textSecondary } = useTheme();
  const section = formatSectionLabel(group.section, t);

  if (group.state === "locked") {
    return (
      <View style={[styles.locked, { borderColor: border }]}>
        <Lock size={16} color={textSecondary} />
        <ThemedText type="small" themeColor="textSecondary" style={styles.wide}>
          {t("readingSchedule.questions.lockedCount", { count: group.count, section })}
        </ThemedText>
      </View>
    );
  }
  return (
    <View style={styles.group}>
      <View style={styles.heading}>
        <Check size={14} strokeWidth={3} color={success} />
        <ThemedText type="smallBold" themeColor="textSecondary" role="heading" aria-level={3}>
          {section}
        </ThemedText>
      </View>
      {group.questions.map((question) => (
        <View key={question.id} style={[styles.card, { backgroundColor: background }]}>
          <ThemedText>{question.body}</ThemedText>
          <View style={styles.cardActions}>
            {canAnswer && (
              <Button
                label={t("readingSchedule.questions.answer")}
                accessibilityLabel={t("readingSchedule.questions.answerButtonLabel", {
                  question: question.body,
                })}
                variant="secondary"
                size="small"
                onPress={() => onAnswer(question)}
              />
            )}
            <View style={styles.options}>
              <IconButton
                icon={Ellipsis}
                label={t("readingSchedule.questions.optionsLabel")}
                onPress={() => onOptions(question)}
                isPlain
              />
            </View>
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    margin: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderWidth: 1,
    borderRadius: Spacing.two,
  },
  wide: { flex: 1 },
  pressed: { opacity: 0.7 },
  group: { gap: Spacing.two },
  heading: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
  card: { padding: Spacing.three, gap: Spacing.two, borderRadius: Spacing.two },
  cardActions: { flexDirection: "row", alignItems: "center" },
  options: { marginLeft: "auto" },
  locked: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    padding: Spacing.three,
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: Spacing.two,
  },
});
