import { beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { localStore } from '~/kernel/storage/localStore';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch } from '~/server/rest/createPatch';
import type { PlainItem } from '../../core/entity/PlainItem';
import { ApiWriteStrategy } from '../../rest/ApiWriteStrategy';
import { RecordingRestService } from '../../rest/RecordingRestService.testing';
import { applyPatch } from '../applyPatch';
import type { PatchData } from '../CommandDto';
import { BrowserCommands } from '../BrowserCommands';
import { CommandQueue } from '../CommandQueue';
import { CommandQueueWriteStrategy } from '../CommandQueueWriteStrategy';
import { LsQueueRepository } from '../LsQueueRepository';
import { SharedLists } from './SharedLists';

const KEY = 'shared-lists-test';
const [x, y] = ['x', 'y'].map((id) => ({ id, originalFileName: '' }));

beforeEach(() => void localStore.remove(KEY));

/**
 * A phone that has read these fields of an item, which the server now has with other ones, in its archive. The server
 * has to refuse a change of a list twice: it is repeated without tests.
 */
function makePhone(known: object, now: object, refuse = () => false) {
  let stored: PlainItem = { id: 't', ...now };
  const rest = new RecordingRestService((request, body) => {
    if (!request.startsWith('PATCH')) return request.includes('includeArchived=true') ? [stored] : [];
    if (refuse()) throw { status: 400 };
    stored = applyPatch(stored, (body as PatchData).patch);
    return [stored];
  });
  const isOn = () => true;
  const queue = new CommandQueue(
    new LsQueueRepository(new BrowserCommands(localStore, KEY)),
    new EventBus('shared-lists'),
    isOn,
    isOn,
  );
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/task'), 'task', queue, { log() {} });
  let shown: PlainItem = { id: 't', ...known };
  return {
    queue,
    async set(fields: object) {
      const before = shown;
      shown = { ...shown, ...fields };
      await writes.update(before, shown);
    },
    /** What an event brings. */
    show: (fields: object) => void (shown = { ...shown, ...fields }),
    getStored: () => stored,
  };
}

/** The server refuses the first change for now, and an older event takes it off the phone before the user goes on. */
async function changeTwice(first: object, second: object) {
  let tries = 0;
  const phone = makePhone({ data: {} }, { data: {} }, () => tries++ < 2);
  await phone.queue.start();
  await phone.set({ data: first });
  phone.show({ data: {} });
  await vi.waitUntil(() => tries && !phone.queue['run']?.request);
  await phone.set({ data: second });
  await vi.waitUntil(() => tries > 2 && !phone.queue['run']?.request);
  await phone.queue.start();
  await vi.waitUntil(async () => !(await phone.queue.size()));
  return phone.getStored().data;
}

const subsets = (ids: string) =>
  ids.split('').reduce<string[][]>((all, id) => [...all, ...all.map((set) => [...set, id])], [[]]);

test('two people change the observers of a task, one of them offline: both find what they meant', async () => {
  for (const first of [[], ['b', 'c']]) {
    for (const last of subsets('abc')) {
      for (const now of subsets('abd')) {
        const phone = makePhone({ mailingList: ['a', 'b'] }, { mailingList: now });
        await phone.set({ mailingList: first });
        await phone.set({ mailingList: last });
        await phone.queue.start();
        await vi.waitUntil(async () => !(await phone.queue.size()), { interval: 1 });
        const hasChanged = (id: string) => last.includes(id) !== 'ab'.includes(id);
        const expected = ['a', 'b', 'c', 'd'].filter((id) => (hasChanged(id) ? last : now).includes(id));
        expect((phone.getStored().mailingList as string[]).toSorted(), JSON.stringify([first, last, now])).toEqual(
          expected,
        );
      }
    }
  }
});

test('an observer whose change the server has refused goes with the next change', async () => {
  let tries = 0;
  const phone = makePhone({ mailingList: ['a'] }, { mailingList: ['a', 'd'] }, () => tries++ < 2);
  await phone.queue.start();
  await phone.set({ mailingList: ['a', 'b'] });
  await vi.waitUntil(() => tries && !phone.queue['run']?.request);
  await phone.set({ mailingList: ['a', 'b', 'c'] });
  await vi.waitUntil(async () => !(await phone.queue.size()));
  expect(phone.getStored().mailingList).toEqual(['a', 'd', 'b', 'c']);
});

test.each([
  [{ photos: [x] }, { photos: [y] }, { photos: [x, y] }],
  [
    { walls: { a: 'yes', b: 'yes', photos: [x] } },
    { walls: { b: 'no', photos: [y] } },
    { walls: { a: 'yes', b: 'no', photos: [y, x] } },
  ],
])(
  'what the server has refused at first stays, although the phone did not show it when the user went on: %o',
  async (first, second, expected) => expect(await changeTwice(first, second)).toEqual(expected),
);

test('answers that the server has refused at first do not come back over a later one', async () => {
  let tries = 0;
  const phone = makePhone({ data: {} }, { data: {} }, () => tries++ < 2);
  await phone.queue.start();
  await phone.set({ data: { walls: { a: 'yes', b: 'yes' } } });
  await vi.waitUntil(() => tries && !phone.queue['run']?.request);
  await phone.set({ data: { walls: { a: 'no', b: 'yes' } } });
  await vi.waitUntil(() => tries > 2 && !phone.queue['run']?.request);
  await phone.queue.start();
  await vi.waitUntil(async () => !(await phone.queue.size()));
  expect(phone.getStored().data).toEqual({ walls: { a: 'no', b: 'yes' } });
});

const [one, two, three] = ['1', '2', '3'].map((digit) => digit.repeat(24));

test.each<[string, former: unknown, own: unknown, latest: unknown, expected: unknown]>([
  ['the first photo, which the phone knows only by its id', undefined, ['new'], [x], [x, 'new']],
  ['a photo removed', [x, y], [y], [x, y, 'new'], [y, 'new']],
  ['all photos removed', [x], undefined, [x, y], [y]],
  ['a choice', ['one'], ['two'], ['three'], ['two']],
  ['several choices', [one], [one, two], [one, three], [one, three, two]],
  ['rows in a new order', [x, y], [y, x], [x, y], [y, x]],
  ['a row', [{ at: 1 }], [{ at: 1 }, { at: 2 }], [{ at: 1, n: 1 }, { at: 3 }], [{ at: 1, n: 1 }, { at: 3 }, { at: 2 }]],
  ['a text', 'old', 'new', 'other', 'new'],
])("a form gets from a phone %s, beside a colleague's photos", (_, former, own, latest, expected) => {
  const toItem = (value: unknown): PlainItem => ({ id: 'i', data: { common: { value } } });
  const [before, stored] = [toItem(former), toItem(latest)];
  const patch = createPatch(before, toItem(own));
  const formerLists = SharedLists.pick(before, patch);
  const sent = SharedLists.merge(patch, stored, [{ ids: ['i'], patch, formerLists }]);
  expect(applyPatch(stored, sent)).toEqual(toItem(expected));
});

test.each<[string, versions: object[], latest: object, expected: object]>([
  [
    'two photos in a group without answers',
    [{}, { walls: { photos: [x] } }, { walls: { photos: [x, y] } }],
    {},
    { walls: { photos: [x, y] } },
  ],
  [
    'nothing in a group, in whose checklist a colleague has answered',
    [{ walls: { checks: { a: 'yes' } } }, {}],
    { walls: { checks: { a: 'yes', b: 'no' } } },
    { walls: { checks: { a: null, b: 'no' } } },
  ],
  [
    'an answer in a group that was null, beside that of a colleague',
    [{ walls: null }, { walls: { a: 'yes' } }],
    { walls: { b: 'no' } },
    { walls: { a: 'yes', b: 'no' } },
  ],
  [
    'no place on a drawing, in whose group a colleague has answered',
    [{ walls: { place: { document: { id: 'plan' }, shapes: [{ id: 'mark' }] } } }, {}],
    { walls: { place: { document: { id: 'plan' }, shapes: [{ id: 'mark' }] }, b: 'no' } },
    { walls: { place: null, b: 'no' } },
  ],
  [
    'the first mark on a drawing beside that of a colleague',
    [
      { place: { document: { id: 'plan' }, shapes: [] } },
      { place: { document: { id: 'plan' }, shapes: [{ id: 'own' }] } },
    ],
    { place: { document: { id: 'plan' }, shapes: [{ id: 'theirs' }] } },
    { place: { document: { id: 'plan' }, shapes: [{ id: 'theirs' }, { id: 'own' }] } },
  ],
])('several changes without a connection give a form %s', async (_, [known, ...versions], latest, expected) => {
  const phone = makePhone({ data: known }, { data: latest });
  for (const data of versions) await phone.set({ data });
  await phone.queue.start();
  await vi.waitUntil(async () => !(await phone.queue.size()), { interval: 1 });
  expect(phone.getStored().data).toEqual(expected);
});

test('a row that a colleague is still typing while the phone waits to send comes once', async () => {
  const phone = makePhone({ data: { rows: ['a', 'b'] } }, { data: { rows: ['a', 'b', 'theirs'] } });
  await phone.set({ data: { rows: ['a', 'b', 'own'] } });
  phone.show({ data: { rows: ['a', 'b', 'own', 'the'] } });
  await phone.set({ data: { rows: ['a', 'b', 'own row', 'the'] } });
  await phone.queue.start();
  await vi.waitUntil(async () => !(await phone.queue.size()), { interval: 1 });
  expect(phone.getStored().data).toEqual({ rows: ['a', 'b', 'theirs', 'own row'] });
});

test('a browser keeps what a colleague has just entered beside it, and a removal that is tried again removes', async () => {
  const stored = { id: 'i', data: { photos: [x, y], common: { theirs: 1 } } };
  const rest = new RecordingRestService(() => [stored]);
  const writes = new ApiWriteStrategy(new BaseApiService(rest, '/form-instances'));
  const send = async (former: object, own: object, isUncertain?: boolean) => {
    await writes.update({ id: 'i', data: former }, { id: 'i', data: own }, {}, isUncertain);
    return applyPatch(stored, (rest.bodies.at(-1) as PatchData).patch).data;
  };
  const added = { id: 'new', originalFileName: '' };
  expect(await send({ photos: [x] }, { photos: [x, added] })).toMatchObject({ photos: [x, y, added] });
  expect(await send({ photos: [x] }, { photos: [] })).toMatchObject({ photos: [y] });
  expect(await send({}, { photos: [added] })).toMatchObject({ photos: [x, y, added] });
  expect(await send({}, { photos: [x] }, true)).toMatchObject({ photos: [x] });
  expect(await send({}, { common: { own: 2 } })).toMatchObject({ common: { theirs: 1, own: 2 } });
});
