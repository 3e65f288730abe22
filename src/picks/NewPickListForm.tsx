import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { View } from "react-native";

import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/Chip";
import { FormActions } from "@/ui/FormActions";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";
import { useSendOnce } from "@/ui/useSendOnce";

import { isValidClubPickListName, LIST_NAME_LENGTH } from "./mutations";
import type { ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

const KINDS = [
  { kind: "curated", label: "clubs.picks.curated", help: "clubs.picks.curatedHelp" },
  { kind: "voted", label: "clubs.picks.memberVoted", help: "clubs.picks.memberVotedHelp" },
] as const;

interface NewPickListFormProps extends PickPartProps {
  onClose: () => void;
}

export function NewPickListForm({ picks, onClose }: NewPickListFormProps) {
  const { t } = useTranslation();
  const [name, setName] = useState("");
  const [chosen, setChosen] = useState<(typeof KINDS)[number]>(KINDS[0]);
  const send = useSendOnce((id, list: { name: string; kind: ClubPickList["kind"] }) =>
    picks.change({ p_action: "create_list", p_payload: { id, ...list } }),
  );
  const create = useAction(() => send({ name: name.trim(), kind: chosen.kind }));

  return (
    <Card>
      <TextField
        label={t("clubs.picks.name")}
        value={name}
        onChangeText={setName}
        maxLength={LIST_NAME_LENGTH}
        editable={!create.isBusy}
        autoFocus
      />
      <View role="radiogroup">
        <ButtonRow>
          {KINDS.map((option) => (
            <Chip
              key={option.kind}
              role="radio"
              label={t(option.label)}
              isSelected={option === chosen}
              disabled={create.isBusy}
              onPress={() => setChosen(option)}
            />
          ))}
        </ButtonRow>
      </View>
      <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
        {t(chosen.help)}
      </ThemedText>
      <FormActions
        label={t("clubs.picks.createList")}
        icon={Plus}
        saving={create}
        disabled={!isValidClubPickListName(name.trim())}
        onSave={async () => {
          if (await create.run()) onClose();
        }}
        onCancel={onClose}
      />
    </Card>
  );
}
