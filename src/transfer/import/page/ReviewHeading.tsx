import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { ThemedText } from "@/ui/ThemedText";

import { PartHeading } from "./PartHeading";

export function ReviewHeading({ count }: { count: number }) {
  const { t } = useTranslation();
  const counted = useCounted();
  return (
    <View>
      <PartHeading>{t("imports.review.title")}</PartHeading>
      <ThemedText type="small" themeColor="textSecondary">
        {t("imports.review.intro")} {t("imports.review.toCheck", counted(count))}
      </ThemedText>
    </View>
  );
}
