import { Stack } from "expo-router";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import ImageIcon from "lucide-react-native/icons/image";
import ListPlus from "lucide-react-native/icons/list-plus";
import PencilLine from "lucide-react-native/icons/pencil-line";
import Send from "lucide-react-native/icons/send";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { CorrectionSheet } from "@/contributions/corrections/CorrectionSheet";
import { removeFromMyBooks } from "@/library/bulkChanges";
import { openPage } from "@/navigation/navigation";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";

import { useBookPage } from "./bookPage";

/** The rarer things to do with a book, behind a button in the page's header. */
export function BookOptionsMenu() {
  const { workId, data, title, isInMyBooks, showRemoved, setOpenSheet, ...page } = useBookPage();
  const isSignedIn = useAuth().session !== null;
  const { t } = useTranslation();
  const [step, setStep] = useState<"options" | "remove" | null>(null);
  const remove = useAction(() => removeFromMyBooks([workId]));
  const close = () => setStep(null);

  const actions: MenuAction[] = [];
  const offer = (label: string, icon: MenuAction["icon"], act: () => void) => {
    actions.push({
      label,
      icon,
      onPress: () => {
        close();
        act();
      },
    });
  };
  offer(t("library.lists.yourLists.add"), ListPlus, () => setOpenSheet("lists"));
  // A book that isn't reviewed yet can't be sent to friends: they wouldn't see it.
  if (data.book.status === "verified") {
    offer(t("book.sendToFriend"), Send, () =>
      openPage({ pathname: "/chat/send-book", params: { workId } }),
    );
  }
  offer(t("book.coverChoice.change"), ImageIcon, () => setOpenSheet("cover"));
  if (isSignedIn && data.book.status === "verified") {
    offer(t("book.corrections.entry"), PencilLine, () => page.suggestFix());
  }
  if (isInMyBooks) {
    actions.push({
      label: t("book.removeFromMyBooks.action"),
      icon: Trash2,
      isDestructive: true,
      onPress: () => {
        remove.clearError();
        setStep("remove");
      },
    });
  }

  return (
    <>
      <Stack.Screen
        options={{
          title,
          headerRight: () => (
            <IconButton
              icon={Ellipsis}
              label={t("book.options.title")}
              onPress={() => setStep("options")}
              isPlain
            />
          ),
        }}
      />
      <ActionMenu
        visible={step === "options"}
        title={t("book.options.title")}
        actions={actions}
        onClose={close}
      />
      <ConfirmMenu
        visible={step === "remove"}
        title={t("book.removeFromMyBooks.confirm", { title })}
        message={`${t("book.removeFromMyBooks.effects")} ${t("common.cantBeUndone")}`}
        confirmLabel={t("book.removeFromMyBooks.yes")}
        confirmIcon={Trash2}
        onConfirm={async () => {
          if (!(await remove.run())) return;
          close();
          showRemoved();
        }}
        onClose={close}
        isBusy={remove.isBusy}
        error={remove.error}
      />
      {page.correction && (
        <CorrectionSheet
          workId={workId}
          book={data.book}
          copies={data.copies}
          initial={page.correction.initial}
          onClose={page.closeCorrection}
        />
      )}
    </>
  );
}
