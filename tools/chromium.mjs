import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter } from 'node:path';

/** The headless shell comes first: without a browser's own windows, the tests take half the time. */
const PROGRAMS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'];
const INSTALL = 'apt-get update && (apt-get install -y chromium-headless-shell || apt-get install -y chromium)';

const placesOf = (program) => (process.env.PATH ?? '').split(delimiter).map((folder) => `${folder}/${program}`);

/** The browser of the tests: named in `CHROMIUM`, or found on the path. */
export const findChromium = () => process.env.CHROMIUM || PROGRAMS.flatMap(placesOf).find((file) => existsSync(file));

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
