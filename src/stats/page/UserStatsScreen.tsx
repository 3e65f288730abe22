import { Stack, useLocalSearchParams } from "expo-router";

import { useTranslation } from "@/backend/i18n";
import { getProfile } from "@/people/profiles";
import { EmptyNote } from "@/ui/EmptyNote";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";

import { ReadingStatsView } from "./ReadingStatsView";

/** The stats of any reader, known by their name. */
export function UserStatsScreen() {
  const { username } = useLocalSearchParams<{ username: string }>();
  const { t } = useTranslation();
  const { data: profile, error, reload } = useLoad(() => getProfile(username), [username]);

  return (
    <Screen>
      <Stack.Screen options={{ title: t("stats.userTitle", { username }) }} />
      {profile && (
        <ReadingStatsView
          key={profile.id}
          username={username}
          userId={profile.isMe ? undefined : profile.id}
        />
      )}
      {profile === null && <EmptyNote>{t("stats.hidden", { username })}</EmptyNote>}
      {profile === undefined && <LoadingOrError error={error} onRetry={reload} />}
    </Screen>
  );
}
