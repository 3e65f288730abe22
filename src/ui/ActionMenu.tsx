import Check from "lucide-react-native/icons/check";
import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import type { IconComponent } from "./Button";
import { DialogWindow } from "./DialogWindow";
import { ErrorText } from "./ErrorText";
import { IconButton } from "./IconButton";
import { LoadingIndicator } from "./LoadingIndicator";
import { focusInBrowser } from "./takeFocus";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

export interface MenuAction {
  /** Names the row: no two rows of a menu share it. */
  label: string;
  description?: string;
  icon?: IconComponent;
  onPress: () => void;
  /** Given for one choice among several. */
  isSelected?: boolean;
  isDestructive?: boolean;
  isDisabled?: boolean;
  /** Leaves everything as it is. */
  isWayBack?: boolean;
  testID?: string;
}

interface ActionMenuProps {
  title: string;
  visible: boolean;
  onClose: () => void;
  actions: MenuAction[];
  /** A change chosen here is being saved. */
  isBusy?: boolean;
  error?: string | null;
  /** Stands between the title and the rows, such as the question of a confirmation. */
  header?: ReactNode;
}

/** A dialog of choices in the middle of the screen. A choice doesn't close it; its caller does. */
export function ActionMenu({
  title,
  visible,
  onClose,
  actions,
  isBusy = false,
  error,
  header,
}: ActionMenuProps) {
  const { t } = useTranslation();
  const palette = useTheme();

  // A question that leads to something final begins at the way back.
  const firstRow =
    actions.find(({ isSelected, isWayBack }) => isSelected || isWayBack) ??
    actions.find(({ isDestructive, isDisabled }) => !isDestructive && !isDisabled);
  const isChoice = actions.some(({ isSelected }) => isSelected !== undefined);

  return (
    <DialogWindow
      visible={visible}
      title={title}
      place="center"
      onClose={onClose}
      isBusy={isBusy}
      style={[styles.panel, { backgroundColor: palette.background }]}
    >
      <View style={styles.titleRow}>
        <ThemedText type="smallBold" role="heading" style={styles.title}>
          {title}
        </ThemedText>
        {isBusy && <LoadingIndicator aria-label={t("common.saving")} />}
        <IconButton
          icon={X}
          label={t("common.close")}
          onPress={onClose}
          disabled={isBusy}
          isPlain
        />
      </View>
      {header}
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.rows}
        contentContainerStyle={styles.rowsContent}
      >
        <View role={isChoice ? "radiogroup" : "group"} aria-label={isChoice ? title : undefined}>
          {actions.map((action) => (
            <MenuRow
              key={action.label}
              action={action}
              isMenuBusy={isBusy}
              hasFirstFocus={action === firstRow}
            />
          ))}
        </View>
      </ScrollView>
      <ErrorText message={error} />
    </DialogWindow>
  );
}

interface MenuRowProps {
  action: MenuAction;
  isMenuBusy: boolean;
  hasFirstFocus: boolean;
}

function MenuRow({ action, isMenuBusy, hasFirstFocus }: MenuRowProps) {
  const palette = useTheme();
  const { label, description, icon: Icon, isSelected, isDestructive, isDisabled } = action;
  const isOff = isMenuBusy || isDisabled === true;

  return (
    <Pressable
      ref={hasFirstFocus ? focusInBrowser : undefined}
      role={isSelected === undefined ? "button" : "radio"}
      aria-checked={isSelected}
      aria-disabled={isOff}
      disabled={isOff}
      onPress={action.onPress}
      testID={action.testID}
      style={({ pressed }) => [
        styles.row,
        (isSelected || pressed) && { backgroundColor: palette.accentSurface },
        isDestructive && [styles.destructiveRow, { borderTopColor: palette.border }],
      ]}
    >
      {Icon && (
        <View aria-hidden>
          <Icon size={20} color={isDestructive ? palette.danger : palette.textSecondary} />
        </View>
      )}
      <View style={styles.rowText}>
        <ThemedText themeColor={isDestructive ? "danger" : isDisabled ? "textSecondary" : "text"}>
          {label}
        </ThemedText>
        {Boolean(description) && (
          <ThemedText type="small" themeColor="textSecondary">
            {description}
          </ThemedText>
        )}
      </View>
      {isSelected && (
        <View aria-hidden>
          <Check size={20} color={palette.accent} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: {
    maxWidth: 440,
    maxHeight: "85%",
    padding: Spacing.three,
    borderRadius: Spacing.two,
    gap: Spacing.two,
  },
  titleRow: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    marginBottom: Spacing.two,
  },
  title: { flex: 1, minWidth: 0 },
  // Room for a focus ring, which would be cut off at the edges.
  rows: { flexGrow: 0, margin: -Spacing.one },
  rowsContent: { padding: Spacing.one },
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    padding: Spacing.three,
    gap: Spacing.three,
    borderRadius: Spacing.one,
  },
  destructiveRow: { borderTopWidth: 1, marginTop: Spacing.two },
  rowText: { flex: 1 },
});
