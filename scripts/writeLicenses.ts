// Writes the licences of all that goes along with the app, after its packages changed:
// `npm run licenses:write`
import { writeFileSync } from "node:fs";

import { describeLicenses, LICENSES_FILE } from "./licenses";

writeFileSync(LICENSES_FILE, describeLicenses());
