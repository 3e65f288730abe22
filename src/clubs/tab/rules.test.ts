import i18n from "@/backend/i18n";

import { chooseVisibility, isClubNameValid, isDraftBegun, NEW_CLUB } from "../clubDraft";
import { describeActivity } from "./clubActivity";

test.each([
  ["2026-03-10T23:00", "active today"],
  ["2026-03-08T23:59", "active yesterday"],
  ["2026-03-03T12:00", "active 6 days ago"],
  ["2026-03-02T12:00", "active Mar 2"],
  ["2025-12-31T12:00", "active Dec 31, 2025"],
])("a club last active at %s is %p on March 9", (lastActiveAt, text) => {
  const now = new Date("2026-03-09T00:01");
  expect(describeActivity(i18n.t, lastActiveAt, "en-US", now)).toBe(text);
});

test("a public club shows itself, unless its founder has said otherwise", () => {
  const shown = { is_listed: true, has_public_preview: true };
  expect(chooseVisibility(NEW_CLUB, "public")).toEqual({ visibility: "public", ...shown });
  const chosen = { ...NEW_CLUB, isExposureChosen: true };
  expect(chooseVisibility(chosen, "public")).toEqual({ visibility: "public" });

  expect([" ab ", " abc ", " ".repeat(5)].map(isClubNameValid)).toEqual([false, true, false]);
  expect([NEW_CLUB, { ...NEW_CLUB, name: " " }, chosen].map(isDraftBegun)).toEqual([
    false,
    false,
    true,
  ]);
});
