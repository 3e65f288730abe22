import { Fragment, useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { DEFAULT_NOTIFICATION_PREFERENCES } from "@/notifications/notificationService";
import {
  canUseNotifications,
  getNotificationPermission,
  openNotificationSettings,
} from "@/notifications/platform";
import { turnOnNotifications } from "@/notifications/pushRegistration";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { onForeground } from "@/ui/returns";
import { SwitchRow } from "@/ui/SwitchRow";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { SettingsSection } from "./SettingsSection";
import { useNotificationSwitches, useReminderUpdates } from "./useNotificationSwitches";

const SWITCHES = [
  "hasMessagePushes",
  "hasFriendPushes",
  "hasMeetingReminders",
  "hasClubAnnouncementPushes",
  "hasSectionReminders",
] as const;

/** What the reader hears of. Nothing where there are no notifications. */
export function NotificationSettings() {
  return canUseNotifications ? <NotificationsSection /> : null;
}

function NotificationsSection() {
  const { t } = useTranslation();
  const { preferences, loadError, reload, changing, failed, change } = useNotificationSwitches();
  // Drawn before they are known, and can't be pressed then: coming later, they would push down the page.
  const shown = preferences ?? DEFAULT_NOTIFICATION_PREFERENCES;
  return (
    <SettingsSection title={t("notifications.settings.title")}>
      <PhonePermission />
      {!preferences && loadError ? (
        <LoadingOrError error={loadError} onRetry={reload} />
      ) : (
        SWITCHES.map((setting) => (
          <Fragment key={setting}>
            <SwitchRow
              label={t(`notifications.settings.${setting}`)}
              help={t(`notifications.settings.${setting}Help`)}
              isOn={shown[setting]}
              isBusy={setting === changing}
              disabled={!preferences || changing !== null}
              onChange={() => void change(setting)}
            />
            {setting === failed && <ErrorText message={t("notifications.settings.saveFailed")} />}
          </Fragment>
        ))
      )}
      <ThemedText type="small" themeColor="textSecondary">
        {t("notifications.settings.privacyNote")}
      </ThemedText>
    </SettingsSection>
  );
}

/** Whether the phone lets the app notify, and the way there when it doesn't. */
function PhonePermission() {
  const { t } = useTranslation();
  const reminders = useReminderUpdates();
  const permission = useLoad(readPermission, [], { on: "focus" });
  const { reload } = permission;
  // The reader may come back from the phone's settings.
  useEffect(() => onForeground(() => void reload()), [reload]);

  const turnOn = useAction(async () => {
    const answer = await turnOnNotifications().catch(readPermission);
    permission.update(() => answer);
    if (answer !== "granted") return;
    reminders.updateMeetings();
    reminders.updateSections();
    reminders.updatePolls();
  });

  if (permission.data === "denied") {
    return (
      <View style={styles.permission}>
        <ThemedText type="small">{t("notifications.settings.off")}</ThemedText>
        <Button
          label={t("notifications.settings.openPhoneSettings")}
          variant="secondary"
          size="small"
          onPress={() => void openNotificationSettings().catch(() => undefined)}
        />
      </View>
    );
  }
  if (permission.data === "undetermined") {
    return (
      <View style={styles.permission}>
        <Button
          label={t("notifications.settings.turnOn")}
          size="small"
          loading={turnOn.isBusy}
          onPress={turnOn.run}
        />
      </View>
    );
  }
  return null;
}

const readPermission = () => getNotificationPermission().catch(() => "denied" as const);

const styles = StyleSheet.create({
  permission: { alignItems: "flex-start", gap: Spacing.two, paddingVertical: Spacing.two },
});
