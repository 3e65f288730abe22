import { useState } from "react";
import { useTranslation } from "react-i18next";

import { resetMyFriendLink } from "@/people/friendCodes";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { ThemedText } from "@/ui/ThemedText";

import { ButtonSetting } from "./ButtonSetting";

export function FriendLinkReset() {
  const { t } = useTranslation();
  const [isDone, setIsDone] = useState(false);
  const reset = useAction(async () => {
    setIsDone(false);
    await resetMyFriendLink();
    setIsDone(true);
  });

  return (
    <ButtonSetting
      label={t("settings.friendLink.title")}
      button={
        <Button
          label={t("settings.friendLink.reset")}
          accessibilityLabel={t("settings.friendLink.resetLabel")}
          variant="secondary"
          size="small"
          loading={reset.isBusy}
          onPress={reset.run}
        />
      }
    >
      <PoliteNote>{isDone ? t("settings.friendLink.done") : null}</PoliteNote>
      {!isDone && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("settings.friendLink.help")}
        </ThemedText>
      )}
      <ErrorText message={reset.error && t("settings.friendLink.failed")} />
    </ButtonSetting>
  );
}
