import ChevronDown from "lucide-react-native/icons/chevron-down";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatProgressPercent } from "@/library/progressRules";
import { sectionIndexForMessage } from "@/meetings/schedule/places";
import { formatSectionLabel } from "@/meetings/schedule/sections";
import { openPage } from "@/navigation/navigation";
import { ActionMenu } from "@/ui/ActionMenu";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { Reading } from "./useReading";
import type { Writing } from "./useWriting";

const WAITING_SECTIONS_SHOWN = 3;

/** How much was written ahead of the reader, and the way to say that they have read on. */
export function LockBanner({ reading }: { reading: Reading }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { backgroundElement } = useTheme();
  const { locks, sections, sectionLocks } = reading;
  if (locks.lockedCount === 0) return null;

  const unlockAt = locks.nextUnlockPercent;
  // Rounded up: who types it has come far enough.
  const percent = formatProgressPercent(Math.ceil(unlockAt ?? 100), locale);
  const unlockSection =
    unlockAt === null ? undefined : sections[sectionIndexForMessage(sections, unlockAt)];
  const waiting = sectionLocks.flatMap(({ sectionId, lockedCount: count }) => {
    const section = sections.find(({ id }) => id === sectionId);
    return section ? [{ sectionId, count, section: formatSectionLabel(section, t) }] : [];
  });

  return (
    <Pressable
      role="button"
      onPress={() =>
        openPage({
          pathname: "/read-together/[sharedReadId]",
          params: { sharedReadId: locks.sharedReadId, updatePlace: "1" },
        })
      }
      style={({ pressed }) => [
        styles.banner,
        { backgroundColor: backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      {waiting.slice(0, WAITING_SECTIONS_SHOWN).map(({ sectionId, ...row }) => (
        <ThemedText key={sectionId} type="small">
          {t("readingSchedule.chat.waitingIn", row)}
        </ThemedText>
      ))}
      {waiting.length > WAITING_SECTIONS_SHOWN && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("readingSchedule.chat.waitingMore", {
            count: waiting.length - WAITING_SECTIONS_SHOWN,
          })}
        </ThemedText>
      )}
      {waiting.length === 0 && (
        <ThemedText type="small">
          {unlockSection
            ? t("readingSchedule.chat.lockedAhead", {
                count: locks.lockedCount,
                percent,
                section: formatSectionLabel(unlockSection, t),
              })
            : t("chat.conversation.lockedAhead", { count: locks.lockedCount, percent })}
        </ThemedText>
      )}
      <ThemedText type="smallBold" themeColor="accent">
        {t("chat.conversation.updatePlace")}
      </ThemedText>
    </Pressable>
  );
}

interface SubjectProps {
  reading: Reading;
  writing: Writing;
}

/** Above the field: the question being answered, or the part of the book that the message is about. */
export function WritingSubject(subject: SubjectProps) {
  const { t } = useTranslation();
  const { accent, backgroundElement } = useTheme();
  const { sections } = subject.reading;
  const { question, place, stop } = subject.writing;
  if (!question) return place && sections[place.index] ? <PostingPicker {...subject} /> : null;

  const section = sections.find(({ id }) => id === question.sectionId);
  return (
    <>
      <View style={[styles.answering, { backgroundColor: backgroundElement }]}>
        <View style={styles.wide}>
          <ThemedText type="smallBold" themeColor="accent">
            {t("readingSchedule.questions.answering")}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {question.body}
          </ThemedText>
        </View>
        <IconButton
          icon={X}
          label={t("readingSchedule.questions.stopAnswering")}
          onPress={stop}
          isPlain
        />
      </View>
      {section && (
        <View style={[styles.chip, { borderColor: accent }]}>
          <ThemedText type="smallBold" numberOfLines={1}>
            {t("readingSchedule.posting.chip", { section: formatSectionLabel(section, t) })}
          </ThemedText>
        </View>
      )}
    </>
  );
}

function PostingPicker({ reading, writing }: SubjectProps) {
  const { t } = useTranslation();
  const { accent, accentSurface, border, textSecondary } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const { sections, choices } = reading;
  const { place } = writing;
  const labelOf = (index: number | undefined) => {
    const section = sections[index ?? -1];
    return section ? formatSectionLabel(section, t) : "";
  };
  const descriptions = {
    current: t("readingSchedule.posting.whereYouAre"),
    ahead: t("readingSchedule.posting.ahead"),
    passed: undefined,
  };

  return (
    <>
      <Pressable
        role="button"
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [
          styles.chip,
          {
            backgroundColor: accentSurface,
            borderColor: place?.state === "passed" ? accent : border,
          },
          pressed && styles.pressed,
        ]}
      >
        <ThemedText type="smallBold" numberOfLines={1} style={styles.chipText}>
          {t("readingSchedule.posting.chip", { section: labelOf(place?.index) })}
        </ThemedText>
        <ChevronDown size={14} color={textSecondary} />
      </Pressable>
      <ActionMenu
        visible={isOpen}
        title={t("readingSchedule.posting.title")}
        header={
          <ThemedText type="small" themeColor="textSecondary">
            {t("readingSchedule.posting.hint")}
          </ThemedText>
        }
        actions={choices.map((choice) => ({
          label: labelOf(choice.index),
          description: descriptions[choice.state],
          isSelected: choice.index === place?.index,
          isDisabled: choice.state === "ahead",
          onPress: () => {
            writing.choosePlace(choice);
            setIsOpen(false);
          },
        }))}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  banner: {
    marginHorizontal: Spacing.two,
    marginBottom: Spacing.two,
    padding: Spacing.three,
    gap: Spacing.one,
    borderRadius: Spacing.two,
  },
  answering: {
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: Spacing.three,
    borderRadius: Spacing.two,
  },
  wide: { flex: 1, minWidth: 0 },
  chip: {
    minHeight: 36,
    maxWidth: "100%",
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    paddingHorizontal: Spacing.three,
    borderWidth: 1,
    borderRadius: 18,
  },
  chipText: { flexShrink: 1 },
  pressed: { opacity: 0.7 },
});
