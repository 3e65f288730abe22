import { Stack, useLocalSearchParams } from "expo-router";

import { Screen } from "@/ui/Screen";

import { ProfileView } from "./ProfileView";

export function UserProfileScreen() {
  const { username } = useLocalSearchParams<{ username: string }>();
  return (
    <Screen>
      <Stack.Screen options={{ title: `@${username}` }} />
      <ProfileView username={username} />
    </Screen>
  );
}
