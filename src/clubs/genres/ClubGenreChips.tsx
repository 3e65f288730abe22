import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS, GENRE_SLUGS } from "@/catalog/genres";
import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";

/** The most genres that a club can have. */
export const CLUB_GENRE_LIMIT = 3;

interface ClubGenreChipsProps {
  selected: readonly string[];
  onChange: (selected: string[]) => void;
  limit: number;
  disabled?: boolean;
}

/** All genres to choose from. A new one goes to the end, as long as there is room for it. */
export function ClubGenreChips({
  selected,
  onChange,
  limit,
  disabled = false,
}: ClubGenreChipsProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.chips}>
      {GENRE_SLUGS.map((slug) => (
        <Chip
          key={slug}
          label={t(`discover.genres.${GENRE_KEYS[slug]}`)}
          isSelected={selected.includes(slug)}
          disabled={disabled}
          onPress={() => onChange(toggleGenre(selected, slug, limit))}
        />
      ))}
    </View>
  );
}

function toggleGenre(selected: readonly string[], slug: string, limit: number): string[] {
  if (selected.includes(slug)) return selected.filter((one) => one !== slug);
  return selected.length < limit ? [...selected, slug] : [...selected];
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
