import { useTranslation } from "@/backend/i18n";
import {
  APPEARANCE_PREFERENCES,
  setAppearancePreference,
  setTextSize,
  TEXT_SIZES,
  useAppearancePreference,
  useTextSize,
} from "@/ui/displayPreferences";

import { ChoiceSetting } from "./ChoiceSetting";
import { SettingsSection } from "./SettingsSection";

export function AppearanceSection() {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t("settings.appearance.title")}>
      <ChoiceSetting
        label={t("settings.appearance.theme")}
        value={useAppearancePreference()}
        choices={APPEARANCE_PREFERENCES.map((preference) => ({
          value: preference,
          label: t(`settings.appearance.options.${preference}`),
        }))}
        onChoose={setAppearancePreference}
      />
      <ChoiceSetting
        label={t("settings.appearance.textSize")}
        value={useTextSize()}
        choices={TEXT_SIZES.map((size) => ({
          value: size,
          label: t(`settings.appearance.textSizes.${size}`),
          description: t(`settings.appearance.textSizeHelp.${size}`),
        }))}
        onChoose={setTextSize}
      />
    </SettingsSection>
  );
}
