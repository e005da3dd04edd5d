import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { PatchOperation } from '~/server/rest/createPatch';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PatchData } from '../queue/CommandDto';
import type { CommandQueue } from '../queue/CommandQueue';
import { CommandQueueWriteStrategy } from '../queue/CommandQueueWriteStrategy';
import { ArchiveServiceClass } from '../rest/ArchiveServiceClass';
import { RecordingRestService } from '../rest/RecordingRestService.testing';
import { describeContext, usualEvents } from './ContextDescription';
import { Entity } from './entity/Entity';
import { entityClass } from './entity/entityClass';
import { list, record, text } from './entity/fields';
import { onlyMembers } from './specification/onlyMembers';
import { StandardContext } from './StandardContext';

type Values = Record<string, unknown>;
type Outcome = 'accepted' | 'refused' | 'request lost' | 'answer lost';

class Item extends entityClass(ObjectType.TASK, Entity, {
  name: text,
  options: record<Record<string, string | object[]>>(),
  data: record<Record<string, object[]>>(),
  mailingList: list(),
}) {}

const { onUpdated, onDeleted } = ProjectTaskEvents;
const REFUSAL = { status: 403 };
const LOST = { code: 1000 };

/** Lets all promise callbacks run, without the delay of a timer. */
const settle = () =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = resolve;
    port2.postMessage(null);
  });

/** A server with the one item "a". It works on a write, answers it and delivers an event only when the test says so. */
function makeWorld(fields: Values, { isCached = true, isQueued = false } = {}) {
  const bus = new EventBus('test');
  const item: Values = structuredClone(fields);
  const events: Values[] = [];
  const requests: ((outcome: Outcome) => void)[] = [];
  const answers: (() => void)[] = [];
  const queued: (readonly PatchOperation[])[] = [];

  /** As strict as RFC 6902. An event carries the changed fields whole, and there is none when nothing has changed. */
  function apply(patch: readonly PatchOperation[]): void {
    const before = structuredClone(item);
    for (const { op, path, value } of patch) {
      const [, field, member] = path.split('/');
      const [parent, key] = member ? [item[field!] as Values, member] : [item, field!];
      if (op !== 'add') expect(parent).toHaveProperty(key);
      if (op === 'remove') delete parent[key];
      else parent[key] = structuredClone(value);
    }
    const changed = Object.entries(item).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(before[name]),
    );
    if (changed.length) events.push(structuredClone(Object.fromEntries(changed)));
  }

  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('GET')) return [{ id: 'a', ...structuredClone(item) }];
    return new Promise((resolve, reject) =>
      requests.push((outcome) => {
        if (outcome === 'accepted' || outcome === 'answer lost') apply((body as PatchData).patch ?? []);
        answers.push(() => (outcome === 'accepted' ? resolve([]) : reject(outcome === 'refused' ? REFUSAL : LOST)));
      }),
    );
  });
  const queue: Pick<CommandQueue, 'push' | 'addHandler'> = {
    push: async ({ data }) => void queued.push((data as PatchData).patch),
    addHandler: () => queue as CommandQueue,
  };
  const description = describeContext({
    name: ObjectType.TASK,
    entity: Item,
    events: usualEvents(onUpdated, onDeleted),
    cache: isCached || undefined,
  });
  const context = new StandardContext(description, {
    restService: rest,
    archive: new ArchiveServiceClass(rest),
    bus,
    missesEvents: true,
    makeWriter: ({ name }, api) =>
      isQueued ? new CommandQueueWriteStrategy(api, name, queue, { log() {} }) : undefined,
  });

  return {
    ...{ bus, item, events, requests, answers, queued, rest, apply },
    service: context.controller(),
    query: context.query(),
    deliverEvent: () => {
      if (events.length) bus.trig(onUpdated, { id: 'a', ...events.shift() });
    },
    /** Ends the request that is under way. */
    answer: async (outcome: Outcome = 'accepted') => {
      await settle();
      requests.shift()!(outcome);
      answers.shift()!();
      await settle();
    },
  };
}

type World = ReturnType<typeof makeWorld>;

async function rename({ service, answer }: World, name: string, outcome?: Outcome): Promise<void> {
  await Promise.allSettled([service.update({ id: 'a', name }), answer(outcome)]);
}

const renameAsColleague = ({ apply }: World, value: string) => apply([{ op: 'replace', path: '/name', value }]);

test.each<[string, (world: World) => Promise<unknown>, string]>([
  ['the first value, with the event held back', (world) => rename(world, 'B'), 'A'],
  ['the first value, after a lost answer', (world) => rename(world, 'B', 'answer lost'), 'A'],
  ['the same value, after a lost request', (world) => rename(world, 'B', 'request lost'), 'B'],
  [
    'an empty text, after a lost answer',
    async (world) => {
      await rename(world, '');
      world.deliverEvent();
      await rename(world, 'B', 'answer lost');
    },
    '',
  ],
  ['the same value, after a refusal', (world) => rename(world, 'B', 'refused'), 'B'],
  [
    'a value that a late event shows again',
    async (world) => {
      for (const name of ['B', 'A']) await rename(world, name);
      world.deliverEvent();
    },
    'B',
  ],
  [
    "the value of a colleague, whose event came between one's write and its event",
    async (world) => {
      await world.query.getById('a');
      renameAsColleague(world, 'C');
      await rename(world, 'B');
      world.deliverEvent();
    },
    'C',
  ],
  [
    "one's own value, whose event was lost and which a colleague has overwritten",
    async (world) => {
      await rename(world, 'B');
      world.events.length = 0;
      renameAsColleague(world, 'C');
      world.deliverEvent();
    },
    'B',
  ],
])('the server gets %s', async (_, prepare, name) => {
  const world = makeWorld({ name: 'A' });
  await prepare(world);
  await rename(world, name);
  expect(world.item.name).toBe(name);
});

test('a value is not sent again once its event has arrived, even before the answer', async () => {
  const world = makeWorld({ name: 'A' });
  const writing = world.service.update({ id: 'a', name: 'B' });
  await settle();
  world.requests.shift()!('accepted');
  world.deliverEvent();
  world.answers.shift()!();
  await writing;
  await rename(world, 'B');
  expect(world.rest.bodies.at(-1)).toEqual({ ids: ['a'], patch: [] });
});

test('a whole record removes a member that only an unconfirmed write has added', async () => {
  const { service, answer, item } = makeWorld({ options: { x: 'A' } });
  await Promise.all([service.update({ id: 'a', options: { x: 'A', y: 'B' } }), answer()]);
  await Promise.all([service.update({ id: 'a', options: { x: 'A' } }), answer()]);
  expect(item.options).toEqual({ x: 'A' });
});

test('a member that was emptied right after it was written is empty after the next save, too', async () => {
  const { service, answer } = makeWorld({ name: 'A', options: {} });
  for (const x of ['A', null]) await Promise.all([service.update({ id: 'a', options: { x: x! } }), answer()]);
  const [saved] = await Promise.all([service.update({ id: 'a', name: 'B' }), answer()]);
  expect(saved).toMatchObject({ name: 'B', options: { x: null } });
});

test('archiving and restoring wait for an update of the item, but not for one of another', async () => {
  const { service, answer, rest } = makeWorld({ name: 'A' });
  void service.update({ id: 'a', name: 'B' });
  void service.remove(['a', 'b']);
  void service.restore(['b']);
  void service.restore(['c']);
  await settle();
  expect(rest.requests).toEqual(['GET /task?ids=a&limit=1', 'POST archive/restore', 'PATCH /task']);
  for (let left = 3; left; left--) await answer();
  expect(rest.requests.slice(3)).toEqual(['DELETE /task', 'POST archive/restore']);
});

test.each([
  ['for its read', 0],
  ['for an earlier write', 1],
])('a logout cancels a write that waits %s', async (_, earlier) => {
  const { service, answer, bus, rest } = makeWorld({ name: 'A' });
  if (earlier) await Promise.race([service.update({ id: 'a', name: 'B' }), settle()]);
  const waiting = Promise.allSettled([service.update({ id: 'a', name: 'C' })]);
  bus.trig(CalverinEvents.onLogout);
  if (earlier) await answer();
  expect(await waiting).toEqual([{ status: 'rejected', reason: undefined }]);
  expect(rest.requests.filter((request) => request.startsWith('PATCH'))).toHaveLength(earlier);
});

test('a logout cancels a second try to create an item that waits for the answer whether the first one has arrived', async () => {
  const { service, answer, bus, rest } = makeWorld({ name: 'A' });
  const create = (name: string) => Promise.allSettled([service['repository'].createOnce({ id: 'a', name })]);
  await Promise.all([create('A'), answer('answer lost')]);
  const again = create('B');
  bus.trig(CalverinEvents.onLogout);
  await Promise.race([again, settle()]);
  expect(rest.requests).toEqual(['POST /task', 'GET /task?ids=a&limit=1']);
});

test.each<[string, readonly Outcome[], (world: World, remove: () => void) => void]>([
  [
    'before a gap in the connection, and removed by a colleague in it,',
    ['accepted'],
    ({ bus }, remove) => {
      bus.trig(WebsocketEvents.onSocketClose, {} as never, {} as never);
      remove();
      bus.trig(WebsocketEvents.onSocketOpen, {} as never, {} as never);
    },
  ],
  [
    'after another had been lost on its way, and then removed by a colleague,',
    ['request lost', 'accepted'],
    ({ deliverEvent }, remove) => {
      deliverEvent();
      remove();
      deliverEvent();
    },
  ],
])('a file that was added %s does not come back', async (_, outcomes, removeAsColleague) => {
  const world = makeWorld({ options: { files: [] } });
  const { service, query, answer, item, apply } = world;
  const add = async (id: string, outcome?: Outcome) => {
    const { options } = (await query.getById('a'))!;
    const files = [...(options!.files as object[]), { id, originalFileName: id }];
    await Promise.allSettled([
      service['repository'].updateFrom({ id: 'a', options }, { id: 'a', options: { files } }),
      answer(outcome),
    ]);
  };
  for (const outcome of outcomes) await add(outcome, outcome);
  removeAsColleague(world, () => apply([{ op: 'replace', path: '/options/files', value: [] }]));
  await add('next');
  expect(item.options).toMatchObject({ files: [{ id: 'next' }] });
});

test('a file that a colleague has added stays at each save while no event comes', async () => {
  const toData = (...ids: string[]) => ({ files: ids.map((id) => ({ id, originalFileName: id })) });
  const { service, query, answer, item, apply } = makeWorld({ data: toData('old') });
  await query.getById('a');
  apply([{ op: 'replace', path: '/data/files', value: toData('old', 'theirs').files }]);
  for (const data of [toData('old', 'first'), toData('old', 'first', 'second'), toData('old', 'second')])
    await Promise.all([service.update({ id: 'a', data }), answer()]);
  expect(item.data).toEqual(toData('old', 'theirs', 'second'));
});

test('a row that is entered again after its list was emptied is stored, also while no event comes', async () => {
  const toData = (...names: string[]) => ({ rows: names.map((of) => ({ of })) });
  const { service, query, answer, item } = makeWorld({ data: toData('Wall') });
  await query.getById('a');
  for (const data of [toData('Roof'), toData(), toData('Wall', 'Door')]) {
    await Promise.all([service.update({ id: 'a', data }), answer()]);
    expect(item.data).toEqual(data);
  }
});

test.each([0, 1])(
  'a row in which two people type is there once, also after only %i of the events of their saves',
  async (arrived) => {
    const toData = (answers: object) => ({ rows: [{ of: 'Wall', ...answers }, { of: 'Roof' }] });
    const { service, answer, apply, deliverEvent } = makeWorld({ data: toData({}) });
    const readAgain = () => service['repository'].readAgain('a');
    const type = (data: ReturnType<typeof toData>) => Promise.all([service.update({ id: 'a', data }), answer()]);
    const typeAsColleague = (answers: object) =>
      apply([{ op: 'replace', path: '/data/rows', value: toData(answers).rows }]);
    await type(toData({ own: 'o' }));
    typeAsColleague({ own: 'o', theirs: 't' });
    await readAgain();
    await type(toData({ own: 'ow', theirs: 't' }));
    if (arrived) deliverEvent();
    typeAsColleague({ own: 'ow', theirs: 'th' });
    await readAgain();
    const [changed] = await Promise.all([service.update({ id: 'a', name: 'B' }), answer()]);
    expect(changed.data).toEqual(toData({ own: 'ow', theirs: 'th' }));
  },
);

test.each(['request lost', 'answer lost'] as const)(
  'after "%s", an edited row is there once, also while the event of the next save is on its way',
  async (outcome) => {
    const toData = (note?: string) => ({ rows: [{ plate: 'A', gate: 'North', load: 5, ...(note && { note }) }] });
    const { service, query, answer, deliverEvent } = makeWorld({ data: toData() });
    await query.getById('a');
    await Promise.allSettled([service.update({ id: 'a', data: toData('wet') }), answer(outcome)]);
    await Promise.all([service.update({ id: 'a', data: toData('dry') }), answer()]);
    if (outcome === 'answer lost') deliverEvent();
    const [changed] = await Promise.all([service.update({ id: 'a', name: 'B' }), answer()]);
    expect(changed.data).toEqual(toData('dry'));
  },
);

test.each(['request lost', 'answer lost'] as const)(
  'after "%s", who takes back his new row leaves those that a colleague has added since',
  async (outcome) => {
    const toData = (...plates: string[]) => ({ rows: plates.map((plate) => ({ plate })) });
    const { service, answer, item, apply } = makeWorld({ data: toData('old') });
    const save = (name: string, data: Values, end?: Outcome) =>
      Promise.allSettled([
        service['repository'].updateFrom({ id: 'a', data: toData('old') }, { id: 'a', name, data }),
        answer(end),
      ]);
    await save('B', toData('old', 'mistake'), outcome);
    const { rows } = item.data as ReturnType<typeof toData>;
    apply([{ op: 'replace', path: '/data/rows', value: [...rows, { plate: 'theirs' }] }]);
    await save('C', toData('old'));
    expect(item.data).toEqual(toData('old', 'theirs'));
  },
);

test('observers whom a colleague has added stay at each of several quick changes, and can be removed once they are known', async () => {
  const { service, query, answer, item, apply, deliverEvent } = makeWorld({ mailingList: ['old'] });
  await query.getById('a');
  apply([{ op: 'replace', path: '/mailingList', value: ['old', 'theirs'] }]);
  const change = (edit: (ids: string[]) => string[]) =>
    Promise.all([service.update({ id: 'a', mailingList: edit }), answer()]);
  const remove = (id: string) => change((ids) => ids.filter((other) => other !== id));
  await change((ids) => [...ids, 'first']);
  await change((ids) => [...ids, 'second']);
  await remove('first');
  expect(item.mailingList).toEqual(['old', 'theirs', 'second']);
  for (let left = 4; left; left--) deliverEvent();
  await remove('theirs');
  expect(item.mailingList).toEqual(['old', 'second']);
});

/** Repeatable numbers from 0 to below `count`. */
function makeDice(seed: number): (count: number) => number {
  return (count) => {
    seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0;
    return Math.floor((seed / 2 ** 32) * count);
  };
}

test.each([
  ['a cached type', {}],
  ['a type without a cache', { isCached: false }],
  ['a type that writes to the command queue', { isQueued: true }],
])(
  '%s: in any order of requests, answers and events each accepted write takes effect',
  async (_, options) => {
    for (let seed = 1; seed <= 60; seed++)
      await playRandomly(seed, makeWorld({ name: 'A', options: { x: 'A' } }, options));
  },
  60_000,
);

async function playRandomly(seed: number, world: World): Promise<void> {
  const { service, item, requests, answers, queued, events } = world;
  const roll = makeDice(seed * 7919);
  const pick = <T>(...choices: T[]) => choices[roll(choices.length)]!;
  const read = (): Values => ({ name: item.name, ...(item.options as Values) });
  const wishes: Values[] = [];
  let colleagues = 0;

  function write(): void {
    const [key, value] = [pick('name', 'x', 'y'), pick('A', 'B', '')];
    wishes.push({ [key]: value });
    service
      .update(key === 'name' ? { id: 'a', name: value } : { id: 'a', options: onlyMembers({ [key]: value }) })
      .catch(() => {});
  }

  /** The write must set its own value, and leave all others as the server has them. */
  function work(): void {
    expect(requests.length + answers.length, `seed ${seed}: writes under way`).toBeLessThan(2);
    if (!requests.length && !queued.length) return;
    const outcome = queued.length
      ? 'accepted'
      : pick<Outcome>('accepted', 'accepted', 'refused', 'request lost', 'answer lost');
    const [before, wish] = [read(), wishes.shift()!];
    const patch = queued[0] ?? (world.rest.bodies.at(-1) as PatchData).patch;
    if (queued.shift()) world.apply(patch);
    else requests.shift()!(outcome);
    // The app cannot know of a colleague's value before its event, so it may find nothing to send.
    const isUnseen = !patch.length && String(before[Object.keys(wish)[0]!]).startsWith('theirs');
    const isApplied = !isUnseen && (outcome === 'accepted' || outcome === 'answer lost');
    expect(read(), `seed ${seed}`).toEqual(isApplied ? { ...before, ...wish } : before);
  }

  function writeAsColleague(): void {
    world.apply([{ op: 'add', path: pick('/name', '/options/x', '/options/z'), value: `theirs ${++colleagues}` }]);
  }

  const answer = () => answers.shift()?.();
  const loseEvent = () => void events.shift();
  const steps = [write, work, work, answer, answer, world.deliverEvent];
  if (seed % 2) steps.push(writeAsColleague);
  if (seed % 5 === 0) steps.push(loseEvent);
  for (let step = 0; step < 150; step++) {
    pick(...steps)();
    await settle();
  }
}
