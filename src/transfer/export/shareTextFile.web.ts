import { downloadTextFile } from "@/ui/downloadTextFile";

import type { ShareTextFile } from "./shareTextFile";

// A browser opens its share sheet only right after a press, and gathering takes longer.
export const shareTextFile: ShareTextFile = downloadTextFile;
