import { spawnSync } from 'node:child_process';
import { installChromium } from './chromium.mjs';
import { installPackages } from './installPackages.mjs';

installPackages();
installChromium();
const { status } = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
