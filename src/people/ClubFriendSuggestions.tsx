import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import { getClubFriendSuggestions } from "./relationships";

/** People from the reader's clubs. Nothing when there are none. */
export function ClubFriendSuggestions() {
  const { t } = useTranslation();
  const { border } = useTheme();
  const userId = useAuth().session?.user.id;
  const { data: people, error } = useLoad(
    async () => (userId ? getClubFriendSuggestions() : []),
    [userId],
  );

  if (!people?.length) return <ErrorText message={error} />;
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("clubs.people.friendLinks.suggestionsTitle")}
      </ThemedText>
      <ThemedView type="backgroundElement" style={styles.group}>
        {people.map((person, index) => (
          <View
            key={person.id}
            style={[styles.person, index > 0 && [styles.divided, { borderTopColor: border }]]}
          >
            <PersonRow person={person} />
          </View>
        ))}
      </ThemedView>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  group: { borderRadius: Spacing.three, paddingHorizontal: Spacing.three },
  person: { paddingVertical: Spacing.two },
  divided: { borderTopWidth: StyleSheet.hairlineWidth },
});
