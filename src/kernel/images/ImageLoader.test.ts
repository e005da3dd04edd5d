import { expect, onTestFinished, test, vi } from 'vitest';
import { FileCache, type FileCacheModule } from '../downloads/FileCache';
import { ImageLoader, type ImageNode } from './ImageLoader';

const picture = (number = 0) => `${location.origin}/mark.svg?${number}`;

const load = (loader: ImageLoader, address: string) =>
  new Promise<ImageNode>((resolve) => loader.load(address, (_, node) => resolve(node)));

function countRequests(): () => number {
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send');
  onTestFinished(() => send.mockRestore());
  return () => send.mock.calls.length;
}

test('one download serves all who ask; the first four pictures answer again at once', async () => {
  const loader = new ImageLoader({ name: 'test' });
  const requests = countRequests();
  const [node, same] = await Promise.all([load(loader, picture()), load(loader, picture())]);
  expect([same === node, node.img.naturalWidth > 0, requests()]).toEqual([true, true, 1]);

  for (const number of [1, 2, 3, 4, 0, 3]) await load(loader, picture(number));
  expect(requests()).toBe(5);
  await load(loader, picture(4));
  expect(requests()).toBe(6);
});

test('a picture that failed is asked for anew', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => logged.mockRestore());
  const loader = new ImageLoader({ name: 'test' });
  const requests = countRequests();
  const missing = `${location.origin}/missing.png`;
  expect(await load(loader, missing)).toMatchObject({ error: true, message: 'something wrong when loading image...' });
  await load(loader, missing);
  expect([requests(), loader.isLoading()]).toEqual([2, false]);
});

test('the copy on the device is the first half of the progress, and the picture comes from it', async () => {
  const cacheModule = new FileCache();
  cacheModule.setMod({
    getCodes: () => ({ NOT_EXISTS: 1, UNKNOWN: 2 }),
    processUrlForStore(_, onProgress, done) {
      for (const loaded of [5, 10]) onProgress({ loaded, total: 10 });
      done(false, 0, picture());
    },
  } as FileCacheModule);
  cacheModule.enable(true);
  const loader = new ImageLoader({ name: 'test', cacheModule });
  const told: unknown[] = [];
  loader.setProcessors({ onProgress: (percent) => told.push(percent), onAllLoaded: () => told.push('all') });
  expect(await load(loader, 'https://far.test/plan.png')).toMatchObject({ error: false, src: picture() });
  expect(told).toEqual([25, 50, 100, 'all']);
});

test.each([
  ['abort', []],
  ['clean', [true]],
] as const)('after %s those who waited hear %j', async (end, expected) => {
  const loader = new ImageLoader({ name: 'test' });
  const told: boolean[] = [];
  loader.load(picture(), (error) => told.push(error));
  loader[end]();
  await load(loader, picture());
  expect(told).toEqual(expected);
});
