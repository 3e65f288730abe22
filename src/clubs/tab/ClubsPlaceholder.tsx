import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { RaisedSurfaceContext } from "@/ui/raisedSurface";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

/** Stands for the reader's clubs while they are on their way. */
export function ClubsPlaceholder() {
  const { t } = useTranslation();
  const { backgroundElement } = useTheme();
  return (
    <RaisedSurfaceContext value>
      <View
        role="progressbar"
        aria-label={t("common.loading")}
        style={[styles.clubs, { backgroundColor: backgroundElement }]}
      >
        <Club />
        <Club />
        <Club />
      </View>
    </RaisedSurfaceContext>
  );
}

function Club() {
  return (
    <View style={styles.club}>
      <PlaceholderBlock width={48} height={72} />
      <View style={styles.texts}>
        <PlaceholderBlock width="55%" height={18} />
        <PlaceholderBlock width="75%" height={14} />
        <PlaceholderBlock width="45%" height={14} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  clubs: { borderRadius: Spacing.three },
  club: { flexDirection: "row", alignItems: "center", gap: Spacing.three, padding: Spacing.three },
  texts: { flex: 1, gap: Spacing.two },
});
