import { StyleSheet, View } from "react-native";
import Svg, { Circle, Line, Polygon, Polyline, Text as SvgText } from "react-native-svg";

import { useTranslation } from "@/backend/i18n";
import { formatDate, parseDay } from "@/ui/days";
import { useColorScheme } from "@/ui/displayPreferences";
import { BODY_FONT } from "@/ui/fonts";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { useWidth } from "@/ui/hooks";
import { useToday } from "@/ui/now";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import {
  type CumulativeFinish,
  getCumulativeFinishes,
  getEvenPaceBooks,
  getYearShare,
} from "../goalPace";
import type { ReadingStats } from "../records";
import { columns } from "./columns";
import { YearOnlyNote } from "./YearOnlyNote";

const HEIGHT = 128;
const MARGIN = { left: 36, right: 8, top: 8, bottom: 22 };
const BASE = HEIGHT - MARGIN.bottom;
const FONT_SIZE = 11;
const LABELLED_MONTHS = [1, 7, 12];
const EVEN_PACE_LINE = { strokeWidth: 1.5, strokeDasharray: [4, 3] };

/** The reader's own way to their goal, beside an even pace. */
export function GoalPaceChart({ stats }: { stats: ReadingStats }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { accent, textSecondary } = useTheme();
  const { goal, year, showsPace } = stats;
  const today = parseDay(useToday());
  const points = getCumulativeFinishes(stats.months, year, today);
  const soFar = points.at(-1)?.books;
  if (!showsPace || !goal || !soFar) return null;

  const isCurrentYear = year === today.getFullYear();
  const title = t("stats.paceChart.title", counted(goal));
  const finished = counted(soFar).formatted;
  const expected = counted(getEvenPaceBooks(goal, year, today)).formatted;
  const summary = isCurrentYear
    ? t("stats.paceChart.readout", { finished, expected })
    : t("stats.goal.progress", { finished, count: goal });

  return (
    <ThemedView type="backgroundElement" style={[columns.half, styles.card]}>
      <ThemedText type="smallBold" role="heading">
        {title}
      </ThemedText>
      <View aria-hidden style={styles.legend}>
        <LegendItem label={t("stats.paceChart.finished")} stroke={accent} strokeWidth={2} />
        <LegendItem
          label={t("stats.paceChart.evenPace")}
          stroke={textSecondary}
          {...EVEN_PACE_LINE}
        />
      </View>
      <View accessible role="img" aria-label={`${title}. ${summary}`}>
        <PaceLines
          goal={goal}
          year={year}
          points={points}
          todayShare={isCurrentYear ? getYearShare(year, today) : null}
        />
      </View>
      {isCurrentYear && (
        <ThemedText type="small" themeColor="textSecondary">
          {summary}
        </ThemedText>
      )}
      <YearOnlyNote stats={stats} />
    </ThemedView>
  );
}

interface LegendItemProps {
  label: string;
  stroke: string;
  strokeWidth: number;
  strokeDasharray?: number[];
}

function LegendItem({ label, ...line }: LegendItemProps) {
  return (
    <View style={styles.legendItem}>
      <Svg width={16} height={4}>
        <Line x1={0} x2={16} y1={2} y2={2} {...line} />
      </Svg>
      <ThemedText type="small" themeColor="textSecondary">
        {label}
      </ThemedText>
    </View>
  );
}

interface PaceLinesProps {
  goal: number;
  year: number;
  points: readonly CumulativeFinish[];
  /** How much of the present year has passed; null for another one. */
  todayShare: number | null;
}

function PaceLines({ goal, year, points, todayShare }: PaceLinesProps) {
  const locale = useFormatLocale();
  const { accent, backgroundElement, textSecondary } = useTheme();
  const outline = Outlines[useColorScheme()];
  const [width, onLayout] = useWidth();
  const plotWidth = Math.max(0, width - MARGIN.left - MARGIN.right);
  const latest = points.at(-1) ?? { share: 0, books: 0 };
  const most = Math.max(goal, latest.books);
  const x = (share: number) => MARGIN.left + share * plotWidth;
  const y = (books: number) => BASE - ((BASE - MARGIN.top) * books) / most;

  const way = points.map(({ share, books }) => `${x(share)},${y(books)}`).join(" ");
  const across = { x1: x(0), x2: x(1) };
  const label = { fill: textSecondary, fontSize: FONT_SIZE, fontFamily: BODY_FONT };
  const mark = { stroke: backgroundElement, strokeWidth: 2 };
  // A small goal that was passed by far lies so low that the two would cover each other.
  const hasRoomForZero = BASE - y(goal) > FONT_SIZE;
  const scale = hasRoomForZero ? [0, goal] : [goal];

  return (
    <View onLayout={onLayout} style={styles.chart}>
      {plotWidth > 0 && (
        <Svg width={width} height={HEIGHT}>
          <Polygon points={`${way} ${x(latest.share)},${BASE}`} fill={accent} fillOpacity={0.14} />
          <Line {...across} y1={BASE} y2={BASE} stroke={outline} />
          <Line {...across} y1={y(goal)} y2={y(goal)} stroke={outline} />
          {scale.map((books) => (
            <SvgText key={books} {...label} x={MARGIN.left - 6} y={y(books) + 4} textAnchor="end">
              {books.toLocaleString(locale)}
            </SvgText>
          ))}
          <Line {...across} y1={BASE} y2={y(goal)} stroke={textSecondary} {...EVEN_PACE_LINE} />
          <Polyline
            points={way}
            fill="none"
            stroke={accent}
            strokeWidth={2}
            strokeLinejoin="round"
            strokeLinecap="round"
          />
          {todayShare !== null && (
            <Circle
              {...mark}
              cx={x(todayShare)}
              cy={y(goal * todayShare)}
              r={3}
              fill={textSecondary}
            />
          )}
          <Circle {...mark} cx={x(latest.share)} cy={y(latest.books)} r={4} fill={accent} />
          {LABELLED_MONTHS.map((month) => (
            <SvgText
              key={month}
              {...label}
              x={x(month === 1 ? 0 : getYearShare(year, new Date(year, month - 1, 0)))}
              y={HEIGHT - 6}
            >
              {formatDate(new Date(year, month - 1), locale, "shortMonth")}
            </SvgText>
          ))}
        </Svg>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: "flex-start",
    padding: Spacing.three,
    gap: Spacing.two,
    borderRadius: Spacing.three,
  },
  legend: { flexDirection: "row", flexWrap: "wrap", columnGap: Spacing.three },
  legendItem: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  chart: { height: HEIGHT },
});
