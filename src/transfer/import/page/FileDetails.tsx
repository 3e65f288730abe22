import type { TFunction } from "i18next";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import type { ImportFileDetails } from "../fileDetails";

/** What the file said of a book, so that its reader knows which one it is. */
export function FileDetails({ details }: { details: ImportFileDetails }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const facts = listFacts(details, t, locale);
  const { review } = details;
  if (facts.length === 0 && !review) return null;

  return (
    <View style={styles.details}>
      <ThemedText type="small" themeColor="textSecondary">
        {t("imports.review.fromFile")}
      </ThemedText>
      <View style={styles.facts}>
        {facts.map((fact) => (
          <ThemedView key={fact} type="backgroundElement" style={styles.fact}>
            <ThemedText type="small" selectable>
              {fact}
            </ThemedText>
          </ThemedView>
        ))}
      </View>
      {review && (
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
          {t("imports.review.yourReview", { review })}
        </ThemedText>
      )}
    </View>
  );
}

function listFacts(details: ImportFileDetails, t: TFunction, locale: string): string[] {
  const { readCount, rating, format, isbn } = details;
  const formatNumber = (value: number) =>
    value.toLocaleString(locale, { maximumFractionDigits: 2 });
  const facts = [
    describeShelf(details, t, locale),
    readCount > 1 &&
      t("imports.review.readTimes", { count: readCount, formatted: formatNumber(readCount) }),
    rating && t("imports.review.stars", { formatted: formatNumber(rating) }),
    format && t(`book.format.${format}`),
    details.isOwned && t("imports.review.owned"),
    isbn && t("imports.review.isbn", { isbn }),
  ];
  return facts.filter((fact) => typeof fact === "string");
}

function describeShelf(
  { shelf, lastRead }: ImportFileDetails,
  t: TFunction,
  locale: string,
): string | null {
  const dayOf = (kind: "ended" | "started") =>
    lastRead?.kind === kind ? { date: formatDay(lastRead.on, locale) } : null;
  const [ended, started] = [dayOf("ended"), dayOf("started")];
  switch (shelf) {
    case "read":
      return ended ? t("imports.review.finishedOn", ended) : t("imports.review.finished");
    case "did_not_finish":
      return ended ? t("imports.review.stoppedOn", ended) : t("imports.review.didNotFinish");
    case "reading":
      return started ? t("imports.review.startedOn", started) : t("imports.review.reading");
    case "to_read":
      return t("imports.review.wantToRead");
    case null:
      return null;
  }
}

const styles = StyleSheet.create({
  details: { gap: Spacing.one },
  facts: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.one },
  fact: {
    borderRadius: Spacing.two,
    paddingVertical: Spacing.half,
    paddingHorizontal: Spacing.two,
  },
});
