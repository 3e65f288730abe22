/*
 * Edits one list in place: the name is held as a local draft, and saving sends it as an
 * `update_list` change through `part.picks`. The trimmed name is both what is validated and what
 * is sent. For a curated list the book editor follows beneath, outside the name's save and cancel.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useUnsavedChanges } from "@/ui/drafts";
import { FormActions } from "@/ui/FormActions";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";

import { isValidClubPickListName, LIST_NAME_LENGTH } from "./mutations";
import { PickListBooks } from "./PickListBooks";
import type { ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

interface PickListFormProps extends PickPartProps {
  list: ClubPickList;
  onClose: () => void;
}

/** Where staff rename a list, and put the books of their own lists in order. */
export function PickListForm({ list, onClose, ...part }: PickListFormProps) {
  const { t } = useTranslation();
  const [name, setName] = useState(list.name);
  // Compares the untrimmed draft, so a trailing space alone already counts as unsaved.
  useUnsavedChanges(name !== list.name);
  const save = useAction(() =>
    part.picks.change({
      p_action: "update_list",
      p_payload: { list_id: list.id, name: name.trim() },
    }),
  );

  return (
    <View style={styles.form}>
      <TextField
        label={t("clubs.picks.name")}
        value={name}
        onChangeText={setName}
        maxLength={LIST_NAME_LENGTH}
        readOnly={save.isBusy}
      />
      <FormActions
        label={t("clubs.save")}
        saving={save}
        disabled={!isValidClubPickListName(name.trim())}
        onSave={async () => {
          // Closes on a truthy result only; after a failed save the form stays open with the typed
          // name.
          if (await save.run()) onClose();
        }}
        onCancel={onClose}
      />
      {list.kind === "curated" && <PickListBooks {...part} list={list} />}
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.three } });
