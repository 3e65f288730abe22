/*
 * Puts the reader's own profile on a screen, with buttons for editing it and for the settings. The
 * shared profile view does the drawing; it gets no username here, just the friend requests and the
 * two buttons for its header. The exported screen is the inner component wrapped by forReaders.
 */
import Pencil from "lucide-react-native/icons/pencil";
import Settings from "lucide-react-native/icons/settings";
import { StyleSheet, View } from "react-native";

import { forReaders } from "@/account/forReaders";
import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";

import { useFriendRequests } from "./FriendRequests";
import { ProfileView } from "./ProfileView";

/** The Profile tab: one's own profile, and who wants to be friends. */
export const ProfileScreen = forReaders(MyProfile);

/**
 * Has to be a function declaration: the export above uses it while the module is still loading,
 * when a const defined down here could not be read yet.
 */
function MyProfile() {
  const { t } = useTranslation();
  const friendRequests = useFriendRequests();
  return (
    <Screen>
      <ProfileView
        friendRequests={friendRequests}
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
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: "row", gap: Spacing.two },
});
