import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { SwitchRow } from "@/ui/SwitchRow";
import { Spacing } from "@/ui/theme";

import type { ClubPickChange } from "./mutations";
import { PickListForm } from "./PickListForm";
import { PickListOptions } from "./PickListOptions";
import type { ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

const SUMMARIES = {
  curated: {
    on: "clubs.picks.manageSummary.curatedShown",
    off: "clubs.picks.manageSummary.curatedHidden",
  },
  voted: {
    on: "clubs.picks.manageSummary.votingOn",
    off: "clubs.picks.manageSummary.votingOff",
  },
} as const;

interface ManagedPickListProps extends PickPartProps {
  list: ClubPickList;
}

/** A list that staff switch on and off, and edit below its row. */
export function ManagedPickList({ list, ...part }: ManagedPickListProps) {
  const { role, show, picks, settings } = part;
  const { id, name, kind, is_enabled: isOn } = list;
  const { t } = useTranslation();
  const [isEditing, setIsEditing] = useState(false);
  const save = useAction(picks.change);
  const isPlaced = [...settings.overview_list_ids, ...settings.outsider_list_ids].includes(id);
  const isForOwner = isPlaced && !isOn && role !== "owner";

  const summary = t(SUMMARIES[kind][isOn ? "on" : "off"]);
  const votingLabel = isOn ? "clubs.picks.disableVoting" : "clubs.picks.enableVoting";

  function toggle() {
    const changed = { list_id: id, is_enabled: !isOn };
    const confirm = (message: string, change: ClubPickChange) =>
      show({ confirmation: { message, action: () => picks.change(change) } });

    if (isPlaced && !isOn) {
      confirm(t("clubs.picks.errors.confirmExposure"), {
        p_action: "update_list",
        p_payload: { ...changed, expected_revision: settings.revision, confirmed_exposure: true },
      });
    } else if (kind === "voted" && isOn) {
      confirm(t("clubs.picks.disableConfirm"), { p_action: "update_list", p_payload: changed });
    } else {
      void save.run({ p_action: "update_list", p_payload: changed });
    }
  }

  return (
    <View style={styles.list}>
      <View style={styles.line}>
        <View style={styles.switch}>
          <SwitchRow
            label={name}
            help={isForOwner ? `${summary}\n${t("clubs.picks.errors.ownerOnly")}` : summary}
            accessibilityLabel={kind === "voted" ? t(votingLabel) : undefined}
            isOn={isOn}
            onChange={toggle}
            disabled={save.isBusy || isForOwner}
            isBusy={save.isBusy}
          />
        </View>
        <PickListOptions {...part} list={list} onEdit={() => setIsEditing(true)} />
      </View>
      <ErrorText message={save.error} />
      {isEditing && (
        <Card>
          <PickListForm {...part} list={list} onClose={() => setIsEditing(false)} />
        </Card>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.two },
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  switch: { flex: 1 },
});
