import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter } from 'node:path';

/** The headless shell comes first: without a browser's own windows, the tests take half the time. */
const PROGRAMS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'];
const INSTALL = 'apt-get update && (apt-get install -y chromium-headless-shell || apt-get install -y chromium)';

const placesOf = (program) => (process.env.PATH ?? '').split(delimiter).map((folder) => `${folder}/${program}`);

/** The browser of the tests: named in `CHROMIUM`, or found on the path. */
export const findChromium = () => process.env.CHROMIUM || PROGRAMS.flatMap(placesOf).find((file) => existsSync(file));

/**
 * Tests keep every core busy: compiling on further threads then only costs time. So does looking up the lines of a
 * stack only when they are asked for, as React does at each start: functions are then read twice.
 */
export const TEST_ARGS = [
  '--js-flags=--single-threaded --no-script-streaming --no-enable-lazy-source-positions' +
    // Most functions of a test don't run long enough to gain what it costs to optimize them.
    ' --invocation-count-for-maglev=4000 --invocation-count-for-turbofan=30000',
  // Each test has a store of its own: compiled scripts that are written there serve no other.
  '--v8-cache-options=none',
  // Fewer processes that wait for each other. The library asks for the last feature; this list replaces its own.
  '--in-process-gpu',
  '--enable-features=NetworkServiceInProcess2,CDPScreenshotNewSurface',
];

/** Installs the browser where that is allowed; elsewhere says how to. */
export function installChromium() {
  if (findChromium()) return;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium...');
    execSync(INSTALL, { stdio: ['ignore', 'ignore', 'inherit'] });
  }
  if (findChromium()) return;
  console.error(
    `The tests need Chromium. Install it with\n\n  sudo sh -c '${INSTALL}'\n\nor name one that you have: CHROMIUM=/path/to/chrome npm test`,
  );
  process.exit(1);
}
