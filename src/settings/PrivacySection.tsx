import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { setSendCrashReports, useCrashReportsEnabled } from "@/crash/reporting";
import { PRIVACY_AUDIENCES } from "@/people/mySettings";
import { SwitchRow } from "@/ui/SwitchRow";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { ChoiceSetting } from "./ChoiceSetting";
import { FriendLinkReset } from "./FriendLinkReset";
import { SettingsSection } from "./SettingsSection";
import { SettingSwitch } from "./SettingSwitch";
import type { SettingsEditor } from "./useMySettings";

const AUDIENCE_SETTINGS = [
  { setting: "shelvesVisibility", help: "settings.shelvesVisibilityHelp" },
  { setting: "savedVisibility", help: "settings.savedVisibilityHelp" },
  { setting: "finishedVisibility", help: "settings.finishedVisibilityHelp" },
  { setting: "reviewVisibility", help: null },
  { setting: "activityVisibility", help: "settings.activityVisibilityHelp" },
] as const;

interface PrivacySectionProps {
  editor: SettingsEditor;
  isBusy: boolean;
}

export function PrivacySection({ editor, isBusy }: PrivacySectionProps) {
  const { t } = useTranslation();
  const audiences = PRIVACY_AUDIENCES.map((audience) => ({
    value: audience,
    label: t(`settings.audience.${audience}`),
  }));

  return (
    <SettingsSection title={t("settings.privacy")}>
      <View style={styles.books}>
        <ThemedText type="smallBold" role="heading" aria-level={3}>
          {t("settings.privacyBooks")}
        </ThemedText>
        {AUDIENCE_SETTINGS.map(({ setting, help }) => (
          <ChoiceSetting
            key={setting}
            label={t(`settings.${setting}`)}
            help={help && t(help)}
            value={editor.settings[setting]}
            choices={audiences}
            save={editor.getSave(setting)}
            disabled={isBusy}
            onChoose={(audience) => editor.change({ [setting]: audience })}
          />
        ))}
      </View>
      <SettingSwitch
        setting="allowFollowers"
        label={t("settings.allowFollowers")}
        editor={editor}
        disabled={isBusy}
      />
      <FriendLinkReset />
      <SwitchRow
        label={t("crashReports.setting.label")}
        help={t("crashReports.setting.help")}
        isOn={useCrashReportsEnabled()}
        onChange={setSendCrashReports}
      />
    </SettingsSection>
  );
}

const styles = StyleSheet.create({ books: { gap: Spacing.one, marginVertical: Spacing.two } });
