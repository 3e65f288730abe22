import { useFocusEffect, useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { type ReactNode, useCallback, useEffect, useState } from "react";

import { createBus } from "@/backend/events";
import { useTranslation } from "@/backend/i18n";

import { ActionMenu } from "./ActionMenu";
import { UnsavedChangesProvider, useDraftTracker } from "./drafts";
import { useStable } from "./hooks";
import { ThemedText } from "./ThemedText";
import { useBrowserBack } from "./useBrowserLeave";

/** One leave can close several pages, and each asks. Kept at one of them, all stay, and what was typed on them. */
const { subscribe: onKept, notify: notifyKept } = createBus();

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

  // The leave goes through only once the guard is down, which takes a drawing.
  useEffect(() => discarded?.repeat(), [discarded]);
  // A page that only went out of sight, with what was typed, asks again.
  useFocusEffect(useCallback(() => setDiscarded(null), []));
  useEffect(() => onKept(() => setDiscarded(null)), []);

  return (
    <DiscardMenu
      isAsked={blockedLeave !== null}
      isNeeded={isNeeded}
      message={message}
      onKeep={() => {
        setBlockedLeave(null);
        notifyKept();
      }}
      onLeave={() => {
        setBlockedLeave(null);
        setDiscarded(blockedLeave);
      }}
    />
  );
}

interface DiscardMenuProps {
  /** The reader wants to leave. */
  isAsked: boolean;
  /** Something is unsaved. Once that is saved they leave without an answer. */
  isNeeded: boolean;
  message: string;
  onKeep: () => void;
  onLeave: () => void;
}

export function DiscardMenu(props: DiscardMenuProps) {
  const { isAsked, isNeeded, message, onKeep } = props;
  const { t } = useTranslation();
  const leave = useStable(props.onLeave);
  useEffect(() => {
    if (isAsked && !isNeeded) leave();
  }, [isAsked, isNeeded, leave]);

  return (
    <ActionMenu
      visible={isAsked && isNeeded}
      title={t("book.unsaved.title")}
      header={<ThemedText themeColor="textSecondary">{message}</ThemedText>}
      actions={[
        { label: t("book.unsaved.keepEditing"), onPress: onKeep },
        { label: t("book.unsaved.discard"), onPress: leave, isDestructive: true },
      ]}
      onClose={onKeep}
    />
  );
}
