import { cpSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { expect, onTestFinished, test } from 'vitest';
import { cachedBuild } from './cachedBuild.mjs';

test.each([
  ['stays until the build has ended', false],
  ['is undone before the build ends', true],
])('a build is not reused when it has read an edit that %s', async (_, isUndone) => {
  const root = mkdtempSync(`${tmpdir()}/site-builds-`);
  onTestFinished(() => rmSync(root, { recursive: true }));
  const source = `${root}/source.ts`;
  const copyInto = async (folder: string) => cpSync(source, `${folder}/built`);
  const builtBy = async (build: (folder: string) => Promise<void>) =>
    readFileSync(`${await cachedBuild({ inputs: [source], cache: `${root}/cache`, build })}/built`, 'utf8');
  writeFileSync(source, 'first');
  utimesSync(source, 0, 0);

  await builtBy(async (folder) => {
    writeFileSync(source, 'edited');
    await copyInto(folder);
    if (isUndone) writeFileSync(source, 'first');
  });
  writeFileSync(source, 'first');
  expect(await builtBy(copyInto)).toBe('first');
  expect(await builtBy(() => Promise.reject(new Error('built again')))).toBe('first');
});
