import { beforeEach, expect, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { FolderBrowser } from './FolderBrowser';
import { Lotsia, parseSearch } from './Lotsia';
import { PdmRequestUtils } from './PdmRequestUtils';

type Step = (browser: FolderBrowser) => Promise<void>;

const open =
  (name: string): Step =>
  (browser) =>
    browser.open(browser.entries.find((entry) => entry.name === name)!.open!);
const search =
  (text: string): Step =>
  (browser) =>
    browser.search(text);
const back: Step = (browser) => browser.back();
const endSearch: Step = (browser) => browser.endSearch();

/** Each request, as a few words. */
const asked: string[] = [];

beforeEach(() => {
  asked.length = 0;
  vi.spyOn(PdmRequestUtils, 'get').mockImplementation((path, query) => {
    asked.push([path.at(-1), query?.text].filter(Boolean).join(' '));
    const rows = path.at(-1) === 'filials' ? [{ name: 'Moscow', code: 'M' }] : [{ id: 'p', name: 'Project' }];
    return Promise.resolve(rows as never);
  });
  vi.spyOn(PdmRequestUtils, 'post').mockImplementation((_, body) => {
    const { documentId, isDocumentation } = body as { documentId: string | null; isDocumentation: boolean };
    asked.push(`${documentId ?? 'top'}${isDocumentation ? ' as documentation' : ''}`);
    const childObjects = ['A', 'B'].map((name) => ({ id: name.toLowerCase(), name }));
    const nodes = documentId ? [{ id: documentId, name: 'self', childObjects, documents: [] }] : childObjects;
    return Promise.resolve(nodes as never);
  });
});

test.each<[string, Step[], string[], string | undefined]>([
  ['from a folder to the one above it', [open('A'), open('B'), back], ['a', 'b', 'a'], 'A'],
  ['from the first folder to the filial', [open('A'), back], ['a', 'top'], 'lotsia.filials'],
  ['from the filial to all filials', [back], ['filials'], undefined],
  [
    'from a found project to the results',
    [search('x'), open('Project'), back],
    ['search x', 'p as documentation', 'search x'],
    undefined,
  ],
  [
    'below a found project, to its documentation',
    [search('x'), open('Project'), open('A'), back],
    ['search x', 'p as documentation', 'a', 'p as documentation'],
    'Project',
  ],
  [
    'a cleared search leads to where it was begun',
    [open('A'), search('x'), open('Project'), search('y'), endSearch],
    ['a', 'search x', 'p as documentation', 'search y', 'a'],
    'A',
  ],
  ['a search cleared in the filial', [search('x'), endSearch], ['search x', 'top'], 'lotsia.filials'],
])('the way back: %s', async (_, steps, requests, wayBack) => {
  const browser = new FolderBrowser(() => {});
  await browser.start(Lotsia.top());
  await open('Moscow')(browser);
  asked.length = 0;
  for (const step of steps) await step(browser);
  expect(asked).toEqual(requests);
  expect(browser.folder?.wayBack).toBe(wayBack);
});

test('after a failure or a later tap, the entries and the way back still belong together', async () => {
  const browser = new FolderBrowser(() => {});
  const folder = (wayBack: string, read: () => Promise<never[]>) => ({ wayBack, read });
  await browser.start(folder('top', async () => []));
  await expect(browser.open(folder('broken', () => Promise.reject(new Error('away'))))).rejects.toThrow('away');
  expect(browser.folder?.wayBack).toBe('top');
  let answer!: (entries: never[]) => void;
  const late = browser.open(folder('late', () => new Promise((resolve) => (answer = resolve))));
  await browser.open(folder('newer', async () => []));
  answer([]);
  await late;
  expect([browser.folder?.wayBack, browser.isLoading]).toEqual(['newer', false]);
});

test('a failed search shows nothing, least of all the folder in which it was begun; its end leads back there', async () => {
  const browser = new FolderBrowser(() => {});
  const found = { isSearch: true, read: vi.fn().mockRejectedValueOnce(new Error('away')).mockResolvedValue([]) };
  await browser.start({ read: async () => [{ id: 'a', name: 'A' }], search: () => found });
  await expect(browser.search('x')).rejects.toThrow('away');
  expect(browser.hasFailed).toBe(true);
  await browser.reload();
  expect([browser.hasFailed, browser.entries]).toEqual([false, []]);
  found.read.mockRejectedValueOnce(new Error('away'));
  await expect(browser.search('y')).rejects.toThrow('away');
  await browser.endSearch();
  expect([browser.hasFailed, browser.entries.length]).toEqual([false, 1]);
});

test.each([
  ['en', 'Customer: Riverside. GIP: Young', { customer: 'riverside', gip: 'young' }],
  ['ru', 'Код объекта: 24-017', { code: '24-017' }],
  ['ru', 'Жилой дом', { text: 'жилой дом' }],
] as const)('a search text with labels: %s %s', (language, text, parsed) => {
  speakInTests(language);
  expect(parseSearch(text)).toEqual(parsed);
});
