import { isDeepStrictEqual } from "node:util";

import type { Browser } from "@playwright/test";

import { skipFirstSteps } from "../e2e/app";
import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";
import { flows } from "./flows";
import { type Aim, Network, type Target } from "./network";
import { type Notes, persist, type Step, withSlips } from "./persist";

interface Outcome extends Notes {
  /** The requests of the flow, in their order. */
  seen: Target[];
}

/** Readers begin when the page is there: a menu could cover what has to be tried again. */
const arrival: Step = { does: [], shows: /\S/ };

/** Lets a new reader go through the flow, while one of its requests meets a fault. */
export async function tryFlow(
  browser: Browser,
  app: string,
  name: string,
  aim: Aim | null,
): Promise<Outcome> {
  const reader = await addReader();
  const flow = await flows[name]?.(reader);
  if (!flow) throw new Error(`There is no flow "${name}".`);

  await skipFirstSteps(reader);
  const context = await browser.newContext({
    baseURL: app,
    viewport: { width: 390, height: 844 },
    storageState: flow.isGuest ? undefined : await keepSession(app, reader),
  });
  const page = await context.newPage();
  const notes: Notes = { troubles: [], saw: [] };
  page.on("pageerror", ({ message }) => notes.troubles.push(`the page failed: ${message}`));
  try {
    const network = new Network(aim);
    await network.watch(page);
    await page.goto(flow.opens);
    for (const [index, step] of [arrival, ...flow.steps].entries()) {
      network.written = step.does.some(({ slip }) => slip) ? index : null;
      const slips = aim?.fault === "answer lost, text corrected" && aim.target.written === index;
      if (!(await persist(page, step, notes, slips ? withSlips(step) : step))) break;
      // Without a failure the slip was stored, and stays.
      if (slips && notes.saw.length === 0) return { seen: network.seen, ...notes };
    }
    const [stored] = await sql(flow.query, [reader.id]);
    if (!isDeepStrictEqual(stored, flow.holds)) {
      notes.troubles.push(`the database holds ${JSON.stringify(stored)}`);
    }
    return { seen: network.seen, ...notes };
  } catch (error) {
    notes.troubles.push(`the try itself failed: ${String(error).split("\n")[0]}`);
    return { seen: [], ...notes };
  } finally {
    await context.close();
  }
}

/** What a browser holds in which the reader has signed in: the app seals the session by itself. */
async function keepSession(app: string, { client }: Reader) {
  const { data } = await client.auth.getSession();
  const session = { name: "sb-127-auth-token", value: JSON.stringify(data.session) };
  return { cookies: [], origins: [{ origin: app, localStorage: [session] }] };
}
