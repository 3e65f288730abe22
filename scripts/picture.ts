// Takes the README's picture of the app that `npm start` serves:  npx tsx scripts/picture.ts
import { type Browser, chromium, type Page } from "@playwright/test";

import { signIn } from "../e2e/app";
import { findBrowser } from "../e2e/browser";

const app = "http://localhost:8081";
const size = { width: 390, height: 780 };

void main();

async function main(): Promise<void> {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage({ viewport: size, deviceScaleFactor: 2 });
  await page.goto(app);
  await signIn(page, "ada", "reading-lamp");
  const book = page.getByRole("button", { name: /^Rebecca/ });
  await book.waitFor();
  const books = await takeView(page);
  await book.click();
  await page.getByRole("heading", { name: "Rebecca" }).waitFor();
  await joinViews(browser, [books, await takeView(page)]);
  await browser.close();
}

async function takeView(page: Page): Promise<string> {
  // The covers arrive and fade in.
  await page.waitForTimeout(2000);
  return (await page.screenshot()).toString("base64");
}

async function joinViews(browser: Browser, views: string[]): Promise<void> {
  const page = await browser.newPage({ deviceScaleFactor: 2 });
  const images = views.map(
    (view) => `<img src="data:image/png;base64,${view}" width="${size.width}">`,
  );
  await page.setContent(
    `<style>main { display: inline-flex; gap: 24px } img { border-radius: 24px }</style>
     <main>${images.join("")}</main>`,
  );
  await page.locator("main").screenshot({ path: "docs/quillmere.png", omitBackground: true });
}
