import Bookmark from "lucide-react-native/icons/bookmark";
import BookmarkCheck from "lucide-react-native/icons/bookmark-check";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import Plus from "lucide-react-native/icons/plus";
import { type ReactNode, useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { READING_STATUSES, type ReadingStatus } from "@/library/readingStatus";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { ShortcutButton } from "./ShortcutButton";

interface BookActionsProps {
  status: ReadingStatus;
  isSaved: boolean;
  isOwned: boolean;
  onStatusChange: (status: ReadingStatus) => void;
  onToggleSaved: () => void;
  onOpenCollection: () => void;
  onUnfinish: () => void;
  /** What the page says of the newest finish. */
  finishedSummary: string;
  /** Stands under a finished book, such as its review. */
  children?: ReactNode;
}

/** The next step with a book, and the shortcuts for what comes up most. */
export function BookActions(props: BookActionsProps) {
  const { status, isSaved, isOwned, onStatusChange, children } = props;
  const { t } = useTranslation();
  const [isStatusMenuOpen, setIsStatusMenuOpen] = useState(false);
  const isFinished = status === "finished";

  return (
    <View style={styles.actions}>
      {isFinished && (
        <FinishedRow
          summary={props.finishedSummary}
          onReadAgain={() => onStatusChange("reading")}
        />
      )}
      {(status === "not_started" || status === "did_not_finish") && (
        <Button label={t("book.actions.startReading")} onPress={() => onStatusChange("reading")} />
      )}
      {isFinished && children && <Line />}
      {children}
      {(isFinished || status === "reading") && <Line />}
      <View style={styles.shortcuts}>
        <ShortcutButton
          label={
            status === "not_started" ? t("book.actions.statusShort") : t(`book.status.${status}`)
          }
          hint={t("book.actions.changeStatus")}
          icon={ChevronDown}
          isIconAfter
          isWide
          onPress={() => setIsStatusMenuOpen(true)}
        />
        <ShortcutButton
          label={t(isSaved ? "book.actions.savedShort" : "book.actions.saveShort")}
          hint={t(isSaved ? "book.actions.saved" : "book.actions.save")}
          icon={isSaved ? BookmarkCheck : Bookmark}
          isSelected={isSaved}
          onPress={props.onToggleSaved}
        />
        <ShortcutButton
          label={t(isOwned ? "book.actions.ownedShort" : "book.actions.ownShort")}
          hint={t(isOwned ? "book.actions.owned" : "book.actions.own")}
          icon={isOwned ? Check : Plus}
          isSelected={isOwned}
          onPress={props.onOpenCollection}
        />
      </View>
      <StatusMenu
        visible={isStatusMenuOpen}
        status={status}
        onStatusChange={onStatusChange}
        onUnfinish={props.onUnfinish}
        onClose={() => setIsStatusMenuOpen(false)}
      />
    </View>
  );
}

function FinishedRow({ summary, onReadAgain }: { summary: string; onReadAgain: () => void }) {
  const { t } = useTranslation();
  const palette = useTheme();
  return (
    <View style={styles.finished}>
      <View style={[styles.badge, { backgroundColor: palette.success }]} aria-hidden>
        <Check size={14} strokeWidth={3} color={palette.background} />
      </View>
      <ThemedText style={styles.summary}>{summary}</ThemedText>
      <Button
        label={t("book.actions.readAgain")}
        variant="ghost"
        size="small"
        onPress={onReadAgain}
      />
    </View>
  );
}

function Line() {
  const { border } = useTheme();
  return <View style={[styles.line, { backgroundColor: border }]} />;
}

interface StatusMenuProps {
  visible: boolean;
  status: ReadingStatus;
  onStatusChange: (status: ReadingStatus) => void;
  onUnfinish: () => void;
  onClose: () => void;
}

function StatusMenu({ visible, status, onStatusChange, onUnfinish, onClose }: StatusMenuProps) {
  const { t } = useTranslation();
  const actions: MenuAction[] = READING_STATUSES.map((value) => ({
    label: t(`book.status.${value}`),
    isSelected: value === status,
    onPress: () => {
      onClose();
      onStatusChange(value);
    },
  }));
  if (status === "finished") {
    actions.push({
      label: t("book.unfinish.action"),
      description: t("book.unfinish.description"),
      onPress: () => {
        onClose();
        onUnfinish();
      },
    });
  }
  return (
    <ActionMenu
      visible={visible}
      title={t("book.statusTitle")}
      actions={actions}
      onClose={onClose}
    />
  );
}

const styles = StyleSheet.create({
  actions: { gap: Spacing.three },
  // The button's label, not its empty edge, ends with the card's content.
  finished: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    marginRight: -Spacing.three,
  },
  badge: {
    width: 24,
    height: 24,
    borderRadius: 12,
    justifyContent: "center",
    alignItems: "center",
  },
  summary: { flex: 1, fontWeight: 700 },
  line: { height: 1 },
  shortcuts: { flexDirection: "row", gap: Spacing.two },
});
