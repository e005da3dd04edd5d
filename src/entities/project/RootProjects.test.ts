import { beforeEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import { RootProjects } from './RootProjects';

const { onProjectUpdated, onProjectCopy, onProjectBulkUpdated, onRootProjectsUpdated, beforeRemove } =
  ProjectEntriesEvents;

const TOP = '/o1:ORGANIZATION';
const at = (id: string, ...parents: string[]) => ({
  id,
  ancestry: TOP + parents.map((parent) => `/${parent}:PROJECT`).join(''),
});
/** The user sees a house of a quarter that is hidden from him, with its flats, and a school. */
const seen = [at('flat', 'quarter', 'house'), at('house', 'quarter'), at('school')];

let bus: EventBus;
let roots: RootProjects;
/** The resolvers of the pending reads, in the order of the requests. */
let answers: ((projects: readonly { id: string }[]) => void)[];
let told: number;

beforeEach(() => {
  bus = new EventBus('roots-test');
  answers = [];
  told = 0;
  roots = new RootProjects({ getAll: () => new Promise((resolve) => void answers.push(resolve)) }, bus);
  bus.on(onRootProjectsUpdated, () => {
    told++;
  });
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

async function load(): Promise<string[]> {
  const ids = roots.getRootIds();
  answers.at(-1)!(seen);
  return ids;
}

test.each<[string, RaisableEvent<[never]>, unknown, string[], number]>([
  ['a new project at the top', onProjectUpdated, at('mall'), ['house', 'school', 'mall'], 0],
  ['a new project below a root', onProjectUpdated, at('yard', 'quarter', 'house'), ['house', 'school'], 0],
  ['a copy at the top', onProjectCopy, at('copy'), ['house', 'school', 'copy'], 0],
  ['a root that moves below another', onProjectUpdated, at('school', 'quarter', 'house'), ['house'], 0],
  ['a change that moves nothing', onProjectUpdated, { id: 'mall', name: 'x' }, ['house', 'school'], 0],
  [
    'a parent that comes after its child',
    onProjectBulkUpdated,
    [at('house', 'quarter'), at('quarter')],
    ['school', 'quarter'],
    1,
  ],
  ['an empty bulk', onProjectBulkUpdated, [], ['house', 'school'], 0],
  ['a removed root', beforeRemove, { school: true, folder: true }, ['house'], 1],
  ['a removed project below', beforeRemove, { flat: true }, ['house', 'school'], 0],
])('%s', async (_, event, payload, expected, announcements) => {
  expect(await load()).toEqual(['house', 'school']);
  bus.trig(event, payload as never);
  expect([await roots.getRootIds(), told, answers.length]).toEqual([expected, announcements, 1]);
});

test('callers share a load, which is repeated when something has changed meanwhile', async () => {
  const both = Promise.all([roots.getRootIds(), roots.getRootIds()]);
  bus.trig(onProjectUpdated, at('mall'));
  answers[0]!(seen);
  await settle();
  expect(answers).toHaveLength(2);
  answers[1]!([...seen, at('mall')]);
  const ids = ['house', 'school', 'mall'];
  expect(await both).toEqual([ids, ids]);
});

test.each<RaisableEvent>([PermissionEvents.onUpdated, PermissionEvents.onDeleted])(
  'a burst of changed rights (%s) is followed by one load and one announcement',
  async (event) => {
    await load();
    bus.trig(event).trig(event);
    answers[1]!(seen);
    await settle();
    answers[2]!([at('school')]);
    await settle();
    expect([await roots.getRootIds(), told]).toEqual([['school'], 1]);
  },
);

test('an emptied list is read anew, not begun with what an event brings', async () => {
  await load();
  bus.trig(PurgeCacheEvents.pleaseDropCollection).trig(onProjectUpdated, at('mall'));
  expect(await load()).toEqual(['house', 'school']);
});

test('what was asked for the former user does not reach the next one', async () => {
  await load();
  bus.trig(PermissionEvents.onUpdated).trig(CalverinEvents.onLogout);
  const ids = roots.getRootIds();
  answers[2]!([at('school')]);
  answers[1]!(seen);
  expect(await ids).toEqual(['school']);
  expect(await roots.getRootIds()).toEqual(['school']);
});

test('a failed load does not pass for an empty list', async () => {
  roots = new RootProjects({ getAll: () => Promise.reject(new Error('no answer')) }, bus);
  await expect(roots.getRootIds()).rejects.toThrow('no answer');
});

test('a failed load leaves the list; with the archive shown, each question reads anew', async () => {
  let isFailing = false;
  let reads = 0;
  const query = { getAll: () => (reads++, isFailing ? Promise.reject(new Error('no answer')) : Promise.resolve(seen)) };
  roots = new RootProjects(query, bus);
  await roots.getRootIds();
  isFailing = true;
  const restore = isRestoreMode.fill(() => true);
  const ids = await roots.getRootIds();
  restore();
  expect([ids, reads]).toEqual([['house', 'school'], 2]);
});
