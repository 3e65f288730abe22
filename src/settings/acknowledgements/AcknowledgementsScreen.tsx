import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { formatDate, parseDay } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { openExternalLink } from "@/ui/openExternalLink";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { SettingsSection } from "../SettingsSection";
import { LibraryNotice } from "./LibraryNotice";
import { loadLicenses } from "./loadLicenses";
import { LicenseText, Notice } from "./Notice";
import {
  JMDICT_LICENSE_URL,
  JMDICT_PROJECT_URL,
  NDL_EDITED_LINE,
  NDL_RETRIEVED_SINCE,
  NDL_SOURCE_LINE,
} from "./notices";

/** What the app's data, fonts and libraries ask it to show. */
export function AcknowledgementsScreen() {
  const { t } = useTranslation();
  return (
    <Screen>
      <ThemedText type="small" themeColor="textSecondary">
        {t("acknowledgements.intro")}
      </ThemedText>
      <BookDataSection />
      <DictionarySection />
      <LicenseSections />
    </Screen>
  );
}

function BookDataSection() {
  const { t } = useTranslation();
  const date = formatDate(parseDay(NDL_RETRIEVED_SINCE), useFormatLocale(), "longDay");
  return (
    <SettingsSection title={t("acknowledgements.bookData")}>
      <Notice name={t("acknowledgements.ndl.name")}>
        <ThemedText type="small">{t("acknowledgements.ndl.explanation", { date })}</ThemedText>
        <ThemedText type="small" selectable>
          {NDL_SOURCE_LINE}
        </ThemedText>
        <ThemedText type="small" selectable>
          {NDL_EDITED_LINE}
        </ThemedText>
      </Notice>
    </SettingsSection>
  );
}

function DictionarySection() {
  const { t } = useTranslation();
  const link = useAction(openExternalLink);
  return (
    <SettingsSection title={t("acknowledgements.dictionaries")}>
      <Notice name={t("acknowledgements.jmdict.name")}>
        <ThemedText type="small" selectable>
          {t("acknowledgements.jmdict.notice")}
        </ThemedText>
        <View style={styles.links}>
          <Button
            label={t("acknowledgements.jmdict.license")}
            variant="ghost"
            size="small"
            onPress={() => void link.run(JMDICT_LICENSE_URL)}
          />
          <Button
            label={t("acknowledgements.jmdict.about")}
            variant="ghost"
            size="small"
            onPress={() => void link.run(JMDICT_PROJECT_URL)}
          />
        </View>
        <ErrorText message={link.error} />
      </Notice>
    </SettingsSection>
  );
}

function LicenseSections() {
  const { t } = useTranslation();
  const { data: licenses, error, reload } = useLoad(loadLicenses, []);
  if (!licenses) return <LoadingOrError error={error} onRetry={reload} />;
  return (
    <>
      <SettingsSection title={t("acknowledgements.fonts")}>
        {licenses.FONT_NOTICES.map(({ family, copyright }) => (
          <Notice key={family} name={family}>
            <ThemedText type="small" selectable>
              {copyright}
            </ThemedText>
            <ThemedText type="small">{t("acknowledgements.fontLicensed")}</ThemedText>
          </Notice>
        ))}
      </SettingsSection>
      <SettingsSection title={t("acknowledgements.fontLicenseTitle")}>
        <LicenseText>{licenses.OPEN_FONT_LICENSE}</LicenseText>
      </SettingsSection>
      <SettingsSection title={t("acknowledgements.libraries")}>
        {licenses.LIBRARY_NOTICES.map(({ name, text }) => (
          <LibraryNotice key={text} name={name} license={text} />
        ))}
      </SettingsSection>
    </>
  );
}

const styles = StyleSheet.create({
  // Their texts, not their edges, stand in line with the notice.
  links: { flexDirection: "row", flexWrap: "wrap", marginHorizontal: -Spacing.three },
});
