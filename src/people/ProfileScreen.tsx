import Pencil from "lucide-react-native/icons/pencil";
import Settings from "lucide-react-native/icons/settings";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { openPage } from "@/shell/navigation";
import { EmptyNote } from "@/ui/EmptyNote";
import { useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";

import { FriendRequests } from "./FriendRequests";
import { getMyUsername } from "./myProfile";
import { ProfileView } from "./ProfileView";
import { getFriendRequests } from "./relationships";

/** The Profile tab: one's own profile, and who wants to be friends. */
export function ProfileScreen() {
  const { t } = useTranslation();
  const { isGuestMode } = useAuth();

  return (
    <Screen>{isGuestMode ? <EmptyNote>{t("profile.guest")}</EmptyNote> : <MyProfile />}</Screen>
  );
}

function MyProfile() {
  const { t } = useTranslation();
  const { data, error, reload, update } = useLoad(
    () => Promise.all([getMyUsername(), getFriendRequests()]),
    [],
    { on: "focus", fallback: t("profile.loadFailed") },
  );
  if (!data) return <LoadingOrError error={error} onRetry={reload} />;

  const [username, requests] = data;
  return (
    <ProfileView
      username={username}
      headerAction={
        <View style={styles.actions}>
          <IconButton
            icon={Pencil}
            label={t("profile.edit")}
            onPress={() => openPage("/profile/edit")}
          />
          <IconButton
            icon={Settings}
            label={t("settings.title")}
            onPress={() => openPage("/profile/settings")}
          />
        </View>
      }
      ownerExtras={
        <FriendRequests
          people={requests}
          onAnswered={(personId) =>
            update(([name, people]) => [name, people.filter(({ id }) => id !== personId)])
          }
        />
      }
    />
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: "row", gap: Spacing.two },
});
