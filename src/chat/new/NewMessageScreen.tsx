import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { nameOrUsername, type Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { Avatar } from "@/ui/Avatar";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageScroll } from "@/ui/PageScroll";
import { Screen } from "@/ui/Screen";
import { SearchField } from "@/ui/SearchField";
import { SectionHeading } from "@/ui/SectionHeading";
import { FormWidth, Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { ChatAvatar } from "../ChatAvatar";
import { getClubConversationId, startDirectChat } from "../conversations";
import { NewGroup, useNewGroup } from "./NewGroup";
import { OptionRow } from "./OptionRow";
import { type ChatOpening, type Recipients, useChatOpening, useRecipients } from "./useNewMessage";

/** Where a chat begins: with one person, in a club, or with several friends. */
export function NewMessageScreen() {
  const { t } = useTranslation();
  const userId = useAuth().session?.user.id;
  if (userId) return <NewMessage userId={userId} />;
  return (
    <Screen>
      <EmptyNote>{t("profile.guest")}</EmptyNote>
    </Screen>
  );
}

function NewMessage({ userId }: { userId: string }) {
  const { t } = useTranslation();
  const [text, setText] = useState("");
  const opening = useChatOpening();
  const group = useNewGroup(opening);
  const recipients = useRecipients(userId, text, group.isOpen);

  return (
    <Screen scroll={false} maxWidth={FormWidth} footer={group.footer}>
      <SearchField
        label={t("chat.newMessage.to")}
        placeholder={t("chat.newMessage.searchPlaceholder")}
        value={text}
        onChange={setText}
        clearLabel={t("library.shelfSearch.clear")}
        maxLength={100}
      />
      <PageScroll style={styles.area} contentContainerStyle={styles.content}>
        <ErrorText message={group.isOpen ? group.form.error : opening.error} />
        {group.isOpen ? (
          <NewGroup group={group} recipients={recipients} />
        ) : (
          <SingleChats recipients={recipients} opening={opening} onNewGroup={group.start} />
        )}
      </PageScroll>
    </Screen>
  );
}

interface SingleChatsProps {
  recipients: Recipients;
  opening: ChatOpening;
  onNewGroup: () => void;
}

function SingleChats({ recipients, opening, onNewGroup }: SingleChatsProps) {
  const { t } = useTranslation();
  const { accent, accentSurface } = useTheme();
  const { query, people, clubs } = recipients;
  const rowState = (key: string) => ({
    isBusy: opening.busyKey === key,
    disabled: opening.isBusy,
  });

  return (
    <>
      {!query && (
        <OptionRow
          picture={
            <View style={[styles.icon, { backgroundColor: accentSurface }]}>
              <Users size={20} color={accent} />
            </View>
          }
          label={t("chat.newMessage.newGroup")}
          hint={t("chat.newMessage.groupHint")}
          disabled={opening.isBusy}
          onPress={onNewGroup}
        />
      )}
      {clubs.length > 0 && (
        <View>
          <SectionHeading>{t("chat.newMessage.yourClubs")}</SectionHeading>
          {clubs.map(({ id, name, photoUrl }) => (
            <OptionRow
              key={id}
              picture={<ChatAvatar kind="club" title={name} url={photoUrl} size={40} />}
              label={name}
              hint={t("chat.newMessage.clubHint")}
              accessibilityLabel={t("chat.newMessage.openClubChat", { name })}
              {...rowState(id)}
              onPress={() => opening.open(id, () => getClubConversationId(id))}
            />
          ))}
        </View>
      )}
      <View>
        <SectionHeading>
          {t(query ? "chat.newMessage.people" : "chat.newMessage.friends")}
        </SectionHeading>
        {people?.map((person) => (
          <PersonOption
            key={person.id}
            person={person}
            isFriend={recipients.isFriend(person)}
            {...rowState(person.id)}
            onPress={() => opening.open(person.id, () => startDirectChat(person.id))}
          />
        ))}
        {!people && <LoadingOrError error={recipients.error} onRetry={recipients.retry} />}
        {people?.length === 0 && (
          <EmptyNote>
            {t(query ? "chat.newMessage.noResults" : "chat.newMessage.noFriends")}
          </EmptyNote>
        )}
      </View>
    </>
  );
}

interface PersonOptionProps {
  person: Person;
  isFriend: boolean;
  isBusy: boolean;
  disabled: boolean;
  onPress: () => void;
}

function PersonOption({ person, isFriend, ...row }: PersonOptionProps) {
  const { t } = useTranslation();
  const { username } = person;
  const name = nameOrUsername(person);
  return (
    <OptionRow
      {...row}
      picture={<Avatar url={person.avatarUrl} name={name} size={40} />}
      label={name}
      hint={isFriend ? `@${username}` : t("chat.newMessage.notFriend", { username })}
      accessibilityLabel={t(isFriend ? "chat.newMessage.messageTo" : "chat.newMessage.requestTo", {
        name,
      })}
    />
  );
}

const styles = StyleSheet.create({
  // Reaches to the page's edges, so that nothing is cut off beside it.
  area: { flex: 1, marginHorizontal: -Spacing.three, marginBottom: -Spacing.three },
  content: { paddingHorizontal: Spacing.three, paddingBottom: Spacing.three, gap: Spacing.three },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    justifyContent: "center",
    alignItems: "center",
  },
});
