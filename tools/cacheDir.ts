import { createHash } from 'node:crypto';
import { readFileSync, readdirSync } from 'node:fs';

/**
 * The folder of Vite's prepared packages, named after what is imported and installed. When somebody installs or first
 * imports a package, runs that are under way keep their own folder instead of losing it.
 */
export function cacheDir(): string {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /\.tsx?$/.test(file));
  const packages = sources.flatMap(
    (file) => readFileSync(`src/${file}`, 'utf8').match(/(from |import\()'[^.~'][^']*'/g) ?? [],
  );
  const state = [...new Set(packages)].sort().join() + readFileSync('node_modules/.package-lock.json', 'utf8');
  return `node_modules/.vite/${createHash('sha1').update(state).digest('hex')}`;
}
