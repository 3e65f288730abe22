import type { Locator, Page } from "@playwright/test";

import { watchRequests } from "../bench/requests";
import { findShown, type Gesture } from "./gestures";

/** Some gestures, and the name of what shows that they worked. */
export interface Step {
  does: Gesture[];
  shows: string | RegExp;
}

export interface Notes {
  troubles: string[];
  /** The messages after each failure or, without any, the beginning of the page. */
  saw: string[];
}

/** Longer than the latest answer takes, on a busy machine too. */
const PATIENCE = 30_000;
/** Words of programs, such as the page of a gateway or the name of an error. */
const TECHNICAL = /<\w+>|JWT|JSON|fetch|\w_\w|Error\b|violates|undefined|timed? ?out/;

/** The step of a reader who slips in what they write. */
export function withSlips({ does, shows }: Step): Step {
  return {
    does: does.map((gesture) => gesture.slip ?? gesture),
    shows: does.find(({ typed }) => typed === shows)?.slip?.typed ?? shows,
  };
}

/**
 * Does the step as a reader who wants it done: what fails is tried again, and at last after a
 * reload. A failure that is told and ends with the second try is no trouble. Says whether it worked.
 */
export async function persist(
  page: Page,
  step: Step,
  { troubles, saw }: Notes,
  firstTry = step,
): Promise<boolean> {
  const typed: Gesture[] = [];
  await act(page, firstTry, firstTry.does, typed);
  const message = await findFailure(page, firstTry);
  if (message === null) return true;

  saw.push(message || (await readPage(page)));
  if (!message) troubles.push("nothing was said");
  if (TECHNICAL.test(message)) troubles.push("technical text");
  const lost = await listLostTexts(page, typed);
  if (await loadAgain(page, step)) return true;
  for (const text of lost) troubles.push(`"${text}" was gone`);
  if (await repeat(page, step)) return true;

  saw.push((await findFailure(page, step)) || (await readPage(page)));
  await reload(page, step);
  const isMended = (await loadAgain(page, step)) || (await repeat(page, step));
  troubles.push(isMended ? "only a reload helped" : "nothing helped");
  return isMended;
}

async function act(
  page: Page,
  { shows }: Step,
  gestures: Gesture[],
  typed: Gesture[] = [],
): Promise<void> {
  await settle(page, async () => {
    for (const gesture of gestures) {
      const control = gesture.find(page);
      await control.or(findMessages(page)).first().waitFor();
      // What couldn't be loaded has no controls.
      await control.waitFor({ timeout: PATIENCE / 3 });
      await gesture.act(control, page);
      if (gesture.typed) typed.push(gesture);
    }
    await findEnd(page, shows).waitFor();
  });
}

async function reload(page: Page, { does, shows }: Step): Promise<void> {
  await settle(page, async () => {
    await page.reload();
    await does
      .reduce((found, { find }) => found.or(find(page)), findEnd(page, shows))
      .first()
      .waitFor();
  });
}

/** Until nothing more is asked. Where something is missing, what is shown then tells the rest. */
async function settle(page: Page, work: () => Promise<void>): Promise<void> {
  page.setDefaultTimeout(PATIENCE);
  await watchRequests(page, async () => {
    await isInTime(work());
    // What was pressed last may be sent a moment later.
    await page.waitForTimeout(500);
  });
}

/** Null when the step is done and nothing says otherwise; else the messages that are shown. */
async function findFailure(page: Page, { shows }: Step): Promise<string | null> {
  // An older message may have gone while the page was still about to change.
  await isInTime(findEnd(page, shows).waitFor());
  const messages = await findMessages(page).allInnerTexts();
  const isDone = messages.length === 0 && (await findShown(page, shows).isVisible());
  return isDone ? null : messages.join(" · ");
}

/** What tells that the step is done, or why it isn't. */
function findEnd(page: Page, shows: Step["shows"]): Locator {
  return findShown(page, shows).or(findMessages(page)).first();
}

function findMessages(page: Page): Locator {
  return page.getByRole("alert").filter({ visible: true, hasText: /\S/ });
}

/** Whether the step was done after all, and only couldn't be shown. */
async function loadAgain(page: Page, step: Step): Promise<boolean> {
  const retry = findShown(page, "Try again");
  if (await retry.isVisible()) await settle(page, () => retry.click());
  return (await findFailure(page, step)) === null;
}

/** Goes on from the first control in reach, such as the field of a form that is still open. */
async function repeat(page: Page, step: Step): Promise<boolean> {
  await act(page, step, await listGesturesInReach(page, step));
  return (await findFailure(page, step)) === null;
}

async function listGesturesInReach(page: Page, { does }: Step): Promise<Gesture[]> {
  const deadline = Date.now() + PATIENCE;
  while (does.length > 0 && Date.now() < deadline) {
    for (const [index, { find }] of does.entries()) {
      const reached = find(page).click({ trial: true, timeout: PATIENCE / 10 });
      if (await isInTime(reached)) return does.slice(index);
    }
  }
  return [];
}

async function isInTime(work: Promise<unknown>): Promise<boolean> {
  try {
    await work;
    return true;
  } catch (error) {
    if (error instanceof Error && error.name === "TimeoutError") return false;
    throw error;
  }
}

async function listLostTexts(page: Page, typed: Gesture[]): Promise<string[]> {
  const lost: string[] = [];
  for (const { find, typed: text = "" } of typed) {
    const field = find(page);
    if ((await field.isVisible()) && (await field.inputValue()) !== text) lost.push(text);
  }
  return lost;
}

async function readPage(page: Page): Promise<string> {
  const text = await page.locator("body").innerText();
  return text.replace(/\s+/g, " ").trim().slice(0, 100) || "an empty page";
}
