import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Spacing } from "@/ui/theme";

/** A profile's shape while it is awaited. */
export function ProfilePlaceholder() {
  return (
    <>
      <View style={styles.person}>
        <PlaceholderBlock width={80} height={80} radius={40} />
        <View style={styles.names}>
          <PlaceholderBlock width="55%" height={22} />
          <PlaceholderBlock width="30%" height={16} />
        </View>
      </View>
      <PlaceholderBlock height={44} />
      <PlaceholderBlock width="60%" height={20} />
      <ProfileBodyPlaceholder />
    </>
  );
}

/** What stands below a profile's head, which may be known before. */
export function ProfileBodyPlaceholder() {
  const { t } = useTranslation();
  return (
    <View role="progressbar" aria-label={t("common.loading")} style={styles.body}>
      <Books />
      <Books />
    </View>
  );
}

function Books() {
  return (
    <View style={styles.section}>
      <PlaceholderBlock width="35%" height={20} />
      <View style={styles.books}>
        <PlaceholderBlock width={108} height={162} />
        <PlaceholderBlock width={108} height={162} />
        <PlaceholderBlock width={108} height={162} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  person: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  names: { flex: 1, gap: Spacing.two },
  body: { gap: Spacing.five },
  section: { gap: Spacing.two },
  books: { flexDirection: "row", gap: Spacing.three, overflow: "hidden" },
});
