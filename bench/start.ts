import type { Browser } from "@playwright/test";

import { median } from "./measure";

const RUNS = 9;

const NOTE_FIRST_TEXT = `
  function look() {
    if (document.body?.innerText.trim()) performance.mark("first text");
    else requestAnimationFrame(look);
  }
  look();
`;

interface Start {
  /** Milliseconds until the browser shows anything of the app. */
  firstContent: number;
  /** Milliseconds until there is something to read: the first page. */
  firstPage: number;
}

/**
 * Opens each address in a browser that has never seen it. The addresses take turns, so that a busy
 * moment of the machine strikes all of them.
 */
export async function measureStarts(browser: Browser, addresses: string[]): Promise<Start[]> {
  const starts = addresses.map((): Start[] => []);
  for (let run = 0; run <= RUNS; run++) {
    for (const [index, address] of addresses.entries()) {
      const start = await measureStart(browser, address);
      // The first run only warms up.
      if (run > 0) starts[index]?.push(start);
    }
  }
  return starts.map((runs) => ({
    firstContent: median(runs.map((run) => run.firstContent)),
    firstPage: median(runs.map((run) => run.firstPage)),
  }));
}

async function measureStart(browser: Browser, address: string): Promise<Start> {
  const page = await browser.newPage();
  await page.addInitScript({ content: NOTE_FIRST_TEXT });
  await page.goto(address);
  const times = await page.waitForFunction(() => {
    const [text] = performance.getEntriesByName("first text");
    const [paint] = performance.getEntriesByName("first-contentful-paint");
    return text && paint && { firstContent: paint.startTime, firstPage: text.startTime };
  });
  const start = await times.jsonValue();
  await page.close();
  return start as Start;
}
