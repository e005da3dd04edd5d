import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { FileStore } from './FileStore.ts';

test('keeps files in its folder and never leaves it', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'site-files-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  for (const name of ['secret', 'secret.type']) writeFileSync(join(folder, name), 'secret');
  mkdirSync(join(folder, 'files'));
  await new FileStore(join(folder, 'files')).put('a/b', new Blob(['kept'], { type: 'text/plain' }));

  const store = new FileStore(join(folder, 'files'));
  expect(store.get('a/b')).toEqual({ content: new TextEncoder().encode('kept'), type: 'text/plain' });
  for (const path of ['../secret', 'a/../../secret', 'a/..\\..\\secret', '/../secret', '']) {
    expect(() => store.get(path), path).toThrow('Entity not found');
    await expect(store.put(path, new Blob()), path).rejects.toThrow('Entity not found');
  }
});
