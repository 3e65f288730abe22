import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS } from "@/catalog/genres";
import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";

import { FilterSheet, type FilterSheetProps } from "./FilterSheet";
import { getHiddenSources } from "./filters";

interface GenreSelectorProps extends FilterSheetProps {
  isOpen: boolean;
}

/** The filters in force, each with a way out, and the sheet to choose them in. */
export function GenreSelector({ isOpen, ...props }: GenreSelectorProps) {
  const { t } = useTranslation();
  const { genres, sources = null, onApply, disabled } = props;
  const hiddenSources = getHiddenSources(sources);

  return (
    <>
      {genres.length + hiddenSources.length > 0 && (
        <View style={styles.chips}>
          {genres.map((slug) => {
            const name = t(`discover.genres.${GENRE_KEYS[slug]}`);
            return (
              <Chip
                key={slug}
                icon={X}
                label={name}
                accessibilityLabel={t("discover.filters.removeGenre", { name })}
                isSelected
                disabled={disabled}
                onPress={() =>
                  onApply(
                    genres.filter((genre) => genre !== slug),
                    sources,
                  )
                }
              />
            );
          })}
          {sources &&
            hiddenSources.map((key) => (
              <Chip
                key={key}
                icon={X}
                label={t(`discover.filters.hidden.${key}`)}
                accessibilityLabel={t(`discover.filters.unhide.${key}`)}
                isSelected={false}
                disabled={disabled}
                onPress={() => onApply([...genres], { ...sources, [key]: true })}
              />
            ))}
        </View>
      )}
      {isOpen && <FilterSheet {...props} />}
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
