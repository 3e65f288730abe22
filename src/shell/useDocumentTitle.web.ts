import { useNavigationContainerRef } from "expo-router";
import { useEffect } from "react";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";

/** Tabs and the history of a browser tell pages apart by this. */
export function useDocumentTitle(): void {
  const { t } = useTranslation();
  const navigation = useNavigationContainerRef();

  useEffect(() => {
    const show = (options: { title?: string } | undefined) => {
      document.title = joinParts(options?.title, t("common.appName"));
    };
    show(navigation.getCurrentOptions());
    return navigation.addListener("options", ({ data }) => show(data.options));
  }, [navigation, t]);
}
