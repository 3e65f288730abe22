import { useTranslation } from "@/backend/i18n";
import { ChipChoice } from "@/ui/ChipChoice";
import { ChipLine } from "@/ui/ChipLine";

interface YearPickerProps {
  years: readonly number[];
  selected: number | "all";
  onSelect: (year: number | "all") => void;
}

export function YearPicker({ years, selected, onSelect }: YearPickerProps) {
  const { t } = useTranslation();
  return (
    <ChipLine>
      <ChipChoice
        label={t("stats.year.label")}
        options={[...years, "all"]}
        nameOf={(year) => (year === "all" ? t("stats.allTime.chip") : String(year))}
        value={selected}
        onChange={onSelect}
      />
    </ChipLine>
  );
}
