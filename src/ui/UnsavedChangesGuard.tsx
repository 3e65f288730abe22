import { useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { type ReactNode, useEffect, useState } from "react";
import { useTranslation } from "react-i18next";

import { ActionMenu } from "./ActionMenu";
import { UnsavedChangesProvider, useDraftTracker } from "./drafts";
import { ThemedText } from "./ThemedText";
import { useBrowserBack, useBrowserClose } from "./useBrowserLeave";

interface BlockedLeave {
  repeat: () => void;
}

interface UnsavedChangesGuardProps {
  /** Says what would be lost. */
  message: string;
  children: ReactNode;
}

/** Around a page: asks before the page is left while one of its editors holds something unsaved. */
export function UnsavedChangesGuard({ message, children }: UnsavedChangesGuardProps) {
  const { tracker, hasUnsavedChanges } = useDraftTracker();
  return (
    <>
      <UnsavedChangesProvider tracker={tracker}>{children}</UnsavedChangesProvider>
      <LeaveQuestion isNeeded={hasUnsavedChanges} message={message} />
    </>
  );
}

/** The same question for a page that keeps the tracker itself. */
export function LeaveQuestion({ isNeeded, message }: { isNeeded: boolean; message: string }) {
  const navigation = useNavigation();
  const [blockedLeave, setBlockedLeave] = useState<BlockedLeave | null>(null);
  const [discarded, setDiscarded] = useState<BlockedLeave | null>(null);

  const isGuarded = isNeeded && discarded === null;
  usePreventRemove(isGuarded, ({ data }) =>
    setBlockedLeave({ repeat: () => navigation.dispatch(data.action) }),
  );
  useBrowserBack(isGuarded, (repeat) => setBlockedLeave({ repeat }));
  useBrowserClose(isGuarded);

  // The leave goes through only once the guard is down, which takes a drawing.
  useEffect(() => discarded?.repeat(), [discarded]);

  return (
    <DiscardMenu
      visible={blockedLeave !== null}
      message={message}
      onKeep={() => setBlockedLeave(null)}
      onDiscard={() => {
        setBlockedLeave(null);
        setDiscarded(blockedLeave);
      }}
    />
  );
}

interface DiscardMenuProps {
  visible: boolean;
  message: string;
  onKeep: () => void;
  onDiscard: () => void;
}

export function DiscardMenu({ visible, message, onKeep, onDiscard }: DiscardMenuProps) {
  const { t } = useTranslation();
  return (
    <ActionMenu
      visible={visible}
      title={t("book.unsaved.title")}
      header={<ThemedText themeColor="textSecondary">{message}</ThemedText>}
      actions={[
        { label: t("book.unsaved.keepEditing"), onPress: onKeep },
        { label: t("book.unsaved.discard"), onPress: onDiscard, isDestructive: true },
      ]}
      onClose={onKeep}
    />
  );
}
