import { useTranslation } from "react-i18next";

import { EmptyNote } from "@/ui/EmptyNote";
import { Screen } from "@/ui/Screen";

/** Stands in for pages that aren't built yet. Whoever builds one takes it out of the route file. */
export function UnfinishedScreen() {
  const { t } = useTranslation();
  return (
    <Screen>
      <EmptyNote>{t("common.stillToCome")}</EmptyNote>
    </Screen>
  );
}
