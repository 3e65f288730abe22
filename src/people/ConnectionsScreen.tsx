import { Stack, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { Chip } from "@/ui/Chip";
import { EmptyNote } from "@/ui/EmptyNote";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";

import { PersonRow } from "./PersonRow";
import { getProfile } from "./profiles";
import { CONNECTION_KINDS, getConnections } from "./relationships";

export function ConnectionsScreen() {
  const { t } = useTranslation();
  const { username, list } = useLocalSearchParams<{ username: string; list?: string }>();
  const [kind, setKind] = useState(
    () => CONNECTION_KINDS.find((listed) => listed === list) ?? "followers",
  );
  const {
    data: people,
    error,
    reload,
  } = useLoad(async () => {
    const profile = await getProfile(username);
    return profile ? getConnections(profile.id, kind) : [];
  }, [username, kind]);

  return (
    <Screen scroll={false}>
      <Stack.Screen options={{ title: `@${username}` }} />
      <View style={styles.kinds}>
        {CONNECTION_KINDS.map((listed) => (
          <Chip
            key={listed}
            label={t(`profile.connections.${listed}`)}
            isSelected={listed === kind}
            onPress={() => setKind(listed)}
          />
        ))}
      </View>
      {people ? (
        <PageList
          data={people}
          keyExtractor={(person) => person.id}
          renderItem={({ item }) => <PersonRow person={item} />}
          ListEmptyComponent={<EmptyNote>{t("profile.connections.empty")}</EmptyNote>}
        />
      ) : (
        <LoadingOrError error={error} onRetry={reload} />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  kinds: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two, marginBottom: Spacing.three },
});
