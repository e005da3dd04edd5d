import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const packagesIn = (lockFile) => (existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, 'utf8')).packages : {});

/**
 * Whether exactly the named packages are there: with a left-over one, a missing name would show only on the next
 * machine. Ignores optional packages, which include the binaries for other platforms.
 */
function isInstalled() {
  const installed = packagesIn('node_modules/.package-lock.json');
  const named = packagesIn('package-lock.json');
  return (
    Object.keys(installed).every((path) => path in named) &&
    Object.entries(named).every(
      ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
    )
  );
}

/** Installs what the lock file names and is not there yet, and removes what it no longer names. */
export function installPackages() {
  if (isInstalled()) return;
  console.log('Installing packages...');
  execFileSync('npm', ['install', '--include=dev', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
}
