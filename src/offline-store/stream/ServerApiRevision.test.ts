import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppVersion } from '~/kernel/config/AppVersion';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ServerApiRevisionClass } from './ServerApiRevision';

const { major, minor, build } = AppVersion;
const own = `${major}.${minor}.${build}`;
/** Comes before the app's own version as a text, but is newer. */
const newer = `${major}.${minor}.1${build.replaceAll(/\d/g, '0')}`;

test.each<[string, unknown, boolean, boolean]>([
  ['names no versions', true, true, true],
  ['names this very version', { oldestApp: own, newestApp: own }, true, true],
  ['knows a newer app', { oldestApp: '1.99.99', newestApp: newer }, true, false],
  ['needs a newer app', { oldestApp: newer, newestApp: newer }, false, false],
])('a server that %s', (_, answer, isCorrect, isClientCurrent) => {
  const revision = new ServerApiRevisionClass(new EventBus('revision-test'));
  revision.readAnswer({ oldestApp: '99.0.0' });
  revision.readAnswer(answer);
  expect([revision.isCorrect(), revision.isClientVersionCorrect()]).toEqual([isCorrect, isClientCurrent]);
});

test('an app that is too old for one server may open for another after a logout', () => {
  const bus = new EventBus('revision-test');
  const revision = new ServerApiRevisionClass(bus);
  revision.install();
  revision.readAnswer({ oldestApp: newer });
  bus.trig(CalverinEvents.onLogout);
  expect(revision.isCorrect()).toBe(true);
});
