import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage, showTabStart } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { useColorScheme } from "@/ui/displayPreferences";
import { SectionHeading } from "@/ui/SectionHeading";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { NewsDestination, NewsItem, WhatsNewRelease } from "./releases";

const LEAD_TO: Record<NewsDestination, () => void> = {
  export: () => openPage("/profile/export"),
  settings: () => openPage("/profile/settings"),
  friends: () => showTabStart("(clubs)", { pathname: "/clubs", params: { view: "people" } }),
  discover: () => showTabStart("(discover)", "/discover"),
};

interface WhatsNewListProps {
  release: WhatsNewRelease;
  /** Runs before a button leads away. */
  onLeave?: () => void;
}

/** What one release brought. */
export function WhatsNewList({ release, onLeave }: WhatsNewListProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.groups}>
      {release.groups.map(({ key, items }) => (
        <View key={key}>
          <SectionHeading>{t(`whatsNew.groups.${key}`)}</SectionHeading>
          {items.map((item) => (
            <NewsRow key={item.key} item={item} onLeave={onLeave} />
          ))}
        </View>
      ))}
    </View>
  );
}

function NewsRow({ item, onLeave }: { item: NewsItem; onLeave?: () => void }) {
  const { t } = useTranslation();
  const { key, destination } = item;
  const title = t(`whatsNew.items.${key}.title`);
  return (
    <View style={[styles.row, { borderBottomColor: Outlines[useColorScheme()] }]}>
      <ThemedText type="smallBold">{title}</ThemedText>
      <ThemedText type="small">{t(`whatsNew.items.${key}.body`)}</ThemedText>
      {destination && (
        <View style={styles.button}>
          <Button
            label={t("whatsNew.showMe")}
            accessibilityLabel={t("whatsNew.showMeLabel", { title })}
            variant="secondary"
            size="small"
            onPress={() => {
              onLeave?.();
              LEAD_TO[destination]();
            }}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { gap: Spacing.four },
  row: { gap: Spacing.half, paddingVertical: Spacing.three, borderBottomWidth: 1 },
  button: { alignItems: "flex-start", paddingTop: Spacing.two },
});
