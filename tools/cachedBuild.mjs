import { createHash, randomUUID } from 'node:crypto';
import { existsSync, readFileSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';

const KEPT_MS = 60 * 60 * 1000;

const statOf = (path) => statSync(path, { throwIfNoEntry: false });

const filesIn = (path) =>
  statOf(path)?.isDirectory()
    ? readdirSync(path, { recursive: true, encoding: 'utf8' }).map((file) => `${path}/${file}`)
    : [path];

function hashOf(inputs, describe) {
  const hash = createHash('sha1');
  for (const file of inputs.flatMap(filesIn)) {
    if (!/\.test(ing)?\.tsx?$/.test(file) && statOf(file)?.isFile()) hash.update(file).update(describe(file));
  }
  return hash.digest('hex').slice(0, 12);
}

function publish(unfinished, folder) {
  try {
    renameSync(unfinished, folder);
  } catch (error) {
    if (!existsSync(folder)) throw error;
    // Another process has just built the same sources.
    rmSync(unfinished, { recursive: true });
  }
}

/** Marks the folder as used while this process runs, removes the builds that nobody uses, and returns the folder. */
function keep(folder, cache) {
  const touch = () => utimesSync(folder, new Date(), new Date());
  touch();
  setInterval(touch, KEPT_MS / 4).unref();
  for (const other of readdirSync(cache).map((name) => `${cache}/${name}`)) {
    if (Date.now() - (statOf(other)?.mtimeMs ?? 0) > KEPT_MS) rmSync(other, { recursive: true, force: true });
  }
  return folder;
}

/**
 * Returns a folder in `cache` with the build of the inputs, and calls `build` only if there is none. The folder is
 * named by a hash of the inputs, so a new build does not disturb the servers and tests that use an older one.
 *
 * @param {{ inputs: string[], cache: string, build: (folder: string) => Promise<unknown> }} options
 * @returns {Promise<string>}
 */
export async function cachedBuild({ inputs, cache, build }) {
  // Times instead of contents: an edit that is undone before the build ends may have been built too.
  const hashOfTimes = () => hashOf(inputs, (file) => String(statOf(file)?.mtimeMs));
  const timesBefore = hashOfTimes();
  const folder = `${cache}/${hashOf(inputs, readFileSync)}`;
  if (existsSync(folder)) return keep(folder, cache);

  const unfinished = `${folder}-${randomUUID()}`;
  await build(unfinished);
  // A file was edited meanwhile, so the build may not match the hash, by which no later caller will find it.
  if (hashOfTimes() !== timesBefore) return keep(unfinished, cache);
  publish(unfinished, folder);
  return keep(folder, cache);
}
