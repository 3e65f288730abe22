import BookOpen from "lucide-react-native/icons/book-open";
import ChartColumn from "lucide-react-native/icons/chart-column";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { GoalBar } from "./GoalBar";
import type { ReadingStats } from "./records";
import { getSummaryFirstTile } from "./yearBooks";

interface ReadingSummaryCardProps {
  username: string;
  isMe: boolean;
  /** Shown without stats: nobody may see them, or they couldn't be read. */
  booksFinished: number;
  stats: ReadingStats | null;
}

/** A reader's year in one line on their profile, which opens their stats. */
export function ReadingSummaryCard(props: ReadingSummaryCardProps) {
  const { username, isMe, booksFinished, stats } = props;
  const { t } = useTranslation();
  const { backgroundElement, textSecondary } = useTheme();
  const title = useSummaryTitle(stats);
  const card = [styles.card, { backgroundColor: backgroundElement }];

  if (!stats) {
    return (
      <View style={[card, styles.line]}>
        <View aria-hidden>
          <BookOpen size={18} color={textSecondary} />
        </View>
        <ThemedText type="small">{t("profile.booksFinished", { count: booksFinished })}</ThemedText>
      </View>
    );
  }

  const goal = getShownGoal(stats);
  return (
    <Pressable
      role="button"
      aria-label={t("stats.summary.open", { title })}
      onPress={() =>
        openPage(isMe ? "/stats" : { pathname: "/u/[username]/stats", params: { username } })
      }
      style={({ pressed }) => [card, pressed && styles.pressed]}
    >
      <View style={styles.line}>
        <View aria-hidden>
          <ChartColumn size={18} color={textSecondary} />
        </View>
        <ThemedText type="small" style={styles.title}>
          {title}
        </ThemedText>
        <View aria-hidden>
          <ChevronRight size={18} color={textSecondary} />
        </View>
      </View>
      {goal !== null && <GoalBar finished={stats.booksFinished} goal={goal} />}
    </Pressable>
  );
}

const getShownGoal = ({ goal, showsGoal }: ReadingStats) => (showsGoal && goal ? goal : null);

/** "2026: 14 of 24 books", or without a goal "2026: 14 books · about 4,200 pages". */
function useSummaryTitle(stats: ReadingStats | null): string {
  const { t } = useTranslation();
  const counted = useCounted();
  if (!stats) return "";

  const { year, booksFinished, pagesRead } = stats;
  const goal = getShownGoal(stats);
  if (goal !== null) {
    const finished = counted(booksFinished).formatted;
    const books = t("stats.goal.progress", { count: goal, finished });
    return t("stats.summary.line", { year, books });
  }
  const books = t("stats.bookCount", counted(booksFinished));
  return getSummaryFirstTile(stats, null) === "pages"
    ? t("stats.summary.lineWithPages", {
        year,
        books,
        pages: t("stats.summary.pages", counted(pagesRead)),
      })
    : t("stats.summary.line", { year, books });
}

const styles = StyleSheet.create({
  card: { gap: Spacing.two, padding: Spacing.three, borderRadius: Spacing.three },
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  title: { flex: 1 },
  pressed: { opacity: 0.7 },
});
