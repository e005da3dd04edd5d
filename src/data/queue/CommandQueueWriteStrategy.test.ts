import { expect, onTestFinished, test } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import { CommandType } from '~/vocabulary/CommandType';
import type { PlainItem } from '../core/entity/PlainItem';
import { RecordingRestService } from '../rest/RecordingRestService.testing';
import { applyPatch } from './applyPatch';
import type { CommandDto, PatchData } from './CommandDto';
import type { CommandHandler, CommandQueue } from './CommandQueue';
import { CommandQueueWriteStrategy } from './CommandQueueWriteStrategy';
import { omitDefaults } from './merging/omitDefaults';

function makeWrites(rest: RecordingRestService, type = 'form') {
  const handlers = new Map<CommandType, CommandHandler>();
  const commands: CommandDto[] = [];
  const queue: Pick<CommandQueue, 'push' | 'addHandler'> = {
    push: async (command) => void commands.push(command),
    addHandler: (_, action, handler) => (handlers.set(action, handler), queue as CommandQueue),
  };
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, `/${type}`), type, queue, { log() {} });
  const sendUpdates = async () => {
    for (const { data } of commands) {
      await handlers.get(CommandType.UPDATE)!(data as never, [data as PatchData], () => {});
    }
  };
  return { writes, sendUpdates, commands };
}

test('a stored change sets or empties its members, whether the server still has them or not', async () => {
  const rest = new RecordingRestService((request) => (request.startsWith('PATCH') ? [{ id: 'i' }] : []));
  const { writes, sendUpdates } = makeWrites(rest);
  // Some organisations number the questions of their forms.
  const before = { id: 'i', title: 'old', data: { 1: 'no', volume: 1, access: { 2: 'no' } } };
  await writes.update(before, { id: 'i', title: 'new', data: { 1: 'yes', access: { 2: 'yes' } } });
  await sendUpdates();
  const patch = [
    { op: 'add', path: '/title', value: 'new' },
    { op: 'add', path: '/data/1', value: 'yes' },
    { op: 'add', path: '/data/volume', value: null },
    { op: 'remove', path: '/data/volume' },
    { op: 'add', path: '/data/access/2', value: 'yes' },
  ];
  expect(rest.bodies.at(-1)).toEqual({ ids: ['i'], patch });
});

test.each([
  [
    'the same group of a form both keep their answers',
    { 'access.1': 'yes', 'access.2': 'no' },
    { 'access.2': 'yes', 'fire.1': 'no' },
    { 'access.1': 'yes', 'access.2': 'yes', 'fire.1': 'no' },
  ],
  [
    'a place on different drawings leave no mark of one on the other',
    { document: { id: 'roof' }, shapes: [{ id: 'a' }, { id: 'b' }] },
    { document: { id: 'cellar' }, shapes: [{ id: 'c' }] },
    { document: { id: 'cellar' }, shapes: [{ id: 'c' }] },
  ],
])('two phones that begin %s', async (_, first, second, expected) => {
  const before = { id: 'i', data: { common: { title: 'Roof' } } };
  let stored: PlainItem = before;
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  for (const points of [first, second]) {
    await writes.update(before, { ...before, data: { ...before.data, points } });
  }
  await sendUpdates();
  expect(stored.data).toEqual({ common: { title: 'Roof' }, points: expected });
});

test('an answer that was given by mistake and taken back leaves those of a colleague in the same group', async () => {
  const [empty, mistaken] = [{}, { points: { 'access.1': 'yes' } }].map((data): PlainItem => ({ id: 'i', data }));
  let stored: PlainItem = { id: 'i', data: { points: { 'fire.1': 'no' } } };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  await writes.update(empty!, mistaken!);
  await writes.update(mistaken!, empty!);
  await sendUpdates();
  expect(stored.data).toEqual({ points: { 'access.1': null, 'fire.1': 'no' } });
});

test('an answer in a group that others have emptied meanwhile begins it anew, since a server refuses a member of nothing', async () => {
  const rest = new RecordingRestService(() => [{ id: 'i', data: {} }]);
  const { writes, sendUpdates } = makeWrites(rest);
  const toForm = (points: object) => ({ id: 'i', data: { points } });
  await writes.update(toForm({ a: 'yes', b: 'yes' }), toForm({ b: 'no', c: 'yes' }));
  await sendUpdates();
  const patch = [
    { op: 'test', path: '/data', value: {} },
    { op: 'add', path: '/data/points', value: { b: 'no' } },
    { op: 'add', path: '/data/points/c', value: 'yes' },
  ];
  expect(rest.bodies.at(-1)).toEqual({ ids: ['i'], patch });
});

test('an answer in a group that repeats by now changes its first row, and the other answers arrive, too', async () => {
  const curing = [{ cover: 'film', days: 7 }, 'last'];
  const rest = new RecordingRestService(() => [{ id: 'i', data: { curing } }]);
  const { writes, sendUpdates } = makeWrites(rest);
  const toForm = (data: object) => ({ id: 'i', data });
  await writes.update(toForm({ curing: { cover: 'film' } }), toForm({ curing: { cover: 'none' }, remarks: 'x' }));
  await sendUpdates();
  const patch = [
    { op: 'test', path: '/data/curing', value: curing },
    { op: 'add', path: '/data/curing', value: [{ cover: 'none', days: 7 }, 'last'] },
    { op: 'add', path: '/data/remarks', value: 'x' },
  ];
  expect(rest.bodies.at(-1)).toEqual({ ids: ['i'], patch });
});

test('the change of a form that was deleted meanwhile is refused, although the server only skips it', async () => {
  const { writes, sendUpdates } = makeWrites(new RecordingRestService(() => []));
  await writes.update({ id: 'i', data: {} }, { id: 'i', data: { remarks: 'x' } });
  await expect(sendUpdates()).rejects.toMatchObject({ status: 403, message: 'commandQueue.deleted' });
});

test("a form's defaults, which a phone stores with the first answer, leave what a colleague has chosen there", async () => {
  const weather = { default: 'dry' };
  const [wall, roof] = [{ of: 'Wall' }, { of: 'Roof' }];
  const columns = { of: {}, is: {}, unit: { default: 'm' } };
  const rows = { default: [wall, roof], items: { properties: columns } };
  const form = { scheme: { properties: { weather, rows, place: { properties: { weather, rows, floor: {} } } } } };
  const theirRows = [
    { ...wall, unit: 'kg', is: 'dry' },
    { ...roof, unit: 'm' },
  ];
  const theirs = { weather: 'rain', rows: theirRows, place: { weather: 'rain', rows: theirRows } };
  let stored: PlainItem = { id: 'i', formId: 'f', data: theirs };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /forms') ? [form] : [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  const ownRows = [
    { ...wall, unit: 'm' },
    { ...roof, unit: 'm', is: 'wet' },
  ];
  const data = { weather: 'dry', remarks: 'x', rows: ownRows, place: { weather: 'dry', rows: ownRows, floor: 2 } };
  await writes.update({ id: 'i', data: {} }, { id: 'i', data });
  await sendUpdates();
  const both = [theirRows[0], ownRows[1]];
  const place = { weather: 'rain', rows: both, floor: 2 };
  expect(stored.data).toEqual({ weather: 'rain', remarks: 'x', rows: both, place });
});

test('a prepared table that the first of two joined saves only brings along stays one, although a colleague has stored it, too', async () => {
  const [wall, roof] = [{ of: 'Wall' }, { of: 'Roof' }];
  const form = { scheme: { properties: { part: { properties: { rows: { default: [wall, roof] } } } } } };
  let stored: PlainItem = { id: 'i', formId: 'f', data: { part: { rows: [wall, roof] } } };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /forms') ? [form] : [stored];
  });
  const { writes, sendUpdates, commands } = makeWrites(rest);
  const begun = { id: 'i', data: { part: { rows: [wall, roof] } } };
  const filled = [wall, { ...roof, is: 'wet' }];
  await writes.update({ id: 'i', data: {} }, begun);
  await writes.update(begun, { id: 'i', data: { part: { rows: filled } } });
  const [first, second] = commands.splice(0).map(({ data }) => data as PatchData);
  const data = { ...second!, patch: [...first!.patch, ...second!.patch] };
  commands.push({ data } as CommandDto);
  await sendUpdates();
  expect(stored.data).toEqual({ part: { rows: filled } });
});

test('a prepared table stays one also if each answer to another question shows its own', async () => {
  const toShape = (kind: string, ...names: string[]) => ({
    properties: { kind: { enum: [kind] }, rows: { type: 'array', default: names.map((of) => ({ of })) } },
  });
  const kind = { oneOf: [toShape('roof', 'Slope', 'Drain'), toShape('wall', 'Brick', 'Plaster')] };
  const form = { scheme: { properties: { kind: { enum: ['roof', 'wall'] } }, dependencies: { kind } } };
  const toForm = (...rows: object[]): PlainItem => ({ id: 'i', formId: 'f', data: { kind: 'wall', rows } });
  let stored = toForm({ of: 'Brick' }, { of: 'Plaster', is: 'dry' });
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /forms') ? [form] : [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  await writes.update({ id: 'i', data: {} }, toForm({ of: 'Brick', is: 'wet' }, { of: 'Plaster' }));
  await sendUpdates();
  expect(stored).toEqual(toForm({ of: 'Brick', is: 'wet' }, { of: 'Plaster', is: 'dry' }));
});

test('the first answers in a form that was stored without any leave those that a colleague has given meanwhile', async () => {
  const scheme = {
    properties: { weather: { default: 'dry' }, defects: { default: [{ at: 'wall' }] }, crew: { multiple: true } },
  };
  const [ann, bob] = ['a'.repeat(24), 'b'.repeat(24)];
  const own = [{ at: 'wall' }, { at: 'roof' }];
  const theirs = own.map((defect) => ({ ...defect, is: 'wet' }));
  const [x, y] = ['x', 'y'].map((id) => ({ id, originalFileName: '' }));
  let stored: PlainItem = {
    id: 'i',
    formId: 'f',
    data: { weather: 'rain', photos: [x], defects: theirs, crew: [bob] },
  };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /forms') ? [{ scheme }] : [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  const data = { weather: 'dry', remarks: 'x', photos: [y], defects: own, crew: [ann] };
  await writes.update({ id: 'i' }, { id: 'i', data });
  await sendUpdates();
  const lists = { photos: [x, y], defects: [...theirs, ...own], crew: [bob, ann] };
  expect(stored.data).toEqual({ ...data, weather: 'rain', ...lists });
});

test('a default that the user enters in place of another answer is no mere default, also if the queue has joined his saves', async () => {
  const form = { scheme: { properties: { cracks: { default: 0 } } } };
  const api = new BaseApiService<PlainItem>(new RecordingRestService(() => [form]), '/form');
  const patch: PatchOperation[] = [
    { op: 'remove', path: '/data/cracks' },
    { op: 'add', path: '/data/cracks', value: 0 },
  ];
  expect(await omitDefaults(api, patch, { id: 'i', formId: 'f', data: { cracks: 5 } })).toEqual(patch);
});

test.each([
  ['task', 'state', 'opened', 'completed', 'verified'],
  ['inspectionRequest', 'status', '1', '2', 3],
])('the state of a %s stays if others have decided on it since the user has seen it', async (type, name, ...states) => {
  const [seen, own, decided] = states;
  const told: string[] = [];
  onTestFinished(notify.fill((_, text) => void told.push(text)));
  let stored: PlainItem = { id: 'i' };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest, type);
  await writes.update({ id: 'i', [name]: seen }, { id: 'i', [name]: own, completeDate: 1, description: 'dry' });
  for (const latest of [seen, own, decided]) {
    stored = { id: 'i', [name]: latest };
    await sendUpdates();
    const kept = latest === decided ? { [name]: decided } : { [name]: own, completeDate: 1 };
    expect([stored, told.length]).toEqual([{ id: 'i', description: 'dry', ...kept }, latest === decided ? 1 : 0]);
  }
});

test('an issue that was accepted on site is accepted, though its repair has been reported meanwhile', async () => {
  const rest = new RecordingRestService(() => [{ id: 'i', state: 'completed' }]);
  const { writes, sendUpdates } = makeWrites(rest, 'task');
  await writes.update({ id: 'i', state: 'opened' }, { id: 'i', state: 'verified' });
  await sendUpdates();
  expect(rest.bodies.at(-1)).toMatchObject({ patch: [{ path: '/state', value: 'verified' }] });
});
