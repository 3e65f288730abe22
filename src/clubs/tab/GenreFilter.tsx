import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { GENRE_KEYS, isGenreSlug } from "@/catalog/genres";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";

import { ClubGenreChips } from "../genres/ClubGenreChips";

/** The most genres to look for at once. */
const GENRE_LIMIT = 10;

interface GenreFilterProps {
  genres: readonly string[];
  onApply: (genres: readonly string[]) => void;
  isOpen: boolean;
  onClose: () => void;
}

/** The genres that are looked for, each with a way out, and the sheet to choose them in. */
export function GenreFilter({ genres, onApply, isOpen, onClose }: GenreFilterProps) {
  const { t } = useTranslation();
  return (
    <>
      {genres.length > 0 && (
        <View style={styles.chips}>
          {genres.filter(isGenreSlug).map((slug) => {
            const name = t(`discover.genres.${GENRE_KEYS[slug]}`);
            return (
              <Chip
                key={slug}
                icon={X}
                label={name}
                accessibilityLabel={t("discover.filters.removeGenre", { name })}
                isSelected
                onPress={() => onApply(genres.filter((genre) => genre !== slug))}
              />
            );
          })}
        </View>
      )}
      {isOpen && <GenreSheet genres={genres} onApply={onApply} onClose={onClose} />}
    </>
  );
}

function GenreSheet({ genres, onApply, onClose }: Omit<GenreFilterProps, "isOpen">) {
  const { t } = useTranslation();
  const [chosen, setChosen] = useState(genres);
  return (
    <BottomSheet
      visible
      title={t("discover.filters.title")}
      onClose={onClose}
      footer={
        <>
          <Button
            label={t("discover.filters.clearAll")}
            variant="secondary"
            onPress={() => setChosen([])}
          />
          <Button
            label={t("common.apply")}
            onPress={() => {
              onApply(chosen);
              onClose();
            }}
          />
        </>
      }
    >
      <ClubGenreChips selected={chosen} onChange={setChosen} limit={GENRE_LIMIT} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
