import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TrackmanClass } from './Trackman';
import type { TrackerSettings, UsageRecord } from './usageTransports';

const SETTINGS = { enable: true, transport: 'test', key: 'first' };
const EVENT = { category: 'psd', action: 'upload-start' };

function setUp(trackman: TrackerSettings | undefined) {
  const config = { trackman };
  const sent: [key: string | undefined, records: readonly UsageRecord[]][] = [];
  const tracker = new TrackmanClass(config, { test: ({ key }, records) => void sent.push([key, records]) });
  return { config, sent, tracker };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ['no settings', undefined],
  ['no key', { ...SETTINGS, key: '' }],
  ['a tracker that is switched off', { ...SETTINGS, enable: false }],
  ['a transport that the app does not have', { ...SETTINGS, transport: 'ga' }],
])('nothing is sent with %s', (_, settings) => {
  const { sent, tracker } = setUp(settings);
  tracker.event(EVENT);
  vi.runAllTimers();
  expect(sent).toEqual([]);
});

test('records leave together, each with the values and for the service of its own moment', () => {
  const { config, sent, tracker } = setUp(SETTINGS);
  tracker.set('dimension1', 'ann@example.com');
  tracker.event(EVENT);
  tracker.set({ label: 'dimension1', value: 'anonymous' });
  tracker.changePage({ pageId: 'login' });
  config.trackman = { ...SETTINGS, key: 'second' };
  tracker.event(EVENT);
  vi.runAllTimers();
  expect(sent).toEqual([
    [
      'first',
      [
        { type: 'event', ...EVENT, dimension1: 'ann@example.com' },
        { type: 'page', pageId: 'login', dimension1: 'anonymous' },
      ],
    ],
    ['second', [{ type: 'event', ...EVENT, dimension1: 'anonymous' }]],
  ]);
});

test('a token in an address that an error text quotes is left out', () => {
  const { sent, tracker } = setUp(SETTINGS);
  tracker.event({ ...EVENT, label: '{"m":"cannot open /file?accessToken=a.b-c&id=7"}' });
  vi.runAllTimers();
  expect(sent[0]![1]).toMatchObject([{ label: '{"m":"cannot open /file?accessToken=...&id=7"}' }]);
});

test('a page that closes sends the rest, and no request is too large to outlive it', () => {
  const { sent, tracker } = setUp(SETTINGS);
  tracker.install();
  for (let count = 0; count < 100; count++) tracker.event({ ...EVENT, label: 'я'.repeat(5000) });
  dispatchEvent(new Event('pagehide'));
  expect(sent.flatMap(([, records]) => records)).toHaveLength(100);
  expect(Math.max(...sent.map((request) => new Blob([JSON.stringify(request)]).size))).toBeLessThan(64_000);
});
