// Goes through flows of the app while their requests fail in every way. It asserts nothing.
//   npm run faults [-- copies lists]
import { port } from "../e2e/settings";

import { execFileSync } from "node:child_process";
import { availableParallelism } from "node:os";

import { type Browser, chromium } from "@playwright/test";

import { serveFolder, startBackend } from "../bench/server";
import { findBrowser } from "../e2e/browser";
import { runCommand } from "../local/runCommand";
import { flows } from "./flows";
import { type Aim, listFaults } from "./network";
import type { Notes } from "./persist";
import { tryFlow } from "./tryFlow";

const webFolder = `.local/faults/${port}`;

runCommand(async () => {
  const names = process.argv.slice(2);
  // Checked before the build, so that a mistyped name fails at once.
  const unknown = names.find((name) => !flows[name]);
  if (unknown) {
    throw new Error(`There is no flow "${unknown}", only ${Object.keys(flows).join(", ")}.`);
  }

  console.log("Building the app ...");
  // Blocks until the build has ended, and throws if it fails, so the folder is complete before it
  // is served.
  execFileSync("tsx", ["scripts/buildWeb.ts", webFolder], {
    stdio: ["ignore", "ignore", "inherit"],
  });
  await startBackend();
  const app = await serveFolder(webFolder);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  // Flows take turns; only the tries within one flow run side by side.
  for (const name of names.length > 0 ? names : Object.keys(flows)) {
    await breakFlow(browser, app, name);
  }
  // Ends the process although the browser is still open.
  process.exit();
});

/**
 * The first try has no aim and records the requests of the flow. Each of them is then paired with
 * the faults that suit it, and each pair gets a try with a new reader. A flow that fails by itself
 * stops here, since its troubles would hide those of the faults.
 */
async function breakFlow(browser: Browser, app: string, name: string): Promise<void> {
  const sound = await tryFlow(browser, app, name, null);
  if (sound.troubles.length > 0) {
    console.log(`\n${name} fails without any fault: ${describe(sound)}`);
    return;
  }
  const aims = sound.seen.flatMap((target) =>
    listFaults(target).map((fault): Aim => ({ target, fault })),
  );
  const outcomes = await sideBySide(aims, (aim) => tryFlow(browser, app, name, aim));

  // Faults with the same outcome share their lines.
  const causes = new Map<string, string[]>();
  for (const [index, { target, fault }] of aims.entries()) {
    const notes = outcomes[index];
    if (!notes?.troubles.length) continue;
    const request = `${target.name}${target.count > 1 ? ` (${target.count})` : ""}`;
    const outcome = describe(notes);
    // The text of the outcome is the key, so only tries with the same troubles and the same
    // messages are grouped.
    causes.set(outcome, [...(causes.get(outcome) ?? []), `${request.padEnd(40)} ${fault}`]);
  }
  // Counts tries, not outcomes: two outcomes with 3 and 1 causes give 4.
  const troubleCount = [...causes.values()].flat().length;
  console.log(`\n${name}: ${troubleCount} of ${aims.length} faults made trouble`);
  for (const [outcome, lines] of causes) {
    console.log(`\n  ${outcome}`);
    for (const line of lines) console.log(`    ${line}`);
  }
}

function describe({ troubles, saw }: Notes): string {
  // A set keeps the order of first appearance: A, B, A is told as "A", then "B".
  const texts = [...new Set(saw)].map((text) => `"${text}"`).join(", then ");
  return `${[...new Set(troubles)].join("; ")}. The reader saw ${texts || "nothing unusual"}.`;
}

/** Half of the machine is left to others, as the other tests do. */
async function sideBySide<Item, Result>(
  items: Item[],
  work: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = [];
  // The workers share this one iterator, so each item is taken once, by whichever is free.
  const waiting = items.entries();
  // Rounded up, so 1 processor still gets a worker, and 5 get 3.
  const count = Math.ceil(availableParallelism() / 2);
  await Promise.all(
    Array.from({ length: count }, async () => {
      // Stored by index, as tries end in any order and the caller matches outcomes to aims by
      // position.
      for (const [index, item] of waiting) results[index] = await work(item);
    }),
  );
  return results;
}
