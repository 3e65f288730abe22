import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername, type Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { EmptyNote } from "@/ui/EmptyNote";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { SectionHeading } from "@/ui/SectionHeading";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useBackAction } from "@/ui/useBackAction";
import { useForm } from "@/ui/useForm";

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
  const form = useForm({
    key: "new group",
    initial: { friends: [] as Person[], name: "" },
    send({ id, values }) {
      const friendIds = values.friends.map((friend) => friend.id);
      return createGroupChat(id, friendIds, values.name);
    },
    onSent: opening.show,
  });
  useBackAction(isOpen, () => setIsOpen(false));
  const { friends } = form.values;
  const isEnough = friends.length >= MIN_FRIENDS;

  return {
    isOpen,
    start() {
      opening.clearError();
      setIsOpen(true);
    },
    cancel() {
      form.clear();
      setIsOpen(false);
    },
    form,
    friends,
    isEnough,
    toggle(person: Person) {
      const others = friends.filter(({ id }) => id !== person.id);
      form.change({ friends: others.length < friends.length ? others : [...friends, person] });
    },
    footer: isOpen && (
      <Button
        label={t("chat.newMessage.createGroup", { count: friends.length })}
        disabled={!isEnough}
        loading={form.isBusy}
        onPress={form.submit}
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
  const { friends, form } = group;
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
          disabled={form.isBusy}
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
                disabled={form.isBusy}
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
          {...form.field("name")}
          maxLength={NAME_MAX_LENGTH}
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
              if (person) group.toggle(person);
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
