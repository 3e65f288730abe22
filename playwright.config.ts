import { defineConfig } from "@playwright/test";

import { findBrowser } from "./e2e/browser";
import { address, serverCommand } from "./e2e/settings";

const webFolder = ".local/journeys/web";

export default defineConfig({
  testDir: "e2e",
  outputDir: ".local/journeys/results",
  fullyParallel: true,
  workers: "50%",
  forbidOnly: Boolean(process.env.CI),
  reporter: "list",
  timeout: 120_000,
  expect: { timeout: 20_000 },
  use: {
    baseURL: address,
    viewport: { width: 390, height: 844 },
    trace: "retain-on-failure",
    actionTimeout: 15_000,
    launchOptions: { executablePath: findBrowser() },
  },
  webServer: {
    command: `tsx scripts/buildWeb.ts ${webFolder} && ${serverCommand} --web ${webFolder}`,
    url: `${address}/local/test/ready`,
    timeout: 300_000,
  },
});
