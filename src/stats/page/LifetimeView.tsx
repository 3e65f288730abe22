import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { LifetimeStats } from "../records";
import { getLifetimeStats } from "../stats";
import { getRepeatAuthors } from "../yearBooks";
import { columns } from "./columns";
import { FigureRow } from "./FigureRow";
import { RankedList, useGenreRows } from "./RankedList";
import { PagesNote, TotalsCard, usePageFigures } from "./TotalsCard";

/** Everything that a reader ever finished; without `userId` the signed-in one. */
export function LifetimeView({ userId }: { userId: string | undefined }) {
  const { language } = useTranslation().i18n;
  const life = useLoad(() => getLifetimeStats(userId), [userId], { refresh: language });

  if (life.data) return <Lifetime life={life.data} />;
  // Nobody may see them.
  if (life.data === null) return null;
  return <LoadingOrError error={life.isLoading ? null : life.error} onRetry={life.reload} />;
}

function Lifetime({ life }: { life: LifetimeStats }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const figures = usePageFigures(life);
  const genres = useGenreRows(life.topGenres);
  const authors = getRepeatAuthors(life.topAuthors).map(({ name, books }) => ({
    label: name,
    books,
  }));
  if (life.booksFinished === 0) {
    return <ThemedText themeColor="textSecondary">{t("stats.allTime.empty")}</ThemedText>;
  }

  const finished = counted(life.booksFinished);
  return (
    <View style={styles.sections}>
      <View style={styles.totals}>
        <TotalsCard figures={figures}>
          <ThemedText style={styles.count}>{finished.formatted}</ThemedText>
          <View style={styles.texts}>
            <ThemedText type="smallBold">{t("stats.allTime.finished", finished)}</ThemedText>
            {life.firstYear !== null && (
              <ThemedText type="small" themeColor="textSecondary">
                {t("stats.allTime.since", { year: life.firstYear })}
              </ThemedText>
            )}
          </View>
        </TotalsCard>
        {life.booksWithoutDate > 0 && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("stats.allTime.withoutDate", counted(life.booksWithoutDate))}
          </ThemedText>
        )}
        <PagesNote count={life.booksWithoutPages} />
      </View>
      {genres.length + authors.length > 0 && (
        <View style={columns.row}>
          {genres.length > 0 && (
            <View style={columns.half}>
              <RankedList title={t("stats.genres.title")} rows={genres} />
            </View>
          )}
          {authors.length > 0 && (
            <View style={columns.half}>
              <RankedList title={t("stats.authors.title")} rows={authors} />
            </View>
          )}
        </View>
      )}
      {life.rereads + life.booksStopped > 0 && (
        <View>
          {life.rereads > 0 && (
            <FigureRow
              label={t("stats.highlights.rereads")}
              value={counted(life.rereads).formatted}
            />
          )}
          {life.booksStopped > 0 && (
            <FigureRow
              label={t("stats.highlights.stopped")}
              value={counted(life.booksStopped).formatted}
            />
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: Spacing.four },
  totals: { gap: Spacing.two },
  count: { fontSize: 28, lineHeight: 36, fontWeight: 700 },
  texts: { flex: 1 },
});
