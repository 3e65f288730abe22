import { useLocalSearchParams } from "expo-router";

import { Screen } from "@/ui/Screen";

import { ProfileView } from "./ProfileView";

export function UserProfileScreen() {
  const { username } = useLocalSearchParams<{ username: string }>();
  return (
    <Screen>
      <ProfileView username={username} />
    </Screen>
  );
}
