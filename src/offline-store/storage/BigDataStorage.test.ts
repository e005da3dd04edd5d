import { expect, test, vi } from 'vitest';
import type { FileCallback } from '~/kernel/device/files/FileBackend';
import { BigDataStorageClass } from './BigDataStorage';

function open() {
  const texts = new Map<string, string>();
  const data = new BigDataStorageClass({
    read: (path, done) => (texts.has(path as string) ? done?.(false, 0, texts.get(path as string)) : done?.(true, 1)),
    write: (path: unknown, text?: unknown, done?: FileCallback) => {
      texts.set(path as string, text as string);
      done?.(false, 0);
    },
    remove: (path, done) => done?.(!texts.delete(path as string), 0),
  });
  return { texts, data };
}

test.each([
  ['a value', { a: 1 }, ['a.b.json']],
  ['a list that fits in one file', [1, 2], ['a.b.json']],
  ['a longer list', [1, 2, 3, 4, 5], ['a.b-0.json', 'a.b-1.json', 'a.b-2.json', 'a.b.json']],
])('%s comes back, and leaves nothing when it is removed', async (_, value, files) => {
  const { texts, data } = open();
  await data.writeData('a.b.json', value, 2);
  expect([...texts.keys()].sort()).toEqual(files);
  expect(await data.readData('a.b.json')).toEqual(value);
  await data.removeData('a.b.json');
  expect(texts.size).toBe(0);
});

test.each([
  ['is missing', undefined],
  ['is cut off', '{"v":11,"val":[3'],
  ['is an index', '{"v":10,"val":1}'],
])('a list of which one chunk %s is no list', async (_, chunk) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { texts, data } = open();
  await data.writeData('a.json', [1, 2, 3], 2);
  if (chunk) texts.set('a-1.json', chunk);
  else texts.delete('a-1.json');
  await expect(data.readData('a.json')).rejects.toMatchObject({ code: -20 });
  vi.restoreAllMocks();
});
