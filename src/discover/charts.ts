import { callRpc, dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";
import {
  isIsoDay,
  isRecord,
  listOf,
  nonEmptyText,
  numberFrom,
  textOrNull,
} from "@/backend/readers";
import type { IsoDay } from "@/ui/days";

/** The genre of the chart over all books. */
const ALL_GENRE = "all";

export interface ChartWeek {
  id: string;
  endsOn: IsoDay;
}

export interface ChartEntry {
  id: string;
  genre: string;
  genreName: string;
  rank: number;
  title: string;
  author: string | null;
  /** How many places the book has gone up since last week. */
  movement: number | null;
  isNew: boolean;
  nightsOnChart: number;
  maxSalesJumpPct: number | null;
  /** Null when the catalog doesn't have the book. */
  workId: string | null;
}

export interface ChartGenreGroup {
  genre: string;
  genreName: string;
  entries: ChartEntry[];
}

export interface ChartsTeaser {
  endsOn: IsoDay;
  /** Only admins see the charts yet. */
  isPreview: boolean;
}

export interface LatestCharts extends ChartsTeaser {
  entries: ChartEntry[];
}

async function getNewestWeek(): Promise<ChartWeek | null> {
  const newest = supabase
    .from("chart_weeks")
    .select("id,ends_on")
    .order("ends_on", { ascending: false })
    .limit(1);
  const row = dataOf(await newest.maybeSingle());
  return row && isIsoDay(row.ends_on) ? { id: row.id, endsOn: row.ends_on } : null;
}

const getIsPreview = async () => (await callRpc("is_quillcharts_public")) !== true;

/** Null when there are no charts, or none for this reader yet. */
export async function getChartsTeaser(): Promise<ChartsTeaser | null> {
  const [week, isPreview] = await Promise.all([getNewestWeek(), getIsPreview()]);
  return week && { endsOn: week.endsOn, isPreview };
}

export async function getLatestCharts(): Promise<LatestCharts | null> {
  const [week, isPreview] = await Promise.all([getNewestWeek(), getIsPreview()]);
  if (!week) return null;
  const rows = dataOf(
    await supabase
      .from("chart_entries")
      .select(
        "id,genre,genre_name,rank,title,author,movement,is_new,nights_on_chart,max_sales_jump_pct,work_id",
      )
      .eq("chart_week_id", week.id)
      .order("genre")
      .order("rank"),
  );
  return { endsOn: week.endsOn, isPreview, entries: listOf(rows, toChartEntry) };
}

/** The figures come from outside: an entry that lacks something is left out. */
export function toChartEntry(row: unknown): ChartEntry | null {
  if (!isRecord(row)) return null;
  const [id, genre, genreName, title] = [row.id, row.genre, row.genre_name, row.title].map(
    textOrNull,
  );
  const rank = numberFrom(row.rank);
  const nightsOnChart = numberFrom(row.nights_on_chart);
  if (!id || !genre || !genreName || !title || rank === null || nightsOnChart === null) return null;
  return {
    id,
    genre,
    genreName,
    rank,
    title,
    author: nonEmptyText(row.author),
    movement: numberFrom(row.movement),
    isNew: row.is_new === true,
    nightsOnChart,
    maxSalesJumpPct: numberFrom(row.max_sales_jump_pct),
    workId: nonEmptyText(row.work_id),
  };
}

/** The chart over all books first, then the genres by name. */
export function groupByGenre(entries: readonly ChartEntry[]): ChartGenreGroup[] {
  const groups = new Map<string, ChartGenreGroup>();
  for (const entry of entries) {
    const { genre, genreName } = entry;
    const group = groups.get(genre) ?? { genre, genreName, entries: [] };
    group.entries.push(entry);
    groups.set(genre, group);
  }
  for (const group of groups.values()) group.entries.sort((one, other) => one.rank - other.rank);
  return [...groups.values()].sort(
    (one, other) =>
      Number(other.genre === ALL_GENRE) - Number(one.genre === ALL_GENRE) ||
      one.genreName.localeCompare(other.genreName),
  );
}

/** Stores add to a title what no search finds: "Harbour Lights: A Novel (Large Print)". */
export function toSearchQuery({ title, author }: Pick<ChartEntry, "title" | "author">): string {
  const [name = ""] = title.split(/\s*[:(]/);
  return [name || title, author].filter(Boolean).join(" ");
}
