import { createHash } from 'node:crypto';
import { readFileSync, readdirSync } from 'node:fs';

/**
 * Vite's cache of pre-bundled packages, named by a hash of what is imported and installed. Installing or first
 * importing a package then starts a new folder, instead of rewriting the one that running tests use.
 */
export function cacheDir(): string {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /\.tsx?$/.test(file));
  const packages = sources.flatMap(
    (file) => readFileSync(`src/${file}`, 'utf8').match(/(from |import\()'[^.~'][^']*'/g) ?? [],
  );
  const state = [...new Set(packages)].sort().join() + readFileSync('node_modules/.package-lock.json', 'utf8');
  return `node_modules/.vite/${createHash('sha1').update(state).digest('hex')}`;
}
