import { defineConfig } from "@playwright/test";

import { findBrowser } from "./e2e/browser";

const port = 8090;

export default defineConfig({
  testDir: "e2e",
  outputDir: ".local/journeys",
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  reporter: "list",
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    trace: "retain-on-failure",
    launchOptions: { executablePath: findBrowser() },
  },
  webServer: {
    command: `tsx local/server.ts --port ${port} --memory --test --web dist/web`,
    port,
    reuseExistingServer: false,
    timeout: 120_000,
  },
});
