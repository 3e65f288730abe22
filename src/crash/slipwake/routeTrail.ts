import { cleanRoute } from "./cleaning";
import { toIsoTime } from "./report";
import { type Breadcrumb, LIMITS } from "./schema";

/** The last pages that the reader passed through, oldest first; never the same twice in a row. */
export function createRouteTrail(now: () => Date) {
  let trail: Breadcrumb[] = [];

  return {
    record(route: string): void {
      const clean = cleanRoute(route);
      if (!clean || clean === trail.at(-1)?.route) return;
      trail = [...trail, { route: clean, at: toIsoTime(now()) }].slice(-LIMITS.breadcrumbs);
    },
    current: (): string | null => trail.at(-1)?.route ?? null,
    snapshot: (): Breadcrumb[] => trail.map((entry) => ({ ...entry })),
  };
}

/** "/book/[workId]": the pattern of a page, never what its parameters hold. */
export function routeFromSegments(segments: readonly string[]): string {
  const shown = segments.filter(
    (segment) => segment && segment !== "index" && !/^\(.*\)$/.test(segment),
  );
  return `/${shown.join("/")}`;
}
