import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { speakInTests } from '~/i18n/speakInTests.testing';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { TaskActivityModule } from './TaskActivityModule';

const taskOf = (id: string): EntityRef => ({ id, type: 'task', ancestry: '/p:PROJECT' });
const eventOf = (objectId: string, createDate: number) =>
  ({
    ...{ id: `${objectId}${createDate}`, objectId, createDate, initiator: 'ann' },
    ...{ eventType: 'UPDATE', objectType: 'task', changes: [{ field: 'title', value: `${createDate}` }] },
  }) as ServerEvent;

/** A server that can be slow, and out of reach. */
function openHistory() {
  const server = { events: [eventOf('a', 1), eventOf('b', 1)], answer: Promise.resolve(), isAway: false, asked: 0 };
  const getActivities = async ({ objectId, limit }: { objectId?: string; limit?: number }) => {
    const events = server.events.filter((event) => !event || event.objectId === objectId);
    server.asked++;
    await server.answer;
    if (server.isAway) throw new Error('away');
    return events.slice(-(limit ?? Infinity));
  };
  const history = new TaskActivityModule({ getActivities } as never);
  onTestFinished(() => history.close());
  return { server, history, ids: () => history.activities.map(({ id }) => id) };
}

beforeAll(() => {
  speakInTests('en');
  startDataSide.fill(() => Promise.resolve());
  UserCollection.addUsers([EntityMapper.toDomainEntity(User, { id: 'ann', name: 'Ann' })]);
});

test('the late history of a task that was closed does not reach the next one', async () => {
  const { server, history, ids } = openHistory();
  let release = () => {};
  server.answer = new Promise((resolve) => (release = resolve));
  history.open(taskOf('a'));
  const late = history.load();
  await vi.waitUntil(() => server.asked === 4);
  server.answer = Promise.resolve();
  history.open(taskOf('b'));
  await expect.poll(ids).toEqual(['b1']);
  release();
  await late;
  expect(ids()).toEqual(['b1']);
});

test('a null in the log of the server hides nothing else', async () => {
  const { server, history, ids } = openHistory();
  const event = eventOf('a', 2);
  server.events.push({ ...event, changes: [null as never, ...event.changes!] }, null as never);
  history.open(taskOf('a'));
  await expect.poll(ids).toEqual(['a1', 'a2']);
});

test('news of a task that was closed do not end the load of the next one', async () => {
  const { server, history, ids } = openHistory();
  const hold = () => {
    let release = () => {};
    server.answer = new Promise((resolve) => (release = resolve));
    return () => release();
  };
  const releaseFirst = hold();
  history.open(taskOf('a'));
  const first = history.load();
  Broadcast.trig(ProjectTaskEvents.onUpdated, { id: 'a' });
  // The news are read after a pause, and wait for the load.
  await new Promise((resolve) => setTimeout(resolve, 300));
  const releaseSecond = hold();
  history.open(taskOf('b'));
  releaseFirst();
  await first;
  await vi.waitUntil(() => server.asked >= 6);
  releaseSecond();
  await expect.poll(() => history.isLoading).toBe(false);
  expect(ids()).toEqual(['b1']);
});

test('what has happened while the server was away is listed once it is back, each event once', async () => {
  const { server, history, ids } = openHistory();
  history.open(taskOf('a'));
  await expect.poll(ids).toEqual(['a1']);

  server.isAway = true;
  server.events.push(...Array.from({ length: 60 }, (_, index) => eventOf('a', index + 2)));
  Broadcast.trig(ProjectTaskEvents.onUpdated, { id: 'a' });
  await expect.poll(() => history.hasFailed).toBe(true);
  expect(ids()).toEqual(['a1']);

  server.isAway = false;
  Broadcast.trig(OnlineCheckEvents.online);
  const all = server.events.filter(({ objectId }) => objectId === 'a').map(({ id }) => id);
  await expect.poll(ids).toEqual(all);
  server.events.push(eventOf('a', 99));
  Broadcast.trig(ProjectTaskEvents.onUpdated, { id: 'a' });
  await expect.poll(ids).toEqual([...all, 'a99']);
});
