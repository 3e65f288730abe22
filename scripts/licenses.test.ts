import { readFileSync } from "node:fs";

import { describeLicenses, LICENSES_FILE } from "./licenses";

test("the app shows the licences of the packages it is made of", () => {
  const isCurrent = readFileSync(LICENSES_FILE, "utf8") === describeLicenses();
  if (!isCurrent) throw new Error("They have changed: run `npm run licenses:write`.");
});
