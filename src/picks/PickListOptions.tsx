/*
 * Offers what the reader's role allows on one list: editing, reporting and deleting. A single
 * `step` decides whether the menu, the report sheet or nothing is open. Editing is handed to the
 * parent through `onEdit`, and deletion goes through a confirmation passed to `show` before
 * `picks.change` runs.
 */
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Flag from "lucide-react-native/icons/flag";
import Pencil from "lucide-react-native/icons/pencil";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { canReportClub } from "@/clubs/clubPage";
import { isStaffRole } from "@/clubs/clubs";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { IconButton } from "@/ui/IconButton";

import type { ClubPickList } from "./replies";
import { ReportPickSheet } from "./ReportPickSheet";
import type { PickPartProps } from "./useClubPicks";

interface PickListOptionsProps extends PickPartProps {
  list: ClubPickList;
  onEdit: () => void;
}

/** The button at the end of a list's row, and what it opens. */
export function PickListOptions({ list, onEdit, ...part }: PickListOptionsProps) {
  const { clubId, role, show, picks } = part;
  const { id, name, kind } = list;
  const { t } = useTranslation();
  // One value instead of two flags, so the menu and the report sheet can't be open together.
  const [step, setStep] = useState<"options" | "report" | null>(null);
  const isStaff = isStaffRole(role);
  const close = () => setStep(null);

  // An entry the reader may not use becomes `false` and is filtered out before the menu gets the
  // list. Staff on a voted list, for example, get the edit entry but no delete entry.
  const actions: (MenuAction | false)[] = [
    isStaff && {
      label: t("clubs.picks.editList"),
      icon: Pencil,
      onPress: () => {
        close();
        onEdit();
      },
    },
    canReportClub(role, false) && {
      label: t("clubs.picks.reportList"),
      icon: Flag,
      // Moving the step replaces the menu with the sheet in one update, so no `close` is needed
      // first.
      onPress: () => setStep("report"),
    },
    isStaff &&
      kind === "curated" && {
        label: t("clubs.picks.deleteList"),
        icon: Trash2,
        isDestructive: true,
        onPress: () => {
          close();
          show({
            confirmation: {
              message: t("clubs.picks.deleteConfirm", { name }),
              label: t("clubs.picks.deleteList"),
              // Runs from the confirmation only, which is what entitles the payload to say
              // `confirmed: true`.
              action: () =>
                picks.change({
                  p_action: "delete_list",
                  p_payload: { list_id: id, confirmed: true },
                }),
              isDestructive: true,
            },
          });
        },
      },
  ];

  return (
    <>
      <IconButton
        icon={Ellipsis}
        label={t("clubs.picks.listOptions", { name })}
        onPress={() => setStep("options")}
        isPlain
      />
      {step === "options" && (
        <ActionMenu
          visible
          title={name}
          actions={actions.filter((action) => action !== false)}
          onClose={close}
        />
      )}
      {step === "report" && (
        <ReportPickSheet
          {...{ clubId, show, id }}
          title={t("clubs.picks.reportList")}
          subject={name}
          onClose={close}
        />
      )}
    </>
  );
}
