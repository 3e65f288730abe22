import { useTranslation } from "@/backend/i18n";
import { ProgressBar } from "@/ui/ProgressBar";

/** How far a goal is reached. More books than that leave the bar full. */
export function GoalBar({ finished, goal }: { finished: number; goal: number }) {
  const { t } = useTranslation();
  const percent = goal > 0 ? (finished / goal) * 100 : 0;
  return <ProgressBar percent={percent} max={goal} label={t("stats.goal.barLabel")} />;
}
