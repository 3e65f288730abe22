import { router, useLocalSearchParams } from "expo-router";
import { useEffect } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { Screen } from "@/ui/Screen";
import { FormWidth } from "@/ui/theme";

/** For addresses that lead nowhere, such as a mistyped one. */
export function NotFoundScreen() {
  const { t } = useTranslation();
  const { "not-found": address } = useLocalSearchParams<{ "not-found": string[] }>();
  // The tab in which it was looked for doesn't belong to what the browser shows.
  useEffect(() => {
    if (address?.[0] !== "(tabs)") return;
    router.setParams({ "not-found": address.slice(2) });
  }, [address]);

  return (
    <Screen maxWidth={FormWidth}>
      <EmptyNote>{t("common.pageNotFound")}</EmptyNote>
      <Button label={t("library.review.goToBooks")} onPress={() => router.replace("/")} />
    </Screen>
  );
}
