import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Spacing } from "@/ui/theme";

/** Stands for the first chats, and the search above them, while they are on their way. */
export function InboxPlaceholder() {
  const { t } = useTranslation();
  return (
    <View role="progressbar" aria-label={t("common.loading")}>
      <View style={styles.search}>
        <PlaceholderBlock height={44} radius={Spacing.two} />
      </View>
      {["60%", "45%", "70%", "50%", "65%", "40%"].map((width) => (
        <View key={width} style={styles.row}>
          <PlaceholderBlock width={48} height={48} radius={24} />
          <View style={styles.texts}>
            <PlaceholderBlock width="40%" height={16} />
            <PlaceholderBlock width={width as `${number}%`} height={16} />
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  search: { padding: Spacing.three, paddingTop: Spacing.two },
  row: {
    height: 72,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingHorizontal: Spacing.three,
  },
  texts: { flex: 1, gap: Spacing.two },
});
