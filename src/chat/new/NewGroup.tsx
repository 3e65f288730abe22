import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { nameOrUsername, type Person } from "@/account/person";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { EmptyNote } from "@/ui/EmptyNote";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { SectionHeading } from "@/ui/SectionHeading";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useSendOnce } from "@/ui/useSendOnce";

import { createGroupChat } from "../conversations";
import { FriendPicker } from "./FriendPicker";
import type { ChatOpening, Recipients } from "./useNewMessage";

const NAME_MAX_LENGTH = 100;
const MIN_FRIENDS = 2;

type NewGroupState = ReturnType<typeof useNewGroup>;

/** The group that is being put together, if any, and the button that begins it. */
export function useNewGroup(opening: ChatOpening) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const [friends, setFriends] = useState<Person[]>([]);
  const [name, setName] = useState("");
  const create = useSendOnce((id, group: { memberIds: string[]; name: string }) =>
    createGroupChat(id, group.memberIds, group.name),
  );
  const isEnough = friends.length >= MIN_FRIENDS;

  function show(nextIsOpen: boolean) {
    opening.clearError();
    setIsOpen(nextIsOpen);
    setFriends([]);
    setName("");
  }

  return {
    isOpen,
    start: () => show(true),
    cancel: () => show(false),
    friends,
    isEnough,
    isBusy: opening.isBusy,
    toggle(person: Person) {
      opening.clearError();
      setFriends((last) => {
        const others = last.filter(({ id }) => id !== person.id);
        return others.length < last.length ? others : [...last, person];
      });
    },
    name,
    setName,
    footer: isOpen && (
      <Button
        label={t("chat.newMessage.createGroup", { count: friends.length })}
        disabled={!isEnough}
        loading={opening.isBusy}
        onPress={() =>
          opening.open("group", () => create({ memberIds: friends.map(({ id }) => id), name }))
        }
      />
    ),
  };
}

interface NewGroupProps {
  group: NewGroupState;
  recipients: Recipients;
}

export function NewGroup({ group, recipients }: NewGroupProps) {
  const { t } = useTranslation();
  const { friends, isBusy } = group;
  const { query, people } = recipients;

  return (
    <>
      <View style={styles.header}>
        <View style={styles.title}>
          <ThemedText type="smallBold" role="heading">
            {t("chat.newMessage.newGroup")}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t("chat.newMessage.groupHint")}
          </ThemedText>
        </View>
        <Button
          label={t("common.cancel")}
          variant="secondary"
          size="small"
          disabled={isBusy}
          onPress={group.cancel}
        />
      </View>
      {friends.length > 0 && (
        <View style={styles.chips}>
          {friends.map((friend) => {
            const name = nameOrUsername(friend);
            return (
              <Chip
                key={friend.id}
                label={name}
                icon={X}
                isSelected
                accessibilityLabel={t("chat.newMessage.remove", { name })}
                disabled={isBusy}
                onPress={() => group.toggle(friend)}
              />
            );
          })}
        </View>
      )}
      {group.isEnough && (
        <TextField
          label={t("chat.newMessage.groupName")}
          placeholder={t("chat.newMessage.groupNamePlaceholder")}
          value={group.name}
          onChangeText={group.setName}
          maxLength={NAME_MAX_LENGTH}
          editable={!isBusy}
        />
      )}
      <View>
        <SectionHeading>{t("chat.newMessage.friends")}</SectionHeading>
        {people ? (
          <FriendPicker
            friends={people}
            selectedIds={new Set(friends.map(({ id }) => id))}
            onToggle={(id) => {
              const person = people.find((one) => one.id === id);
              if (person && !isBusy) group.toggle(person);
            }}
          />
        ) : (
          <LoadingOrError error={recipients.error} onRetry={recipients.retry} />
        )}
        {people?.length === 0 && (
          <EmptyNote>
            {t(query ? "chat.newMessage.noFriendResults" : "chat.newMessage.noFriendsForGroup")}
          </EmptyNote>
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  title: { flex: 1 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
