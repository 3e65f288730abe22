import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import { SettingsSection } from "./SettingsSection";
import { SettingSwitch } from "./SettingSwitch";
import type { SettingsEditor } from "./useMySettings";

const FEED_SETTINGS = ["showFriendActivity", "showClubActivity", "showTrendingBooks"] as const;

interface DiscoverSectionProps {
  editor: SettingsEditor;
  isBusy: boolean;
}

/** What the feed of the Discover tab draws on. */
export function DiscoverSection({ editor, isBusy }: DiscoverSectionProps) {
  const { t } = useTranslation();
  const isAvailable = editor.settings.discoverPreferencesAvailable;
  return (
    <SettingsSection title={t("tabs.discover")}>
      {!isAvailable && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("settings.discoverUnavailable")}
        </ThemedText>
      )}
      {FEED_SETTINGS.map((setting) => (
        <SettingSwitch
          key={setting}
          setting={setting}
          label={t(`settings.${setting}`)}
          editor={editor}
          disabled={isBusy || !isAvailable}
        />
      ))}
    </SettingsSection>
  );
}
