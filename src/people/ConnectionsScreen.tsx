import { Stack, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { ChipChoice } from "@/ui/ChipChoice";
import { EmptyNote } from "@/ui/EmptyNote";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";

import { getProfile } from "./profiles";
import { CONNECTION_KINDS, type ConnectionKind, getConnections } from "./relationships";

export function ConnectionsScreen() {
  const { t } = useTranslation();
  const { username, list } = useLocalSearchParams<{ username: string; list?: string }>();
  const [chosenKind, setChosenKind] = useState(list);
  const { data: profile, error, reload } = useLoad(() => getProfile(username), [username]);
  const kinds = CONNECTION_KINDS.filter(
    (listed) => listed !== "friends" || profile?.friendsCount !== null,
  );
  const kind = kinds.find((listed) => listed === chosenKind) ?? "followers";

  return (
    <Screen scroll={false}>
      <Stack.Screen options={{ title: `@${username}` }} />
      {profile === undefined ? (
        <LoadingOrError error={error} onRetry={reload} />
      ) : (
        <>
          <View style={styles.kinds}>
            <ChipChoice
              label={`@${username}`}
              options={kinds}
              nameOf={(listed) => t(`profile.connections.${listed}`)}
              value={kind}
              onChange={setChosenKind}
            />
          </View>
          <Connections userId={profile?.id ?? null} kind={kind} />
        </>
      )}
    </Screen>
  );
}

function Connections({ userId, kind }: { userId: string | null; kind: ConnectionKind }) {
  const { t } = useTranslation();
  const {
    data: people,
    error,
    reload,
  } = useLoad(async () => (userId ? getConnections(userId, kind) : []), [userId, kind]);

  if (!people) return <LoadingOrError error={error} onRetry={reload} />;
  return (
    <PageList
      data={people}
      keyExtractor={(person) => person.id}
      renderItem={({ item }) => <PersonRow person={item} />}
      ListEmptyComponent={<EmptyNote>{t("profile.connections.empty")}</EmptyNote>}
    />
  );
}

const styles = StyleSheet.create({ kinds: { marginBottom: Spacing.three } });
