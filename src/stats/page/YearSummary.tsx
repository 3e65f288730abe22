import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { parseDay } from "@/ui/days";
import { useCounted } from "@/ui/formatLocale";
import { useToday } from "@/ui/now";
import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { GoalRing } from "../GoalRing";
import { goalStatusText } from "../goalStatusText";
import type { ReadingStats } from "../records";
import { PagesNote, TotalsCard, usePageFigures } from "./TotalsCard";

interface YearSummaryProps {
  stats: ReadingStats;
  /** The year before. */
  earlier: ReadingStats | undefined;
  /** Present while the goal can be set or changed. */
  onEditGoal: (() => void) | undefined;
}

export function YearSummary({ stats, earlier, onEditGoal }: YearSummaryProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { medianDaysToFinish } = stats;
  const figures = usePageFigures(stats);
  if (medianDaysToFinish !== null) {
    const value = counted(medianDaysToFinish).formatted;
    figures.push({ label: t("stats.tiles.daysToFinish"), value });
  }

  if (stats.booksFinished === 0 && !stats.showsGoal) {
    return (
      onEditGoal && <Button variant="secondary" label={t("stats.goal.set")} onPress={onEditGoal} />
    );
  }
  return (
    <>
      <TotalsCard figures={figures}>
        <FinishedCount stats={stats} />
        <View style={styles.texts}>
          <ThemedText type="smallBold">
            {t("stats.summary.finished", { count: stats.booksFinished, year: stats.year })}
          </ThemedText>
          <GoalStatus stats={stats} />
          {earlier && <Comparison finished={stats.booksFinished} earlier={earlier} />}
          {onEditGoal && (
            <TextLink
              label={t(stats.goal === null ? "stats.goal.set" : "stats.goal.edit")}
              isInText
              onPress={onEditGoal}
            />
          )}
        </View>
      </TotalsCard>
      <PagesNote count={stats.booksWithoutPages} />
    </>
  );
}

/** Within the ring of the goal, where there is one to show. */
function FinishedCount({ stats: { booksFinished, goal, showsGoal } }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const finished = counted(booksFinished).formatted;
  const count = <ThemedText style={styles.count}>{finished}</ThemedText>;
  if (!showsGoal || !goal) return count;

  return (
    <View
      accessible
      role="img"
      aria-label={t("stats.goal.progress", { finished, count: goal })}
      style={styles.ring}
    >
      <GoalRing size={88} stroke={8} share={booksFinished / goal} />
      <View aria-hidden style={styles.ringCentre}>
        {count}
        <ThemedText type="small" themeColor="textSecondary" style={styles.goal}>
          {t("stats.summary.goalTotal", counted(goal))}
        </ThemedText>
      </View>
    </View>
  );
}

function GoalStatus({ stats }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const today = parseDay(useToday());
  const { goal, showsPace, booksFinished, year } = stats;
  const status = showsPace && goal !== null && goalStatusText(t, goal, booksFinished, year, today);
  return status ? <Aside>{status}</Aside> : null;
}

function Comparison({ finished, earlier }: { finished: number; earlier: ReadingStats }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { year, booksFinished: before } = earlier;
  if (before === 0) return null;
  return (
    <Aside>
      {finished > before
        ? t("stats.summary.moreThanYear", { ...counted(finished - before), year })
        : t("stats.year.bookCount", { ...counted(before), year })}
    </Aside>
  );
}

const Aside = ({ children }: { children: string }) => (
  <ThemedText type="small" themeColor="textSecondary">
    {children}
  </ThemedText>
);

const styles = StyleSheet.create({
  texts: { flex: 1, gap: Spacing.half },
  count: { fontSize: 24, lineHeight: 30, fontWeight: 700 },
  ring: { width: 88, height: 88 },
  ringCentre: { ...StyleSheet.absoluteFill, justifyContent: "center", alignItems: "center" },
  goal: { lineHeight: 16 },
});
