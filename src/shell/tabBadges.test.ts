import i18n from "@/backend/i18n";

import { getBadgeText, getTabLabel } from "./tabBadges";

test.each([
  [0, undefined, "Messages"],
  [99, 99, "Messages, 99 new"],
  [1200, "99+", "Messages, 1,200 new"],
])("a tab with %p new things shows %p and is called %p", (count, badge, label) => {
  const formatNumber = (number: number) => number.toLocaleString("en-US");
  expect(getBadgeText(count)).toBe(badge);
  expect(getTabLabel(i18n.t, { title: "Messages", count, formatNumber })).toBe(label);
});
