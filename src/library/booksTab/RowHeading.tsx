import { StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatDate, parseDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { formatPartialDay } from "@/ui/partialDay";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { LibraryRow } from "../libraryRows";

interface RowHeadingProps {
  row: Exclude<LibraryRow, { kind: "books" }>;
  isAboveCovers: boolean;
}

/** The month or the part of the library to which the books below belong. */
export function RowHeading({ row, isAboveCovers }: RowHeadingProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();

  function getMonthText(month: string): string {
    if (month === "undated") return t("library.undated");
    if (month.length === 4) {
      const year = formatPartialDay({ on: `${month}-01-01`, precision: "year" }, locale);
      return t("library.yearOnly", { year });
    }
    return formatDate(parseDay(`${month}-01`), locale, "monthOfYear");
  }

  return (
    <ThemedText
      type="smallBold"
      themeColor={row.kind === "heading" ? "accent" : "textSecondary"}
      role="heading"
      aria-level={2}
      style={[styles.heading, isAboveCovers && styles.aboveCovers]}
    >
      {row.kind === "heading" ? getMonthText(row.month) : t(`library.groups.${row.group}`)}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  heading: { paddingTop: Spacing.three },
  aboveCovers: { paddingTop: Spacing.two, paddingBottom: Spacing.two },
});
