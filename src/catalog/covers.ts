import { compareText } from "@/backend/text";

/** A cover as the backend sends it, embedded in a work. */
export interface CoverRecord {
  id: string;
  image_url: string | null;
  /** Null for a cover of the work itself. */
  edition_id: string | null;
  status: string;
  created_at: string;
}

/** What to select of a work's covers so that the one to show can be picked. */
export const COVER_COLUMNS = "covers(id,image_url,edition_id,status,created_at)";

/** The work's own covers come first, then the oldest. */
function compareWorkCovers(one: CoverRecord, other: CoverRecord): number {
  const byOwner = Number(one.edition_id !== null) - Number(other.edition_id !== null);
  if (byOwner !== 0) return byOwner;
  const byTime = Date.parse(one.created_at) - Date.parse(other.created_at);
  return byTime || compareText(one.created_at, other.created_at) || compareText(one.id, other.id);
}

/** The addresses of the covers that readers may see, the one to show first. */
export function listCoverUrls(covers: readonly CoverRecord[]): string[] {
  return covers
    .filter((cover) => cover.status === "verified")
    .sort(compareWorkCovers)
    .flatMap((cover) => cover.image_url || []);
}

export function pickWorkCoverUrl(covers: readonly CoverRecord[]): string | null {
  return listCoverUrls(covers)[0] ?? null;
}
