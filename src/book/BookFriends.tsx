import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { openProfile } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "./bookPage";

const SHOWN_FRIENDS = 6;

/** The friends who are reading the book or have read it; nothing when there are none. */
export function BookFriends() {
  const { t } = useTranslation();
  const { friends = [] } = useBookPage().data;
  if (friends.length === 0) return null;

  const readingCount = friends.filter(({ status }) => status === "reading").length;
  const finishedCount = friends.length - readingCount;
  return (
    <View style={styles.friends}>
      <View style={styles.avatars}>
        {friends.slice(0, SHOWN_FRIENDS).map(({ person, status }) => {
          const name = nameOrUsername(person);
          const { username } = person;
          return (
            <Pressable
              key={person.id}
              role="link"
              aria-label={t(
                status === "reading" ? "book.readers.friendReading" : "book.readers.friendFinished",
                { name },
              )}
              hitSlop={Spacing.one}
              onPress={() => openProfile(username)}
            >
              <Avatar url={person.avatarUrl} name={name} size={36} />
            </Pressable>
          );
        })}
      </View>
      {readingCount > 0 && (
        <ThemedText type="small">
          {t("book.readers.friendsReading", { count: readingCount })}
        </ThemedText>
      )}
      {finishedCount > 0 && (
        <ThemedText type="small">
          {t("book.readers.friendsFinished", { count: finishedCount })}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  friends: { gap: Spacing.two },
  avatars: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
