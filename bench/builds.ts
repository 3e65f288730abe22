import { execFileSync } from "node:child_process";
import { readdirSync, statSync } from "node:fs";
import { join, resolve } from "node:path";

const folder = resolve(".local/bench");

export const BUILDS = {
  web: join(folder, "web"),
  phone: join(folder, "phone"),
  /** An Expo app that shows one word, built in the same way. */
  emptyWeb: join(folder, "emptyWeb"),
  emptyPhone: join(folder, "emptyPhone"),
};

export function buildAll(): void {
  run("tsx", ["scripts/buildWeb.ts", BUILDS.web]);
  run("expo", ["export", "--platform", "android", "--output-dir", BUILDS.phone]);
  const empty = join(__dirname, "empty");
  run("expo", ["export", "--platform", "web", "--output-dir", BUILDS.emptyWeb], empty);
  run("expo", ["export", "--platform", "android", "--output-dir", BUILDS.emptyPhone], empty);
}

function run(command: string, options: string[], cwd?: string): void {
  execFileSync(command, options, { cwd, stdio: ["ignore", "ignore", "inherit"] });
}

/** Bytes of code that the app loads. */
export function sizeOfCode(build: string): number {
  return readdirSync(build, { recursive: true, encoding: "utf8" })
    .filter((file) => /\.(js|hbc)$/.test(file))
    .reduce((bytes, file) => bytes + statSync(join(build, file)).size, 0);
}
