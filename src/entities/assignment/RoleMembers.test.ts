import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { Assignment } from './Assignment';
import { AssignmentUtilsClass } from './AssignmentUtils';
import { RoleMembersClass } from './RoleMembers';

const tower = { id: 'tower', type: 'project', ancestry: '/town:PROJECT' };
const path = '/town:PROJECT/tower:PROJECT';
/** An earlier fault of the server has listed one member twice. */
const stored = { id: `crew${path}`, roleId: 'crew', path, userIds: ['ann', 'ben', 'ann'] };

let bus: EventBus;
let readAll: () => Promise<Assignment[]>;
let hasProject: boolean;
/** The server's present list, where it differs from what this device knows. */
let latest: string[] | undefined;
let sent: string[];
/** The requests that the server has not answered yet. */
let open: { answer: () => void; refuse: () => void }[];
let members: RoleMembersClass;

beforeEach(() => {
  bus = new EventBus('role-members');
  readAll = async () => EntityMapper.toDomainEntities(Assignment, [stored]);
  hasProject = true;
  latest = undefined;
  [sent, open] = [[], []];
  const assignments = new AssignmentUtilsClass(bus, () => readAll(), { getUserId: () => 'me' });
  assignments.install();
  members = new RoleMembersClass({
    bus,
    assignments,
    readProject: async () => (hasProject ? tower : undefined),
    readLatest: async () => latest,
    send(_projectId, _roleId, userIds) {
      sent.push(userIds.join());
      return new Promise<void>((answer, refuse) => open.push({ answer, refuse: () => refuse(new Error('refused')) }));
    },
  });
  members.install();
});

const add = (id: string) => members.add('tower', 'crew', [id]);
const remove = (id: string) => members.remove('tower', 'crew', [id]);
const announce = (userIds: string[]) => bus.trig(AssignmentEvents.onUpdated, { id: stored.id, userIds });
const untilSent = (count: number) => expect.poll(() => sent.length).toBe(count);

test('quick changes wait for each other, and none undoes another, however late the events come', async () => {
  const done = [add('cat'), remove('ben'), add('dan')];
  await untilSent(1);
  open[0]!.answer();
  await untilSent(2);
  announce(['ann', 'ben', 'cat']);
  open[1]!.answer();
  await untilSent(3);
  open[2]!.answer();
  await Promise.all(done);
  expect(sent).toEqual(['ann,ben,cat', 'ann,cat', 'ann,cat,dan']);

  announce(['ann', 'cat']);
  announce(['ann', 'cat', 'dan']);
  // A colleague takes the role from one of them.
  announce(['ann', 'dan']);
  void add('eve');
  await untilSent(4);
  expect(sent[3]).toBe('ann,dan,eve');
});

test('somebody whom a colleague has added keeps the role, although no event has told of it yet', async () => {
  latest = ['ann', 'ben', 'eve'];
  void add('cat');
  await untilSent(1);
  expect(sent[0]).toBe('ann,ben,eve,cat');
});

test('an event that was lost does not give the role back to somebody whom a colleague has removed', async () => {
  const added = add('cat');
  await untilSent(1);
  open[0]!.answer();
  await added;
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  onTestFinished(() => void vi.useRealTimers());
  void add('dan');
  await untilSent(2);
  expect(sent[1]).toBe('ann,ben,dan');
});

test('a refused change is not part of the next one', async () => {
  const refused = expect(add('cat')).rejects.toThrow('refused');
  const next = add('dan');
  await untilSent(1);
  open[0]!.refuse();
  await refused;
  await untilSent(2);
  open[1]!.answer();
  await next;
  expect(sent[1]).toBe('ann,ben,dan');
});

const logOut = () => void bus.trig(CalverinEvents.onLogout);

test.each<[string, string, () => unknown, 'rejects' | 'resolves']>([
  ['the members cannot be read', 'cat', () => (readAll = () => Promise.reject(new Error('no answer'))), 'rejects'],
  ['the project is gone', 'cat', () => (hasProject = false), 'rejects'],
  ['the user holds the role already', 'ben', () => {}, 'resolves'],
  ['the session ends meanwhile', 'cat', () => (readAll = async () => (logOut(), [])), 'resolves'],
])('nothing is sent if %s', async (_, userId, prepare, outcome) => {
  prepare();
  const result = add(userId).then(
    () => 'resolves',
    () => 'rejects',
  );
  expect([await result, sent]).toEqual([outcome, []]);
});
