import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { parseDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useToday } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { GoalRing } from "./GoalRing";
import { goalStatusText } from "./goalStatusText";
import type { ReadingStats } from "./records";

/** The reader's yearly goal in one line, which opens their stats. Nothing without a goal to show. */
export function BooksGoalLine({ stats }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  const locale = useFormatLocale();
  const today = useToday();
  const { goal, booksFinished, year } = stats;
  if (!goal || !stats.showsGoal) return null;

  const status = stats.showsPace && goalStatusText(t, goal, booksFinished, year, parseDay(today));
  return (
    <Pressable
      role="button"
      onPress={() => openPage("/stats")}
      style={({ pressed }) => [styles.line, pressed && styles.pressed]}
    >
      <GoalRing size={22} stroke={3} share={booksFinished / goal} />
      <View style={styles.texts}>
        <ThemedText type="smallBold">
          {t("stats.booksGoal.line", {
            count: goal,
            finished: booksFinished.toLocaleString(locale),
            goal: goal.toLocaleString(locale),
            year,
          })}
        </ThemedText>
        {status && (
          <ThemedText type="small" themeColor="textSecondary">
            {status}
          </ThemedText>
        )}
      </View>
      <View aria-hidden>
        <ChevronRight size={18} color={textSecondary} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  pressed: { opacity: 0.7 },
  texts: {
    flex: 1,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "baseline",
    columnGap: Spacing.two,
  },
});
