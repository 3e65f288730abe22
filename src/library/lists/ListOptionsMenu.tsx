import GripVertical from "lucide-react-native/icons/grip-vertical";
import ListPlus from "lucide-react-native/icons/list-plus";
import Pencil from "lucide-react-native/icons/pencil";
import Trash2 from "lucide-react-native/icons/trash-2";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { ActionMenu } from "@/ui/ActionMenu";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { useAction } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

import {
  deleteBookList,
  LIST_AUDIENCES,
  type ListAudience,
  setBookListAudience,
} from "../bookLists";
import { ListNameSheet } from "./ListNameSheet";

interface ListOptionsMenuProps {
  list: { id: string; name: string; audience: ListAudience; isTakenDown: boolean };
  visible: boolean;
  /** The reader's lists, for a new name. */
  lists: readonly { id: string; name: string }[];
  onClose: () => void;
  onRenamed: (name: string) => void;
  onDeleted: () => void;
  onAudienceChanged: (audience: ListAudience) => void;
  testIDPrefix: string;
}

/** What the owner of a list can do with it, step by step in one menu. */
export function ListOptionsMenu({
  list,
  visible,
  lists,
  onClose,
  onRenamed,
  onDeleted,
  onAudienceChanged,
  testIDPrefix,
}: ListOptionsMenuProps) {
  const { t } = useTranslation();
  const [step, setStep] = useState<"options" | "audience" | "delete" | "rename">("options");
  const share = useAction((audience: ListAudience) => setBookListAudience(list.id, audience));
  const remove = useAction(() => deleteBookList(list.id));
  const isBusy = share.isBusy || remove.isBusy;

  function show(next: typeof step) {
    share.clearError();
    remove.clearError();
    setStep(next);
  }

  function close() {
    if (isBusy) return;
    show("options");
    onClose();
  }

  function open(page: "add" | "order") {
    close();
    openPage({ pathname: `/list/[listId]/${page}`, params: { listId: list.id } });
  }

  async function choose(audience: ListAudience) {
    if (audience === list.audience) return show("options");
    if (!(await share.run(audience))) return;
    show("options");
    onAudienceChanged(audience);
  }

  const menu = { visible, isBusy, onClose: close };
  switch (step) {
    case "rename":
      return (
        <ListNameSheet
          visible={visible}
          list={list}
          lists={lists}
          onClose={() => show("options")}
          onSaved={(_listId, name) => {
            close();
            onRenamed(name);
          }}
        />
      );

    case "audience":
      return (
        <ActionMenu
          {...menu}
          title={t("library.lists.sharing.title")}
          header={
            <ThemedText type="small" themeColor="textSecondary">
              {t("library.lists.sharing.intro")}
            </ThemedText>
          }
          actions={LIST_AUDIENCES.map((audience) => ({
            label: t(`library.lists.sharing.audience.${audience}`),
            description: t(`library.lists.sharing.help.${audience}`),
            isSelected: audience === list.audience,
            onPress: () => void choose(audience),
            testID: `${testIDPrefix}-audience-${audience}`,
          }))}
          error={share.error}
        />
      );

    case "delete":
      return (
        <ConfirmMenu
          {...menu}
          title={t("library.lists.delete.confirm", { name: list.name })}
          message={t("library.lists.delete.effects")}
          confirmLabel={t("library.lists.delete.button")}
          confirmIcon={Trash2}
          confirmTestID={`${testIDPrefix}-delete-confirm`}
          onConfirm={async () => {
            if (!(await remove.run())) return;
            show("options");
            onDeleted();
          }}
          error={remove.error}
        />
      );

    case "options":
      return (
        <ActionMenu
          {...menu}
          title={list.name}
          actions={[
            {
              label: t("library.lists.addBooks"),
              icon: ListPlus,
              onPress: () => open("add"),
              testID: `${testIDPrefix}-add-books`,
            },
            {
              label: t("library.lists.changeOrder"),
              icon: GripVertical,
              onPress: () => open("order"),
              testID: `${testIDPrefix}-change-order`,
            },
            {
              label: t("library.lists.sharing.title"),
              description: list.isTakenDown
                ? t("library.lists.sharing.takenDown")
                : t(`library.lists.sharing.audience.${list.audience}`),
              icon: Users,
              isDisabled: list.isTakenDown,
              onPress: () => show("audience"),
              testID: `${testIDPrefix}-audience`,
            },
            {
              label: t("library.lists.rename"),
              icon: Pencil,
              onPress: () => show("rename"),
              testID: `${testIDPrefix}-rename`,
            },
            {
              label: t("library.lists.delete.action"),
              icon: Trash2,
              isDestructive: true,
              onPress: () => show("delete"),
              testID: `${testIDPrefix}-delete`,
            },
          ]}
        />
      );
  }
}
