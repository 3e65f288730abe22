import Bookmark from "lucide-react-native/icons/bookmark";
import BookmarkCheck from "lucide-react-native/icons/bookmark-check";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { useBookPage } from "./bookPage";
import { useStatusSummary } from "./readingTexts";
import { ReviewBlock } from "./reviews/ReviewBlock";
import { ShortcutButton } from "./ShortcutButton";
import { StatusMenu } from "./StatusMenu";

/** The next step with a book, and the shortcuts for what comes up most. */
export function BookActions() {
  const { t } = useTranslation();
  const { data, review, statusError, changeStatus } = useBookPage();
  const { status } = data;
  /** A failure shows where the reader has pressed: the review may stand between the two places. */
  const [hasPressedRow, setHasPressedRow] = useState(false);

  return (
    <View style={styles.actions}>
      {status === "finished" && <FinishedRow onReadAgain={() => setHasPressedRow(true)} />}
      {hasPressedRow && <ErrorText message={statusError} />}
      {(status === "not_started" || status === "did_not_finish") && (
        <Button label={t("book.actions.startReading")} onPress={() => changeStatus("reading")} />
      )}
      {status === "finished" && review.isShown && (
        <>
          <Line />
          <ReviewBlock />
        </>
      )}
      {(status === "finished" || status === "reading") && <Line />}
      <Shortcuts
        statusError={hasPressedRow ? null : statusError}
        onStatusPress={() => setHasPressedRow(false)}
      />
    </View>
  );
}

function FinishedRow({ onReadAgain }: { onReadAgain: () => void }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const { data, changeStatus } = useBookPage();
  return (
    <View style={styles.finished}>
      <View style={[styles.badge, { backgroundColor: palette.success }]} aria-hidden>
        <Check size={14} strokeWidth={3} color={palette.background} />
      </View>
      <ThemedText style={styles.summary}>{useStatusSummary(data)}</ThemedText>
      <Button
        label={t("book.actions.readAgain")}
        variant="ghost"
        size="small"
        onPress={() => {
          onReadAgain();
          changeStatus("reading");
        }}
      />
    </View>
  );
}

function Line() {
  const { border } = useTheme();
  return <View style={[styles.line, { backgroundColor: border }]} />;
}

interface ShortcutsProps {
  statusError: string | null;
  onStatusPress: () => void;
}

function Shortcuts({ statusError, onStatusPress }: ShortcutsProps) {
  const { t } = useTranslation();
  const { data, unfinish, ownership, saved, clearErrors, setOpenSection } = useBookPage();
  const { status, wishlist, copies } = data;
  const [isStatusMenuOpen, setIsStatusMenuOpen] = useState(false);
  const isOwned = copies.length > 0;

  function toggleSaved() {
    clearErrors();
    // What the reader has noted about a wish is not thrown away by a tap.
    if (wishlist?.wantsToOwn || wishlist?.editionNote) setOpenSection("saved");
    else saved.choose(!saved.value);
  }

  return (
    <>
      <View style={styles.shortcuts}>
        <ShortcutButton
          label={
            status === "not_started" ? t("book.actions.statusShort") : t(`book.status.${status}`)
          }
          hint={t("book.actions.changeStatus")}
          icon={ChevronDown}
          isIconAfter
          onPress={() => {
            onStatusPress();
            setIsStatusMenuOpen(true);
          }}
        />
        <ShortcutButton
          label={t(saved.value ? "book.actions.savedShort" : "book.actions.saveShort")}
          hint={t(saved.value ? "book.actions.saved" : "book.actions.save")}
          icon={saved.value ? BookmarkCheck : Bookmark}
          isSelected={saved.value}
          onPress={toggleSaved}
        />
        <ShortcutButton
          label={t(isOwned ? "book.actions.ownedShort" : "book.actions.ownShort")}
          hint={t(isOwned ? "book.actions.owned" : "book.actions.own")}
          icon={isOwned ? Check : Plus}
          isSelected={isOwned}
          isBusy={ownership.isBusy}
          onPress={() => {
            clearErrors();
            void ownership.pressOwn();
          }}
        />
      </View>
      <ErrorText message={statusError ?? unfinish.error ?? saved.error} />
      <StatusMenu visible={isStatusMenuOpen} onClose={() => setIsStatusMenuOpen(false)} />
    </>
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
  shortcuts: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
