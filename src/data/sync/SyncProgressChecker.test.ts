import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SyncProgressChecker } from './SyncProgressChecker';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const lose = (bus: EventBus, isPaused = false) => bus.trig(OnlineCheckEvents.offline, isPaused);
const regain = (bus: EventBus) => bus.trig(OnlineCheckEvents.online);

test.each<[string, (checker: SyncProgressChecker, bus: EventBus) => unknown, string | undefined, missing?: string[]]>([
  ['a complete copy is settled without a word', (checker) => checker.settle(), undefined],
  [
    'both servers have to be done',
    (checker) => (checker.onSyncStart('a'), checker.onSyncStart('b'), checker.onSyncDone('a')),
    'process',
  ],
  ['when they are, the user is told', (checker) => (checker.onSyncStart('a'), checker.onSyncDone('a')), 'done'],
  [
    'a download that has given up is not called complete',
    (checker) => (checker.onSyncStart('a'), checker.onSyncDone('a', false)),
    undefined,
  ],
  ['a lost connection interrupts a download', (checker, bus) => (checker.onSyncStart('a'), lose(bus)), 'fail'],
  ['the background interrupts nothing', (checker, bus) => (checker.onSyncStart('a'), lose(bus, true)), 'process'],
  [
    'a complete copy is never covered',
    (checker, bus) => (checker.settle(), lose(bus), regain(bus), lose(bus)),
    'offline',
  ],
  ['nor while news is written into it', (checker, bus) => (checker.onSyncStart('a'), lose(bus)), 'offline', []],
  ['nor is one that lacks the boards only', (checker) => checker.onOfflineStart(), 'fail', ['checkboard']],
  [
    'nor by what a new feature downloads',
    (checker, bus) => (checker.settle(), checker.onSyncStart('a'), lose(bus)),
    'fail',
    ['checkboard'],
  ],
  [
    'of which the user is told for a moment',
    (checker) => (checker.onOfflineStart(), vi.advanceTimersByTime(10_000)),
    'offline',
    ['checkboard'],
  ],
  ['the connection is back', (checker, bus) => (checker.onOfflineStart(), regain(bus)), undefined],
  [
    'work that begins while the end of the former is shown keeps its bar',
    (checker) => (
      checker.onSyncStart('a'),
      checker.onSyncDone('a'),
      checker.onSyncStart('b'),
      vi.advanceTimersByTime(5000)
    ),
    'process',
  ],
])('%s', (_, act, bar, missing = ['project']) => {
  const bus = new EventBus('progress-test');
  const checker = new SyncProgressChecker(bus, () => missing);
  checker.install();
  act(checker, bus);
  expect([checker.bar, checker.isFailureShown]).toEqual([bar, bar === 'fail' && missing.includes('project')]);
});
