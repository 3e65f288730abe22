import type { Page, Request } from "@playwright/test";

import { address } from "../e2e/settings";

/** After so many milliseconds without a request a page has all that it needs. */
const QUIET = 500;

interface Watched {
  /** Requests to the backend until `act` was done, and until nothing more was asked. */
  countBefore: number;
  count: number;
  /** Milliseconds until the last answer. */
  time: number;
}

/** What a page asks of the backend when something is done. */
export async function watchRequests(page: Page, act: () => Promise<unknown>): Promise<Watched> {
  const running = new Set<Request>();
  const startedAt = performance.now();
  let count = 0;
  let lastAnswerAt = startedAt;

  const onRequest = (request: Request) => {
    const isData = /^\/(rest|auth|functions)\//.test(request.url().slice(address.length));
    if (!isData || request.method() === "OPTIONS") return;
    running.add(request);
    count++;
  };
  const onEnd = (request: Request) => {
    if (running.delete(request)) lastAnswerAt = performance.now();
  };
  page.on("request", onRequest);
  page.on("requestfinished", onEnd);
  page.on("requestfailed", onEnd);
  await act();
  const countBefore = count;
  while (running.size > 0 || performance.now() - lastAnswerAt < QUIET) {
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
  page.off("request", onRequest);
  page.off("requestfinished", onEnd);
  page.off("requestfailed", onEnd);
  return { countBefore, count, time: lastAnswerAt - startedAt };
}
