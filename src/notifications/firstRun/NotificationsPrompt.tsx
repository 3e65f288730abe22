import Bell from "lucide-react-native/icons/bell";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { useAction, useLoad } from "@/ui/hooks";
import { PromptCard } from "@/ui/PromptCard";
import { ThemedText } from "@/ui/ThemedText";

import { canUseNotifications, getNotificationPermission } from "../platform";
import {
  dismissNotificationsPrompt,
  isNotificationsPromptDismissed,
  turnOnNotifications,
} from "../pushRegistration";
import { syncMeetingReminders } from "../reminderSyncs";
import { useReminderWording } from "../reminderWording";

/** Asks once on each phone, and only where the phone itself would still ask, too. */
export function NotificationsPrompt() {
  const { t } = useTranslation();
  const wording = useReminderWording();
  const { data: isShown, update } = useLoad(canAsk, []);

  function answer() {
    dismissNotificationsPrompt();
    update(() => false);
  }
  const turnOn = useAction(async () => {
    // Whoever refuses, or can't be registered just now, finds the switch in the settings.
    const permission = await turnOnNotifications().catch(() => null);
    if (permission === "granted") syncMeetingReminders(wording).catch(() => undefined);
    answer();
  });

  if (!isShown) return null;
  return (
    <PromptCard icon={Bell} title={t("notifications.prompt.title")}>
      <ThemedText type="small">{t("notifications.prompt.body")}</ThemedText>
      <ButtonRow>
        <Button
          label={t("notifications.prompt.turnOn")}
          size="small"
          loading={turnOn.isBusy}
          onPress={() => void turnOn.run()}
        />
        <Button
          label={t("notifications.prompt.notNow")}
          variant="secondary"
          size="small"
          disabled={turnOn.isBusy}
          onPress={answer}
        />
      </ButtonRow>
    </PromptCard>
  );
}

async function canAsk(): Promise<boolean> {
  if (!canUseNotifications || isNotificationsPromptDismissed()) return false;
  return (await getNotificationPermission()) === "undetermined";
}
