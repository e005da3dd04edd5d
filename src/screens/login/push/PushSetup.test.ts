import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import type { PhoneBridge } from '~/kernel/bridge/PhoneBridge';
import { AppConfig } from '~/kernel/config/AppConfig';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Navigation } from '~/page-framework/pages/Navigation';
import { AppStartEvents } from '~/vocabulary/events/AppStartEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { TaskFiltersStore } from '../../tasks/filters/TaskFiltersStore';
import { PushCommandRegistryClass } from '../PushCommandRegistry';
import { pushActions } from './pushActions';
import { PushSetup } from './PushSetup';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const registry = new PushCommandRegistryClass();
for (const action of pushActions) registry.register(action);
const opened = vi.spyOn(Navigation, 'switchPage').mockReturnThis();
const filtered = vi.spyOn(TaskFiltersStore, 'setFiltersByValues').mockImplementation(() => {});

test.each([
  ['a plan at once', 'open_plan', { planId: 'p1' }, 0, ['editor', { pl: 'p1' }]],
  ['a task', 'open_task', { taskId: 't1' }, 600, ['edit-task', { 'task-id': 't1' }]],
  ['a filtered list', 'open_task_filter', { projectId: 'p', owner: 'u' }, 600, ['project-remarks', { pj: 'p' }]],
])('a notice that is tapped opens %s', async (_, command, data, afterMs, page) => {
  CurrentUser.setUser({ accessToken: 't', id: 'u' });
  opened.mockClear();
  filtered.mockClear();
  const additionalData = { action: { command, data } };
  registry.onNotify({ isActive: true, additionalData });
  vi.advanceTimersByTime(1000);
  expect(opened).not.toHaveBeenCalled();

  registry.onNotify({ isActive: false, additionalData });
  await vi.advanceTimersByTimeAsync(afterMs);
  expect(opened.mock.calls).toEqual([page]);
  expect(filtered.mock.calls).toEqual(command === 'open_task_filter' ? [[{ owner: 'u' }]] : []);
});

test('a notice that is tapped without a session waits for the login, as a link does', async () => {
  CurrentUser.dropUser();
  const waiting = vi.fn();
  onTestFinished(onEvents(OpenAppByUrlEvents.onOpen, waiting));
  registry.onNotify({ isActive: false, additionalData: { action: { command: 'open_task', data: { taskId: 't1' } } } });
  await vi.advanceTimersByTimeAsync(600);
  expect(waiting.mock.calls).toEqual([[{ url: '/edit-task/task-id=t1', pageId: 'edit-task', pushed: false }]]);
});

test.each([
  undefined,
  'text',
  {},
  { action: 'open_task' },
  { action: { command: 'unknown' } },
  { action: { command: 'open_plan' } },
])('a notice with %j does nothing', (additionalData) => {
  opened.mockClear();
  registry.onNotify({ isActive: false, additionalData });
  vi.advanceTimersByTime(1000);
  expect(opened).not.toHaveBeenCalled();
});

test('a phone gets notices once the address of the user is known, follows his choice, and opens a notice after its first page', async () => {
  const push = { init: vi.fn(), sendTags: vi.fn(), register: vi.fn(), setSubscription: vi.fn() };
  globalThis.phoneBridge = { push } as unknown as PhoneBridge;
  onTestFinished(() => void (globalThis.phoneBridge = undefined));
  AppConfig.push.enable = true;
  PushSetup.install();
  Broadcast.trig(AppStartEvents.onStartBegin);

  CurrentUser.setUser({ accessToken: 't', id: 'u', settings: {} });
  Broadcast.trig(CalverinEvents.onLogin, {});
  expect(push.register).not.toHaveBeenCalled();
  CurrentUser.updateUserFields({ email: 'anna@site.example' });
  Broadcast.trig(SignOnEvents.onUserRead);
  expect(push.register).toHaveBeenCalledOnce();
  expect(push.sendTags.mock.calls).toMatchObject([[{ alias: 'anna@site.example' }]]);

  // Turned off on another device, and then by the next user, too.
  for (const id of ['u', 'next']) {
    CurrentUser.setUser({ accessToken: 't', id, email: `${id}@site.example`, settings: {} });
    Broadcast.trig(CalverinEvents.onLogin, {});
    expect(push.setSubscription).toHaveBeenLastCalledWith(true);
    CurrentUser.updateUserFields({ settings: { pushNotify: false } });
    Broadcast.trig(UserEntriesEvents.onUserUpdated, { id });
    expect(push.setSubscription).toHaveBeenLastCalledWith(false);
  }

  // The notice that has started the app.
  opened.mockClear();
  const [, onNotice] = push.init.mock.lastCall!;
  onNotice({ isActive: false, additionalData: { action: { command: 'open_plan', data: { planId: 'p1' } } } });
  expect(opened).not.toHaveBeenCalled();
  Broadcast.trig(RouteEvents.started);
  await vi.advanceTimersByTimeAsync(0);
  expect(opened.mock.calls).toEqual([['editor', { pl: 'p1' }]]);
});
