import { dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";

/** The cover that the reader has chosen for a work, for their eyes only. */
export interface CoverChoice {
  coverId: string;
  url: string | null;
}

/** How the cover of an owned copy is chosen; "none" shows no cover. */
export type CoverSelection = "common" | "selected" | "none";

/** Where a book's cover can come from. */
export interface CoverSources {
  choiceUrl: string | null;
  /** Of the newest copy. */
  copyCover: { selection: CoverSelection; url: string | null } | null;
  editionCoverUrl: string | null;
  ownedEditionCoverUrl: string | null;
  workCoverUrl: string | null;
}

export function pickBookCoverUrl(sources: CoverSources): string | null {
  if (sources.choiceUrl) return sources.choiceUrl;
  if (sources.copyCover?.selection === "none") return null;
  return (
    sources.copyCover?.url ||
    sources.editionCoverUrl ||
    sources.ownedEditionCoverUrl ||
    sources.workCoverUrl ||
    null
  );
}

/** What to select of a choice for `toCoverChoice`. */
export const COVER_CHOICE_COLUMNS = "work_id,cover_id,cover:covers(image_url)";

interface CoverChoiceRow {
  work_id: string;
  cover_id: string;
  cover: { image_url: string | null } | null;
}

export function toCoverChoice({ cover_id, cover }: CoverChoiceRow): CoverChoice {
  return { coverId: cover_id, url: cover?.image_url ?? null };
}

export async function getCoverChoice(workId: string): Promise<CoverChoice | null> {
  const [choice] = await readChoices([workId]);
  return choice ? toCoverChoice(choice) : null;
}

/** The addresses of the chosen covers, by work. */
export async function getCoverChoiceUrls(workIds: readonly string[]): Promise<Map<string, string>> {
  if (workIds.length === 0) return new Map();
  const choices = await readChoices([...new Set(workIds)]);
  return new Map(
    choices.flatMap(({ work_id, cover }) => (cover?.image_url ? [[work_id, cover.image_url]] : [])),
  );
}

async function readChoices(workIds: readonly string[]): Promise<CoverChoiceRow[]> {
  const userId = await requireUserId();
  let choices = supabase
    .from("work_cover_choices")
    .select(COVER_CHOICE_COLUMNS)
    .eq("user_id", userId);
  // An address can't name any number of works; all choices of one reader are fewer than that.
  if (workIds.length <= 100) choices = choices.in("work_id", workIds);
  return dataOf(await choices);
}

/** Null goes back to the cover that everybody sees. */
export async function saveCoverChoice(workId: string, coverId: string | null): Promise<void> {
  const key = { user_id: await requireUserId(), work_id: workId };
  const choices = supabase.from("work_cover_choices");
  dataOf(
    coverId === null
      ? await choices.delete().match(key)
      : await choices.upsert({ ...key, cover_id: coverId }, { onConflict: "user_id,work_id" }),
  );
}
