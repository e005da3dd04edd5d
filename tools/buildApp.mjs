import { resolve } from 'node:path';
import { build } from 'vite';
import { cachedBuild } from './cachedBuild.mjs';

const INPUTS = [
  'src',
  'local/phone',
  'local/gallery',
  'local/model-viewer',
  'local/services',
  'local/sheets',
  'public',
  'index.html',
  'vite.config.ts',
  'tsconfig.json',
  'tools/buildConstants.ts',
  'tools/firstDownload.ts',
  'package-lock.json',
];

async function buildInto(outDir) {
  console.log('Building the app...');
  // Vitest sets NODE_ENV to "test", with which Vite would make a development build.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await build({ mode: 'local-server', logLevel: 'warn', build: { outDir, emptyOutDir: true, sourcemap: false } });
  if (NODE_ENV === undefined) delete process.env.NODE_ENV;
  else process.env.NODE_ENV = NODE_ENV;
}

/** Builds the app for the local server, unless the same sources have been built before, and returns the folder. */
export function buildApp() {
  return cachedBuild({ inputs: INPUTS, cache: resolve('node_modules/.cache/app'), build: buildInto });
}
