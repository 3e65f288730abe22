import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { useThisYear } from "@/ui/now";
import { Spacing } from "@/ui/theme";

import { GoalEditor, type GoalSuggestion } from "../GoalEditor";
import { READING_GOAL_MAX, type ReadingStats } from "../records";
import { columns } from "./columns";
import { YearSummary } from "./YearSummary";

interface SummarySectionProps {
  stats: ReadingStats;
  earlier: ReadingStats | undefined;
  /** The reader came to set a goal. */
  shouldStartEditing: boolean;
  /** Reads the year again. */
  onSaved: () => Promise<void>;
}

/** The year in short, with the editor of its goal while that can still be reached. */
export function SummarySection({
  stats,
  earlier,
  shouldStartEditing,
  onSaved,
}: SummarySectionProps) {
  const { isMe, year, goal, goalDisplay } = stats;
  const thisYear = useThisYear();
  const isEditable = isMe && year >= thisYear && goalDisplay !== "hidden";
  const startsOpen = shouldStartEditing && isEditable && goal === null;
  const [openYear, setOpenYear] = useState(startsOpen ? year : null);
  const isOpen = openYear === year;
  const suggestions = useGoalSuggestions(earlier);

  async function finish() {
    await onSaved();
    // The reader may be at the goal of another year by now.
    setOpenYear((open) => (open === year ? null : open));
  }

  return (
    <View style={[columns.half, styles.section]}>
      <YearSummary
        stats={stats}
        earlier={earlier}
        onEditGoal={isEditable && !isOpen ? () => setOpenYear(year) : undefined}
      />
      {isEditable && isOpen && (
        <GoalEditor
          key={year}
          year={year}
          goal={goal}
          suggestions={suggestions}
          onSaved={finish}
          onCancel={() => setOpenYear(null)}
        />
      )}
    </View>
  );
}

/** What the reader finished in the year before, and what they had set out to. */
function useGoalSuggestions(earlier: ReadingStats | undefined): GoalSuggestion[] {
  const { t } = useTranslation();
  const counted = useCounted();
  if (!earlier) return [];

  const { year, booksFinished, goal } = earlier;
  const label = (key: "suggestFinished" | "suggestGoal", value: number) =>
    t(`stats.goal.${key}`, { formatted: counted(value).formatted, year });
  const suggestions = [{ value: booksFinished, label: label("suggestFinished", booksFinished) }];
  if (goal && goal !== booksFinished) {
    suggestions.push({ value: goal, label: label("suggestGoal", goal) });
  }
  return suggestions.filter(({ value }) => value > 0 && value <= READING_GOAL_MAX);
}

const styles = StyleSheet.create({ section: { gap: Spacing.three } });
