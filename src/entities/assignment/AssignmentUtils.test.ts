import { afterEach, beforeEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { Assignment } from './Assignment';
import { AssignmentUtilsClass } from './AssignmentUtils';

const TOWN = '/town:PROJECT';
const tower = { id: 'tower', type: 'project', ancestry: TOWN };
const onServer = [
  { id: `boss${TOWN}`, roleId: 'boss', path: TOWN, userIds: ['ann'] },
  { id: `crew${TOWN}/tower:PROJECT`, roleId: 'crew', path: `${TOWN}/tower:PROJECT`, userIds: ['ann', 'ben'] },
];
const user = { getUserId: () => 'ben' as string | null };

let bus: EventBus;
let utils: AssignmentUtilsClass;
let answer: (found: Assignment[]) => void;

beforeEach(() => {
  bus = new EventBus('test');
  utils = new AssignmentUtilsClass(bus, () => new Promise((resolve) => (answer = resolve)), user);
  utils.install();
});
afterEach(() => {
  user.getUserId = () => 'ben';
});

async function load(duringLoad = () => {}): Promise<void> {
  const loading = utils.initAssignments();
  duringLoad();
  answer(EntityMapper.toDomainEntities(Assignment, onServer));
  await loading;
}
const crew = () => utils.getRoleUsersIdsByPath(tower, 'crew');
const setCrew = (userIds?: string[]) => bus.trig(AssignmentEvents.onUpdated, { id: onServer[1]!.id, userIds });

test('what holds above a project holds for it; who is asked for a role holds it right there', async () => {
  await load();
  expect(utils.getAssignmentByProjectPath(tower).map(({ roleId }) => roleId)).toEqual(['boss', 'crew']);
  expect(utils.getRoleUsersIdsByPath(tower, 'boss')).toEqual([]);
  expect(crew()).toEqual(['ann', 'ben']);
});

test.each<[string, () => Promise<unknown>, string[], boolean]>([
  ['before the load it knows nothing', async () => setCrew(['cat']), [], false],
  ['a change replaces the list', async () => (await load(), setCrew(['cat'])), ['cat'], true],
  ['a change without a list empties it', async () => (await load(), setCrew()), [], true],
  ['a change during the load is newer than the answer', () => load(() => setCrew(['cat'])), ['cat'], true],
  ['a logout empties it', async () => (await load(), bus.trig(CalverinEvents.onLogout)), [], false],
  ['a logout during the load', () => load(() => bus.trig(CalverinEvents.onLogout)), [], false],
])('%s', async (_, change, userIds, isLoaded) => {
  await change();
  expect(crew()).toEqual(userIds);
  expect(utils.isLoaded()).toBe(isLoaded);
});

test.each([
  ['ben', ['left', 'joined']],
  ['ann', []],
  [null, []],
])('tells %s of the changes that concern him', (me, expected) => {
  user.getUserId = () => me;
  const heard: string[] = [];
  bus.on(AssignmentEvents.onDeletedForMe, () => void heard.push('left'));
  bus.on(AssignmentEvents.onUpdatedForMe, () => void heard.push('joined'));
  bus.trig(AssignmentEvents.onUpdated, { id: 'x', addedUserIds: ['ben'], removedUserIds: ['ben'] });
  bus.trig(AssignmentEvents.onUpdated, { x: 1 });
  expect(heard).toEqual(expected);
});
