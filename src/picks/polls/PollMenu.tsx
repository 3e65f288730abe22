import Trash2 from "lucide-react-native/icons/trash-2";
import X from "lucide-react-native/icons/x";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { ConfirmMenu } from "@/ui/ConfirmMenu";

import type { ClubPoll } from "./polls";
import type { PollChanges } from "./usePollChanges";

interface PollMenuProps {
  poll: ClubPoll;
  changes: PollChanges;
  onClose: () => void;
}

/** How staff end a poll. */
export function PollMenu({ poll, changes, onClose }: PollMenuProps) {
  const { t } = useTranslation();
  const [isDeleting, setIsDeleting] = useState(false);
  const { isBusy, error } = changes;
  const close = () => {
    if (isBusy) return;
    changes.clearError();
    onClose();
  };

  if (isDeleting) {
    return (
      <ConfirmMenu
        visible
        title={t("clubs.polls.deleteConfirm")}
        confirmLabel={t("clubs.polls.delete")}
        confirmIcon={Trash2}
        onConfirm={async () => {
          if (await changes.remove(poll.id)) onClose();
        }}
        onClose={close}
        isBusy={isBusy}
        error={error}
      />
    );
  }

  const actions: (MenuAction | false)[] = [
    poll.isOpen && {
      label: t("clubs.polls.closeNow"),
      icon: X,
      onPress: async () => {
        if (await changes.close(poll.id)) onClose();
      },
    },
    {
      label: t("clubs.polls.delete"),
      icon: Trash2,
      isDestructive: true,
      onPress: () => {
        changes.clearError();
        setIsDeleting(true);
      },
    },
  ];
  return (
    <ActionMenu
      title={t("clubs.polls.options")}
      visible
      onClose={close}
      actions={actions.filter((action) => action !== false)}
      isBusy={isBusy}
      error={error}
    />
  );
}
