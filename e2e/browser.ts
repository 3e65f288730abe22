import { execFileSync, spawnSync } from "node:child_process";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome"];

/** Where Chromium is: as `CHROMIUM` says, else on PATH, else installed from Debian's packages. */
export function findBrowser(): string {
  const found = process.env.CHROMIUM ?? findOnPath();
  if (found) return found;

  if (process.getuid?.() === 0 && spawnSync("apt-get", ["--version"]).status === 0) {
    console.log("Installing Chromium for the browser journeys ...");
    execFileSync("apt-get", ["update", "-qq"], { stdio: "inherit" });
    execFileSync("apt-get", ["install", "-y", "-qq", "chromium"], { stdio: "inherit" });
    const installed = findOnPath();
    if (installed) return installed;
  }
  throw new Error(
    "The browser journeys need Chromium: install it, or set CHROMIUM to where it is, and try again.",
  );
}

function findOnPath(): string | undefined {
  for (const name of NAMES) {
    const which = spawnSync("which", [name], { encoding: "utf8" });
    if (which.status === 0) return which.stdout.trim();
  }
  return undefined;
}
