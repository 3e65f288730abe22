import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS, isGenreSlug } from "@/catalog/genres";
import { useColorScheme } from "@/ui/displayPreferences";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

/** What a club reads, as far as this version of the app has names for it. */
export function ClubGenreTags({ genres }: { genres: readonly string[] }) {
  const { t } = useTranslation();
  const borderColor = Outlines[useColorScheme()];
  const known = genres.filter(isGenreSlug);

  if (known.length === 0) return null;
  return (
    <View style={styles.tags}>
      {known.map((slug) => (
        <View key={slug} style={[styles.tag, { borderColor }]}>
          <ThemedText type="small" themeColor="textSecondary" style={styles.name}>
            {t(`discover.genres.${GENRE_KEYS[slug]}`)}
          </ThemedText>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tags: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.one },
  tag: {
    maxWidth: "100%",
    paddingHorizontal: Spacing.two,
    paddingVertical: Spacing.half,
    borderWidth: 1,
    borderRadius: Spacing.three,
  },
  name: { fontSize: 12, lineHeight: 16 },
});
