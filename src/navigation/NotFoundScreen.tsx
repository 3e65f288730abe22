import { router } from "expo-router";
import { useTranslation } from "react-i18next";

import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { Screen } from "@/ui/Screen";
import { FormWidth } from "@/ui/theme";

/** For addresses that lead nowhere, such as a mistyped one. */
export function NotFoundScreen() {
  const { t } = useTranslation();
  return (
    <Screen maxWidth={FormWidth}>
      <EmptyNote>{t("common.pageNotFound")}</EmptyNote>
      <Button label={t("library.review.goToBooks")} onPress={() => router.replace("/")} />
    </Screen>
  );
}
