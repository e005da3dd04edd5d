import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { buildConstants } from './tools/buildConstants.ts';
import { cacheDir } from './tools/cacheDir.ts';
import { cacheModules } from './tools/cacheModules.ts';
import { findChromium, TEST_ARGS } from './tools/chromium.mjs';
import { keepConnecting } from './tools/keepConnecting.ts';
import { LongestFirst } from './tools/LongestFirst.ts';
import { TestReporter } from './tools/TestReporter.ts';

/** Vitest's own `--maxWorkers` does not reach the tests that run in the browser. */
const countWorkers = (perCore: number) => Number(process.env.WORKERS) || Math.ceil(perCore * availableParallelism());

export default defineConfig({
  cacheDir: cacheDir(),
  define: buildConstants(false),
  resolve: { tsconfigPaths: true },
  test: {
    reporters: [new TestReporter()],
    silent: 'passed-only',
    // Many of these tests wait for a timer or the disk.
    maxWorkers: countWorkers(1.5),
    expect: { poll: { timeout: 30_000 } },
    // The first page waits while the packages are prepared, which takes a busy machine more than the usual minute.
    browser: { connectTimeout: 300_000 },
    // The journeys run first, and alone.
    sequence: { sequencer: LongestFirst, groupOrder: 1 },
    projects: [
      {
        extends: true,
        plugins: [cacheModules(), keepConnecting()],
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts', 'src/**/*.test.tsx', 'local/phone/**/*.test.ts'],
          setupFiles: ['src/components/theme/tokens.css', 'src/kernel/async/patience.testing.ts'],
          // Services are single instances: in a shared page the outcome would hang on the order of the files.
          isolate: true,
          testTimeout: 60_000,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            instances: [{ browser: 'chromium' }],
            provider: playwright({
              launchOptions: { executablePath: findChromium(), args: TEST_ARGS },
              contextOptions: { hasTouch: true, locale: 'en-US' },
            }),
          },
        },
      },
      { extends: true, test: { name: 'server', include: ['local/server/**/*.test.ts'], testTimeout: 60_000 } },
      { extends: true, test: { name: 'checks', include: ['tools/*.test.ts'], testTimeout: 300_000 } },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['e2e/**/*.test.ts'],
          globalSetup: 'e2e/steps/server.ts',
          setupFiles: 'e2e/steps/afterEach.ts',
          // The files that a worker runs share its browser, which keeps the app's code.
          isolate: false,
          // A journey often waits for a timer of the app, and leaves its core to others.
          maxWorkers: countWorkers(1.25),
          // Each look at a page keeps three processes busy.
          expect: { poll: { timeout: 30_000, interval: 150 } },
          // Long journeys on a busy machine; a step that hangs fails sooner, by its own limit.
          testTimeout: 480_000,
          hookTimeout: 30_000,
          sequence: { groupOrder: 0 },
        },
      },
    ],
  },
});
