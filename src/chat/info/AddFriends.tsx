import UserPlus from "lucide-react-native/icons/user-plus";
import { useState } from "react";

import type { Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { getConnections } from "@/people/relationships";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";

import { FriendPicker } from "../new/FriendPicker";

interface AddFriendsProps {
  userId: string;
  memberIds: ReadonlySet<string>;
  onAdd: (ids: string[]) => Promise<void>;
}

/** A button that opens the list of friends who aren't in the group yet. */
export function AddFriends({ userId, memberIds, onAdd }: AddFriendsProps) {
  const { t } = useTranslation();
  const [friends, setFriends] = useState<Person[] | null>(null);
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const opening = useAction(async () => {
    setFriends(await getConnections(userId, "friends"));
    setChosen(new Set());
  });
  const adding = useAction(async () => {
    await onAdd([...chosen]);
    setFriends(null);
  });

  if (!friends) {
    return (
      <>
        <Button
          label={t("chat.info.addFriends")}
          icon={UserPlus}
          variant="secondary"
          loading={opening.isBusy}
          onPress={() => void opening.run()}
        />
        <ErrorText message={opening.error} />
      </>
    );
  }

  const others = friends.filter(({ id }) => !memberIds.has(id));
  const toggle = (id: string) =>
    setChosen((last) => {
      const next = new Set(last);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  return (
    <>
      {others.length === 0 ? (
        <EmptyNote>{t("chat.info.noFriendsToAdd")}</EmptyNote>
      ) : (
        <FriendPicker friends={others} selectedIds={chosen} onToggle={toggle} />
      )}
      <ErrorText message={adding.error} />
      <ButtonRow>
        {others.length > 0 && (
          <Button
            label={t("chat.info.addCount", { count: chosen.size })}
            size="small"
            disabled={chosen.size === 0}
            loading={adding.isBusy}
            onPress={() => void adding.run()}
          />
        )}
        <Button
          label={t("common.cancel")}
          variant="secondary"
          size="small"
          disabled={adding.isBusy}
          onPress={() => setFriends(null)}
        />
      </ButtonRow>
    </>
  );
}
