import { availableParallelism, totalmem } from 'node:os'
import { defineConfig } from '@playwright/test'
import { findChromium } from './tests/browser.mjs'

const port = Number(process.env.PORT ?? 4174)

// Containers often have no language. Chromium then can't give a download its Chinese name.
process.env.LC_ALL = 'C.UTF-8'

const GIB = 2 ** 30
const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
/** One worker for each core and GiB. All of them share one server, which more than 16 would only slow down. */
const workers = Math.max(1, Math.min(availableParallelism(), Math.floor(memory / GIB), 16))

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.spec.ts',
  // Workers load this file again, and find the Chromium that was installed.
  globalSetup: './tests/browser.mjs',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers,
  // One random failure in hundreds of journeys doesn't hold up a release. The report lists it as flaky: look into it.
  retries: 1,
  // On a busy machine journeys are slow, but not wrong.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  reporter: [['list']],
  use: {
    baseURL: `http://127.0.0.1:${port}`,
    launchOptions: { executablePath: findChromium() },
    viewport: { width: 390, height: 844 },
    screen: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    trace: 'on-first-retry',
  },
  webServer: {
    command: `npx vite build --mode test --logLevel warn && npx vite preview --mode test --host 127.0.0.1 --port ${port} --strictPort`,
    url: `http://127.0.0.1:${port}`,
    reuseExistingServer: false,
    // The app is built first.
    timeout: 300_000,
  },
})
