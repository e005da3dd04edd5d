import { EventType } from '~/vocabulary/EventType';
import { entityPath } from '../state/entityPath.ts';
import type { StoredEvent } from '../state/EventFeed.ts';
import { eventValue } from '../state/eventValue.ts';
import type { Item } from '../state/Item.ts';
import type { SpaceData } from '../state/Space.ts';
import type { TopicParts } from '../Topic.ts';
import { annotations } from './annotations.ts';
import { idOf } from './idOf.ts';
import { makeManyTasks } from './makeManyTasks.ts';
import { organizations, roles, users } from './people.ts';
import { otherSites, places, projects } from './places.ts';
import { allPolicies, commonPolicies } from './policies.ts';
import { references } from './references.ts';
import { tasks } from './tasks.ts';

const [admin, orlova, petrov, clarke, guest, nair] = users.map(({ id }) => id);
const [managers, contractors, inspectors, workers, designers] = roles;

/** People without an account, by the part of their e-mail address before the "@". */
const idsOf = (...names: string[]) =>
  names.map((name) => users.find(({ email }) => String(email).startsWith(`${name}@`))!.id);

const assignment = (role: Item, project: Item, userIds: (string | undefined)[]): Item => {
  const path = entityPath(project);
  return { id: role.id + path, type: 'assignment', path, roleId: role.id, userIds };
};

const assignments = [
  assignment(managers!, projects.riverside, [orlova]),
  assignment(contractors!, projects.house1, [petrov]),
  assignment(contractors!, projects.parking, [petrov]),
  assignment(contractors!, projects.floors, [nair]),
  assignment(inspectors!, projects.riverside, [clarke]),
  assignment(inspectors!, projects.quay, [clarke]),
  assignment(workers!, projects.riverside, idsOf('gromov', 'ilyin', 'alekseev', 'tarasov')),
  assignment(workers!, projects.house1, idsOf('volkov', 'egorov', 'zhukov', 'nikitin', 'popov', 'denisov', 'rybakov')),
  assignment(workers!, projects.floors, idsOf('brooks', 'evans', 'hughes', 'patel')),
  assignment(designers!, projects.riverside, idsOf('koroleva')),
  assignment(designers!, projects.house1, idsOf('lapin', 'vlasova', 'morozova', 'alekseev')),
];

const permission = (userId: string | undefined, path: string, policy: unknown, roleId?: string): Item => ({
  id: idOf(`permission ${userId} ${path} ${roleId ?? ''}`),
  type: 'permission',
  userId,
  path,
  roleId,
  policy,
});

const permissions = [
  permission(admin, '/', allPolicies),
  ...[orlova, petrov, clarke, nair].map((userId) => permission(userId, '/', commonPolicies)),
  permission(guest, entityPath(projects.parking), ['project:read']),
  ...assignments.flatMap(({ path, roleId, userIds }) => {
    const { policy } = roles.find(({ id }) => id === roleId)!;
    return (userIds as string[]).map((userId) => permission(userId, path as string, policy, roleId as string));
  }),
];

/** The events of a sample task: its creation and, if it is no longer open, the change of its state. */
function historyOf(item: Item): StoredEvent[] {
  const { id, type, ancestry, owner = '', createdDate = 0, state, completeDate } = item;
  const event = (eventType: EventType, createDate: number, changes: StoredEvent['changes']): StoredEvent => ({
    id: idOf(`event ${id} ${eventType}`),
    eventType,
    objectType: type,
    objectId: id,
    createDate,
    initiator: owner,
    ancestry,
    changes,
    server: 'main',
  });
  const made = event(EventType.CREATE, createdDate, [{ field: 'title', value: eventValue(item.title ?? '') }]);
  if (!completeDate) return [made];
  return [made, event(EventType.UPDATE, completeDate as number, [{ field: 'state', value: state as string }])];
}

/**
 * A building site as the app meets it: two running projects, their people, plans and tasks. A busy one has further
 * sites, and thousands of tasks more.
 */
export function makeSample(topics: TopicParts[], isBusy: boolean): SpaceData {
  const ofTopics = topics.flatMap(({ sample }) => sample?.(isBusy) ?? []);
  const allTasks = isBusy ? [...tasks, ...makeManyTasks(tasks.length)] : tasks;
  const items = [
    ...organizations,
    ...users,
    ...roles,
    ...assignments,
    ...permissions,
    ...places,
    ...(isBusy ? Object.values(otherSites).flatMap(({ root, parts }) => [root, ...parts]) : []),
    ...references,
    ...annotations,
    ...allTasks,
    ...ofTopics.flatMap((sample) => sample.items ?? []),
  ];
  const events = [...allTasks.flatMap(historyOf), ...ofTopics.flatMap((sample) => sample.events ?? [])];
  return { items, events: events.toSorted((a, b) => a.createDate - b.createDate) };
}
