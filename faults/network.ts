import type { Page, Request, Route } from "@playwright/test";

import { address } from "../e2e/settings";

/** What can happen to a request. */
export const FAULTS = {
  "connection lost": (route) => route.abort("connectionfailed"),
  "gateway's page": sendGatewayPage,
  // The backend has done it, but took longer than the gateway waits.
  "gateway gave up": async (route) => {
    await route.fetch();
    await sendGatewayPage(route);
  },
  "3 s late": async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 3000));
    await route.continue();
  },
  "sent twice": async (route) => {
    await route.fetch();
    await route.fulfill({ response: await route.fetch() });
  },
  "answer lost": loseAnswer,
  // The reader has slipped in what they wrote, and corrects it before they try again.
  "answer lost, text corrected": loseAnswer,
  "token refused": (route) =>
    route.fulfill({
      status: 401,
      headers: { "access-control-allow-origin": "*" },
      json: { code: "PGRST303", message: "JWT expired" },
    }),
} satisfies Record<string, (route: Route) => Promise<void>>;

function sendGatewayPage(route: Route): Promise<void> {
  return route.fulfill({
    status: 502,
    contentType: "text/html",
    headers: { "access-control-allow-origin": "*" },
    body: "<html><body><h1>502 Bad Gateway</h1></body></html>",
  });
}

async function loseAnswer(route: Route): Promise<void> {
  await route.fetch();
  await route.abort("connectionreset");
}

export type Fault = keyof typeof FAULTS;

/** A request by its place in the flow, since the same may be sent several times. */
export interface Target {
  name: string;
  count: number;
  /** The step that it belongs to, if the reader writes something there. */
  written: number | null;
}

export interface Aim {
  target: Target;
  fault: Fault;
}

/** The requests of a page to the backend. The one that is aimed at meets the fault. */
export class Network {
  readonly seen: Target[] = [];
  written: number | null = null;

  constructor(private readonly aim: Aim | null) {}

  async watch(page: Page): Promise<void> {
    const isData = (url: URL) =>
      url.origin === address && /^\/(rest|auth|functions|storage)\//.test(url.pathname);
    await page.route(isData, (route) => this.pass(route));
  }

  private async pass(route: Route): Promise<void> {
    const name = nameOf(route.request());
    const count = 1 + this.seen.filter((one) => one.name === name).length;
    this.seen.push({ name, count, written: this.written });
    const { target, fault } = this.aim ?? {};
    const isHit = target?.name === name && target.count === count;
    // The page may be gone by the time that its request goes on.
    await (isHit && fault ? FAULTS[fault](route) : route.continue()).catch(() => undefined);
  }
}

/** Without what differs from run to run. */
function nameOf(request: Request): string {
  const path = new URL(request.url()).pathname
    .replace(/^\/(rest|auth|functions|storage)\/v1\//, "")
    .replace(/[0-9a-f]{8}-[0-9a-f-]{27}/g, "<id>")
    .replace(/\d{10,}/g, "<time>");
  return `${request.method()} ${path}`;
}

/** Reads do no harm when they arrive late or twice, and their failures are all shown alike. */
export function listFaults({ name, count, written }: Target): Fault[] {
  const isRead = /^(GET|HEAD) |^POST rpc\/(get|search|count|is)_|\/read$/.test(name);
  if (!isRead) {
    const faults = Object.keys(FAULTS) as Fault[];
    return faults.filter((fault) => written !== null || fault !== "answer lost, text corrected");
  }
  // The second is the refresh after a change.
  const faults: Fault[][] = [["gateway's page"], ["connection lost"]];
  return faults[count - 1] ?? [];
}
