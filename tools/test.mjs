import { spawnSync } from 'node:child_process';
import { installChromium } from './chromium.mjs';
import { installPackages } from './installPackages.mjs';

installPackages();
installChromium();
const args = process.argv.slice(2);
// A few files alone start sooner without the bundle.
if (!args.length) process.env.BUNDLE_TESTS = 'yes';
const { status } = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...args], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
