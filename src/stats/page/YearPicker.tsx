import { useTranslation } from "react-i18next";
import { ScrollView, StyleSheet } from "react-native";

import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";

interface YearPickerProps {
  years: readonly number[];
  selected: number | "all";
  onSelect: (year: number | "all") => void;
}

export function YearPicker({ years, selected, onSelect }: YearPickerProps) {
  const { t } = useTranslation();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      role="group"
      aria-label={t("stats.year.label")}
      style={styles.picker}
      contentContainerStyle={styles.years}
    >
      {years.map((year) => (
        <Chip
          key={year}
          label={String(year)}
          isSelected={year === selected}
          onPress={() => onSelect(year)}
        />
      ))}
      <Chip
        label={t("stats.allTime.chip")}
        isSelected={selected === "all"}
        onPress={() => onSelect("all")}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // From edge to edge, so that it's plain that there are more years.
  picker: { marginHorizontal: -Spacing.three },
  years: { gap: Spacing.two, paddingHorizontal: Spacing.three, paddingVertical: Spacing.one },
});
