// Every check of the project: those that share a machine well at the same time, then the journeys.
import { spawn } from "node:child_process";

const CHECKS = {
  Types: "npm run --silent types",
  Lint: "eslint --concurrency 3 .",
  Format: "prettier --check --log-level warn .",
  "Unused code": "knip --no-progress --no-config-hints",
  Tests: "jest",
};

void main();

async function main(): Promise<void> {
  console.log(`${Object.keys(CHECKS).join(", ")}: running, the journeys follow ...`);
  const results = await Promise.all(
    Object.entries(CHECKS).map(([name, command]) => runCheck(name, command)),
  );
  if (results.includes(false)) {
    console.error("\nSomething failed, see above. The journeys were not tried.");
    process.exit(1);
  }

  const journeys = spawn("playwright test", { shell: true, stdio: "inherit" });
  const code = await new Promise<number | null>((resolve) => journeys.on("exit", resolve));
  console.log(code === 0 ? "\nEverything passed." : "\nA journey failed, see above.");
  process.exit(code === 0 ? 0 : 1);
}

/** Shows what the command says in one piece when it is done, and whether all was well. */
async function runCheck(name: string, command: string): Promise<boolean> {
  const startedAt = Date.now();
  const check = spawn(command, { shell: true, stdio: ["ignore", "pipe", "pipe"] });
  let output = "";
  for (const stream of [check.stdout, check.stderr]) {
    stream.setEncoding("utf8").on("data", (text: string) => (output += text));
  }
  const code = await new Promise<number | null>((resolve) => check.on("close", resolve));

  const seconds = Math.round((Date.now() - startedAt) / 1000);
  console.log(`\n${code === 0 ? "✓" : "✗"} ${name} (${seconds} s)`);
  if (output.trim()) console.log(output.trim());
  return code === 0;
}
