import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { ReloadProjectsClass } from './ReloadProjects';

const marker = new LsStorage<string>('reload-test');

afterEach(() => {
  marker.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ['once, when its projects are there', '2.0.1', true, ProjectsLoadEvents._onLoaded, 1, '2.0.1'],
  ['also after a failed load', '2.0.1', true, ProjectsLoadEvents._onLoadError, 1, '2.0.1'],
  ['not without a user, who loads anyway', '2.0.1', false, ProjectsLoadEvents._onLoaded, 0, '2.0.1'],
  ['not for another version', '1.9.0', true, ProjectsLoadEvents._onLoaded, 0, null],
])('an upgrade reloads the data %s', (_, version, isLoggedIn, event, reloads, marked) => {
  vi.useFakeTimers();
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const dropCollections = vi.fn();
  const bus = new EventBus('reload-test');
  const isCurrent = (asked: string) => asked === '2.0.1';
  const reload = new ReloadProjectsClass({ dropCollections }, marker, isCurrent, () => isLoggedIn, bus);
  for (let start = 0; start < 2; start++) {
    reload.reloadToVersion(version);
    bus.trig(event);
    vi.runAllTimers();
  }
  expect([dropCollections.mock.calls.length, marker.read()]).toEqual([reloads, marked]);
});
