import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { FileStore } from './FileStore.ts';

test('keeps files in its folder and never leaves it', () => {
  const folder = mkdtempSync(join(tmpdir(), 'site-files-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  for (const name of ['secret', 'secret.type']) writeFileSync(join(folder, name), 'secret');
  mkdirSync(join(folder, 'files'));
  const file = { content: new TextEncoder().encode('kept'), type: 'text/plain', name: 'Акт.txt' };
  new FileStore(join(folder, 'files')).put('a/b', file);

  const store = new FileStore(join(folder, 'files'));
  expect(store.get('a/b')).toEqual(file);
  for (const path of ['../secret', 'a/../../secret', 'a/..\\..\\secret', '/../secret', '']) {
    expect(() => store.get(path), path).toThrow('Entity not found');
    expect(() => store.put(path, file), path).toThrow('Entity not found');
  }
});
