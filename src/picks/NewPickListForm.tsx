import Plus from "lucide-react-native/icons/plus";

import { useTranslation } from "@/backend/i18n";
import { Card } from "@/ui/Card";
import { ChipChoice } from "@/ui/ChipChoice";
import { FormActions } from "@/ui/FormActions";
import { TextField } from "@/ui/TextField";
import { useForm } from "@/ui/useForm";

import { isValidClubPickListName, LIST_NAME_LENGTH } from "./mutations";
import type { ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

const KINDS = {
  curated: { label: "clubs.picks.curated", help: "clubs.picks.curatedHelp" },
  voted: { label: "clubs.picks.memberVoted", help: "clubs.picks.memberVotedHelp" },
} as const;

interface NewPickListFormProps extends PickPartProps {
  onClose: () => void;
}

export function NewPickListForm({ picks, onClose }: NewPickListFormProps) {
  const { t } = useTranslation();
  const form = useForm({
    initial: { name: "", kind: "curated" as ClubPickList["kind"] },
    send: ({ id, values }) =>
      picks.change({
        p_action: "create_list",
        p_payload: { id, name: values.name.trim(), kind: values.kind },
      }),
    onSent: onClose,
  });
  const { name, kind } = form.values;

  return (
    <Card>
      <TextField
        label={t("clubs.picks.name")}
        {...form.field("name")}
        maxLength={LIST_NAME_LENGTH}
        autoFocus
      />
      <ChipChoice
        label={t("clubs.picks.kindLabel")}
        options={["curated", "voted"]}
        nameOf={(option) => t(KINDS[option].label)}
        value={kind}
        onChange={(next) => form.change({ kind: next })}
        helperText={t(KINDS[kind].help)}
        disabled={form.isBusy}
      />
      <FormActions
        label={t("clubs.picks.createList")}
        icon={Plus}
        saving={form}
        disabled={!isValidClubPickListName(name.trim())}
        onSave={form.submit}
        onCancel={onClose}
      />
    </Card>
  );
}
