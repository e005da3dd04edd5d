import { createHash } from 'node:crypto';
import { existsSync, readFileSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';
import { resolve } from 'node:path';
import { build } from 'vite';

const BUILDS = resolve('node_modules/.cache/app');
const INPUTS = [
  'src',
  'local/phone',
  'local/gallery',
  'local/sheets',
  'public',
  'index.html',
  'vite.config.ts',
  'tools/firstDownload.ts',
  'package-lock.json',
];
const KEPT_MS = 60 * 60 * 1000;

const filesIn = (path) =>
  statSync(path, { throwIfNoEntry: false })?.isDirectory()
    ? readdirSync(path, { recursive: true, encoding: 'utf8' }).map((file) => `${path}/${file}`)
    : [path];

function hashOfInputs() {
  const hash = createHash('sha1');
  for (const file of INPUTS.flatMap(filesIn)) {
    if (/\.test(ing)?\.tsx?$/.test(file) || !statSync(file, { throwIfNoEntry: false })?.isFile()) continue;
    hash.update(file).update(readFileSync(file));
  }
  return hash.digest('hex').slice(0, 12);
}

async function buildInto(folder) {
  const unfinished = `${folder}-${process.pid}`;
  // Whoever asks for a build runs in another mode, which Vite would take over.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await build({
    mode: 'local-server',
    logLevel: 'warn',
    build: { outDir: unfinished, emptyOutDir: true, sourcemap: false },
  });
  if (NODE_ENV === undefined) delete process.env.NODE_ENV;
  else process.env.NODE_ENV = NODE_ENV;
  try {
    renameSync(unfinished, folder);
  } catch (error) {
    if (!existsSync(folder)) throw error;
    rmSync(unfinished, { recursive: true }); // another process has just built the same
  }
}

/** Marks the folder as used for as long as this process runs, and removes those that nobody uses. */
function keep(folder) {
  const touch = () => utimesSync(folder, new Date(), new Date());
  touch();
  setInterval(touch, KEPT_MS / 4).unref();
  for (const other of readdirSync(BUILDS).map((name) => `${BUILDS}/${name}`)) {
    const usedAt = statSync(other, { throwIfNoEntry: false })?.mtimeMs ?? 0;
    if (Date.now() - usedAt > KEPT_MS) rmSync(other, { recursive: true, force: true });
  }
}

/**
 * Builds the app for the local server unless these very sources have been built before, and returns the folder. Each state
 * of the sources has a folder of its own: a build takes nothing away from the servers and tests that run beside it.
 *
 * @returns {Promise<string>}
 */
export async function buildApp() {
  const folder = `${BUILDS}/${hashOfInputs()}`;
  if (!existsSync(folder)) await buildInto(folder);
  keep(folder);
  return folder;
}
