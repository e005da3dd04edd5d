/*
 * Runs `getJSON` against a fake device cache and canned server answers. Each case checks three
 * things together: what `onComplete` is told, how many requests reach the server, and what the
 * cache holds afterwards. The last test covers a cache that is switched off.
 */
import { expect, test } from 'vitest';
import { DownloadFailure } from '~/kernel/downloads/download';
import { FileCache, type FileCacheModule } from '~/kernel/downloads/FileCache';
import { startSheetEngine } from './testSheet.testing';

/**
 * Stands for a copy that exists but fails to read: `getFile` then reports code 2, not the 1 of a
 * missing file.
 */
const UNREADABLE = Symbol('unreadable');

/**
 * `kept` is shared with the fake module, so a test sees there what `saveDataToFile` has written.
 */
function makeCache(copy: string | symbol | undefined, isEnabled = true) {
  const kept = { copy };
  const cache = new FileCache();
  cache.setMod({
    getCodes: () => ({ NOT_EXISTS: 1, UNKNOWN: 2 }),
    getFile: (_, done) => (typeof kept.copy === 'string' ? done(false, 0, kept.copy) : done(true, kept.copy ? 2 : 1)),
    saveDataToFile: (_, text) => void (kept.copy = text),
  } as FileCacheModule);
  cache.enable(isEnabled);
  return { cache, kept };
}

// Rows with code 0 must all yield `[1]`, since the expectation below is fixed to that value. Rows
// with code 102 make one request despite `resend: 3`, because only failed downloads are repeated,
// not unusable content.
test.each<[string, string | symbol | undefined, unknown, code: number, requests: number, keeps: unknown]>([
  ['a new file is kept', undefined, '[1]', 0, 1, '[1]'],
  ['a copy spares the request', '[1]', '[2]', 0, 0, '[1]'],
  ['a copy that is cut off is replaced', '[1', '[1]', 0, 1, '[1]'],
  ['so is one that cannot be read', UNREADABLE, '[1]', 0, 1, '[1]'],
  ['and one that holds a message', '{"error":503}', '[1]', 0, 1, '[1]'],
  ['a refusal is tried three times', undefined, new DownloadFailure('status 503'), 103, 3, undefined],
  ['so is silence', undefined, new DownloadFailure('timeout abort', true), 101, 3, undefined],
  ['a page in place of the file is not kept', undefined, '<html>Log in to use this network', 102, 1, undefined],
  ['nor is a message', undefined, '{"error":503}', 102, 1, undefined],
])('%s', async (_, copy, answer, code, requests, keeps) => {
  const { cache, kept } = makeCache(copy);
  const { engine, asked } = startSheetEngine({ file: answer }, { cache });
  const outcome = await new Promise((resolve) =>
    engine.files.getJSON({ url: 'file', resend: 3, isUsable: Array.isArray, onComplete: (...told) => resolve(told) }),
  );
  expect(outcome).toEqual([code !== 0, code, code ? expect.any(String) : [1]]);
  expect([asked.length, kept.copy]).toEqual([requests, keeps]);
});

test('a cache that is switched off is written, not read', async () => {
  const { cache, kept } = makeCache('[1]', false);
  const { engine } = startSheetEngine({ file: '[2]' }, { cache });
  const value = await new Promise((resolve) =>
    engine.files.getJSON({ url: 'file', onComplete: (...told) => resolve(told[2]) }),
  );
  expect([value, kept.copy]).toEqual([[2], '[2]']);
});
