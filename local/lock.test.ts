import { spawn } from "node:child_process";
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

import { releaseLock, takeLock } from "./lock";

const name = `test-${crypto.randomUUID()}`;
const folder = join(__dirname, "../.local/locks", name);

afterAll(() => rmSync(folder, { recursive: true, force: true }));

/** As a process that was killed leaves it. */
function leaveBehind(lock: string, text: string): void {
  mkdirSync(join(folder, lock), { recursive: true });
  writeFileSync(join(folder, lock, "7"), text);
}

test.each([
  ["an earlier process with this one's number", `${process.pid} 1`],
  ["an earlier process with another's number", `${process.ppid} 1`],
  ["a process that is gone", "999999999 1"],
  ["one that was killed before it wrote anything", ""],
])("the lock of %s is taken over", (_, text) => {
  leaveBehind("old", text);
  expect(takeLock(`${name}/old`)).toBeNull();
  releaseLock(`${name}/old`);
  rmSync(join(folder, "old"), { recursive: true });
});

test("of several processes one gets a lock that was left behind, and holds it until it ends", async () => {
  const count = 100;
  for (let lock = 0; lock < count; lock++) leaveBehind(String(lock), "999999999 1");
  const startAt = Date.now() + 1500;
  const script = `
    const { takeLock } = require(${JSON.stringify(join(__dirname, "lock.ts"))});
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ${startAt} - Date.now());
    for (let lock = 0; lock < ${count}; lock++) {
      if (takeLock(${JSON.stringify(name)} + "/" + lock) === null) console.log(lock);
    }
    console.log("done");
    process.stdin.resume();`;
  const holders = Array.from({ length: 3 }, () =>
    spawn(process.execPath, ["--import", "tsx", "--eval", script], {
      stdio: ["pipe", "pipe", "inherit"],
    }),
  );
  const taken = await Promise.all(
    holders.map(async ({ stdout }) => {
      let text = "";
      for await (const chunk of stdout) {
        text += String(chunk);
        if (text.endsWith("done\n")) break;
      }
      return text.split("\n").slice(0, -2).map(Number);
    }),
  );
  expect(taken.flat().sort((one, other) => one - other)).toEqual([...Array(count).keys()]);

  const owner = takeLock(`${name}/0`);
  expect(holders.map(({ pid }) => pid)).toContain(owner);
  const holder = holders.find(({ pid }) => pid === owner);
  const end = new Promise((resolve) => holder?.on("exit", resolve));
  holder?.kill("SIGKILL");
  await end;
  expect(takeLock(`${name}/0`)).toBeNull();
  holders.forEach((one) => one.kill());
});
