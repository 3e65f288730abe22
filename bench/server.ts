import { spawn } from "node:child_process";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";

import { address, serverCommand } from "../e2e/settings";
import { send } from "../local/http";
import { answerWeb } from "../local/web";

/** A backend in memory that ends with this process. */
export async function startBackend(): Promise<void> {
  const server = spawn(`exec ${serverCommand}`, {
    shell: true,
    stdio: ["pipe", "ignore", "inherit"],
  });
  while (!(await isReady())) {
    if (server.exitCode !== null) throw new Error("The backend did not start.");
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

async function isReady(): Promise<boolean> {
  return fetch(`${address}/local/test/ready`).then(
    (response) => response.ok,
    () => false,
  );
}

/** Serves a built web app and gives its address. */
export async function serveFolder(folder: string): Promise<string> {
  const server = createServer((incoming, outgoing) => {
    const path = (incoming.url ?? "/").slice(1);
    void answerWeb(folder, path).then((response) => send(response, incoming, outgoing));
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}
