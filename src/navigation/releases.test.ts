import { getUpdateStatus, isBannerVisible, parseBuildNumber } from "./releases";

const release = (buildNumber: number) => ({ buildNumber, downloadUrl: "https://example.com" });

test.each([
  // running, newest, newest required
  [10, 12, 11, "required"],
  [11, 12, 11, "available"],
  [10, 12, 9, "available"],
  [10, 12, null, "available"],
  [12, 12, 12, "current"],
  [10, null, null, "current"],
  [null, 12, 12, "current"],
])("build %s with release %s, required %s, is %s", (running, latest, required, kind) => {
  const status = getUpdateStatus(
    running,
    latest === null ? null : release(latest),
    required === null ? null : release(required),
  );
  expect(status.kind).toBe(kind);
});

test("a dismissed banner comes back with the next release", () => {
  const status = { kind: "available", release: release(12) } as const;
  expect(isBannerVisible(status, 12)).toBe(false);
  expect(isBannerVisible(status, 11)).toBe(true);
  expect(isBannerVisible({ kind: "required", release: release(12) }, null)).toBe(false);
});

test("a build number is a whole number above 0", () => {
  expect(["007", "12", "0", "12a", "1.2", "", "99999999999999999"].map(parseBuildNumber)).toEqual([
    7,
    12,
    ...Array<null>(5).fill(null),
  ]);
});
