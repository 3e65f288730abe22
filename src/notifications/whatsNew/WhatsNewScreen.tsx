import { Fragment } from "react";

import { useTranslation } from "@/backend/i18n";
import { Screen } from "@/ui/Screen";
import { ThemedText } from "@/ui/ThemedText";

import { getReleasesNewestFirst } from "./releases";
import { WhatsNewList } from "./WhatsNewList";

/** What every update brought. */
export function WhatsNewScreen() {
  const { t } = useTranslation();
  return (
    <Screen>
      <ThemedText type="small" themeColor="textSecondary">
        {t("whatsNew.pageIntro")}
      </ThemedText>
      {getReleasesNewestFirst().map((release, place) => (
        <Fragment key={release.id}>
          {place === 1 && (
            <ThemedText type="subtitle" role="heading" aria-level={2}>
              {t("whatsNew.earlier")}
            </ThemedText>
          )}
          <WhatsNewList release={release} />
        </Fragment>
      ))}
    </Screen>
  );
}
