import { useTranslation } from "react-i18next";
import { ScrollView, StyleSheet } from "react-native";

import { ChipChoice } from "@/ui/ChipChoice";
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
      style={styles.picker}
      contentContainerStyle={styles.years}
    >
      <ChipChoice
        label={t("stats.year.label")}
        options={[...years, "all"]}
        nameOf={(year) => (year === "all" ? t("stats.allTime.chip") : String(year))}
        value={selected}
        onChange={onSelect}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // From edge to edge, so that it's plain that there are more years.
  picker: { marginHorizontal: -Spacing.three },
  years: { paddingHorizontal: Spacing.three, paddingVertical: Spacing.one },
});
