import { useTranslation } from "@/backend/i18n";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { ThemedText } from "@/ui/ThemedText";

import type { ReadingStats } from "../records";

/** Under a chart of months: the books of whose finish only the year is known. */
export function YearOnlyNote({ stats }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { booksWithoutMonth: count, year } = stats;
  if (count === 0) return null;
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {t("stats.months.yearOnly", { count, year: formatDate(new Date(year, 0), locale, "year") })}
    </ThemedText>
  );
}
