import { spawnSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome"];

/** Where Chromium is: as `CHROMIUM` says, else on PATH, else installed from Debian's packages. */
export function findBrowser(): string {
  const chosen = process.env.CHROMIUM;
  const found = chosen ? [chosen].find(isProgram) : (findOnPath() ?? installBrowser());
  if (found) return found;
  console.error(
    chosen
      ? `There is no browser at ${chosen}, where the setting CHROMIUM points.`
      : "The journeys need Chromium: install it, or set CHROMIUM to where it is, and try again.",
  );
  process.exit(1);
}

function installBrowser(): string | undefined {
  const isRoot = process.getuid?.() === 0;
  if (!isRoot || spawnSync("apt-get", ["--version"]).status !== 0) return undefined;
  console.log("Installing Chromium for the journeys ...");
  for (const task of [["update"], ["install", "-y", "chromium"]]) {
    spawnSync("apt-get", ["-qq", ...task], { stdio: ["ignore", "ignore", "inherit"] });
  }
  return findOnPath();
}

function findOnPath(): string | undefined {
  const folders: string[] = (process.env.PATH ?? "").split(delimiter);
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram);
}

function isProgram(file: string): boolean {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
