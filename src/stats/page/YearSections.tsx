import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { useThisYear } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ReadingStats, YearBook } from "../records";
import { getAuthorBooks, getGenreBooks, getRepeatAuthors, getSharedBooks } from "../yearBooks";
import { columns } from "./columns";
import { FinishedCovers, SharedBooks } from "./CoverSections";
import { GoalPaceChart } from "./GoalPaceChart";
import { Highlights } from "./Highlights";
import { MonthChart } from "./MonthChart";
import { RankedList, useGenreRows } from "./RankedList";
import { RatingsSection } from "./RatingsSection";
import { ReadingHabits } from "./ReadingHabits";
import { ReadingTogetherSection } from "./ReadingTogetherSection";
import { SummarySection } from "./SummarySection";
import type { ReadingYear } from "./useReadingYear";
import type { ShowBooks } from "./YearBooksSheet";

interface YearSectionsProps {
  year: ReadingYear;
  shouldOpenGoalEditor: boolean;
  onGoalSaved: () => Promise<void>;
  onShowBooks: ShowBooks;
}

/** Everything about one year. Each part is missing when it has nothing to tell. */
export function YearSections({
  year: { stats, books, myBooks, together, earlier },
  shouldOpenGoalEditor,
  onGoalSaved,
  onShowBooks,
}: YearSectionsProps) {
  const thisYear = useThisYear();
  const parts = { stats, books, onShowBooks };
  return (
    <View style={styles.sections}>
      <View style={columns.row}>
        <SummarySection
          stats={stats}
          earlier={earlier}
          shouldStartEditing={shouldOpenGoalEditor}
          onSaved={onGoalSaved}
        />
        <GoalPaceChart stats={stats} />
      </View>
      {books && <FinishedCovers year={stats.year} books={books} onShowBooks={onShowBooks} />}
      <ReadingHabits stats={stats} isCurrentYear={stats.year === thisYear} />
      {stats.booksFinished === 0 ? (
        <EmptyYear stats={stats} />
      ) : (
        <>
          <View style={columns.row}>
            <MonthChart key={stats.year} {...parts} />
            {books && <RatingsSection books={books} />}
          </View>
          <Findings {...parts} together={together} />
        </>
      )}
      {books && myBooks && (
        <SharedBooks
          year={stats.year}
          books={getSharedBooks(myBooks, books)}
          onShowBooks={onShowBooks}
        />
      )}
    </View>
  );
}

function EmptyYear({ stats: { year, years, isMe } }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  return (
    <View style={styles.empty}>
      <ThemedText themeColor="textSecondary" style={styles.centered}>
        {t("stats.empty", { year })}
      </ThemedText>
      {isMe && (
        <ThemedText type="small" themeColor="textSecondary" style={styles.centered}>
          {t("stats.emptyMine")}
        </ThemedText>
      )}
      {isMe && years.length <= 1 && (
        <>
          <ThemedText type="small" themeColor="textSecondary" style={styles.centered}>
            {t("stats.importPrompt")}
          </ThemedText>
          <Button
            label={t("stats.importButton")}
            variant="secondary"
            size="small"
            onPress={() => openPage("/profile/import")}
          />
        </>
      )}
    </View>
  );
}

type FindingsProps = Pick<ReadingYear, "stats" | "books" | "together"> & { onShowBooks: ShowBooks };

/** What the reader reads most, which books stand out, and what was read with others. */
function Findings({ stats, books, together, onShowBooks }: FindingsProps) {
  const { t } = useTranslation();
  const genres = useGenreRows(stats.topGenres);
  const authors = getRepeatAuthors(stats.topAuthors);
  const showing = (title: string, behind: readonly YearBook[]) =>
    behind.length > 0 ? () => onShowBooks({ title, books: behind }) : undefined;

  return (
    <View style={columns.row}>
      {genres.length + authors.length > 0 && (
        <View style={[columns.half, styles.sections]}>
          <RankedList
            title={t("stats.genres.title")}
            rows={genres.map(({ slug, ...row }) => ({
              ...row,
              onPress: showing(row.label, getGenreBooks(books ?? [], slug)),
            }))}
          />
          <RankedList
            title={t("stats.authors.title")}
            rows={authors.map(({ name, books: count }) => ({
              label: name,
              books: count,
              onPress: showing(name, getAuthorBooks(books ?? [], name)),
            }))}
          />
        </View>
      )}
      <View style={[columns.half, styles.sections]}>
        <Highlights stats={stats} books={books} onShowBooks={onShowBooks} />
        {together && (
          <ReadingTogetherSection together={together} books={books} onShowBooks={onShowBooks} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: Spacing.four },
  empty: { alignItems: "center", gap: Spacing.two, paddingVertical: Spacing.four },
  centered: { textAlign: "center", maxWidth: 420 },
});
