import { dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";

export interface AppRelease {
  buildNumber: number;
  downloadUrl: string;
}

/** What the published releases mean for the running build. */
export type UpdateStatus =
  { kind: "current" } | { kind: "available" | "required"; release: AppRelease };

export const CURRENT: UpdateStatus = { kind: "current" };

/** The newest release of a platform, and the newest that every reader must have. */
export async function getLatestReleases(platform: string) {
  const newest = () =>
    supabase
      .from("app_releases")
      .select("build_number, version, download_url, is_required")
      .eq("platform", platform)
      .order("build_number", { ascending: false })
      .limit(1);

  const replies = await Promise.all([newest(), newest().eq("is_required", true)]);
  const [latest = null, latestRequired = null] = replies.map((reply) => {
    const [row] = dataOf(reply);
    return row ? { buildNumber: row.build_number, downloadUrl: row.download_url } : null;
  });
  return { latest, latestRequired };
}

/** The build number as the system writes it; null for anything but a whole number above 0. */
export function parseBuildNumber(text: string | null): number | null {
  if (!text || !/^\d+$/.test(text)) return null;
  const number = Number(text);
  return Number.isSafeInteger(number) && number > 0 ? number : null;
}

export function getUpdateStatus(
  currentBuild: number | null,
  latest: AppRelease | null,
  latestRequired: AppRelease | null,
): UpdateStatus {
  if (currentBuild === null || !latest || latest.buildNumber <= currentBuild) return CURRENT;
  const isRequired = latestRequired !== null && latestRequired.buildNumber > currentBuild;
  return { kind: isRequired ? "required" : "available", release: latest };
}

export function isBannerVisible(status: UpdateStatus, dismissedBuild: number | null): boolean {
  return (
    status.kind === "available" &&
    (dismissedBuild === null || status.release.buildNumber > dismissedBuild)
  );
}
