import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { StandardContext } from '~/data/core/StandardContext';
import { applyPatch } from '~/data/queue/applyPatch';
import type { PatchData } from '~/data/queue/CommandDto';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { FormContextClass } from './form/FormContextClass';
import { FormInstanceContextClass } from './form-instance/FormInstanceContextClass';
import { FormHooks } from './hook/FormHooks';
import { HookContextClass } from './hook/HookContextClass';
import { TagContextClass } from './tag/TagContextClass';
import { TaskAggregateRepository } from './task/TaskAggregateRepository';
import { TaskContextClass } from './task/TaskContextClass';

const USER = { id: 'ann', email: 'ann@site.example', position: 'Inspector', accessToken: 'x.e30.y' };
const LOST = { code: 1000, message: 'Network Error' };

type Hooks = Partial<Record<HOOK_TYPE, string>>;

let hooks: Hooks;
let stored: Record<string, unknown>;
let isOffline = false;
/** The server takes a write, but its answer does not arrive. */
let losesAnswer = false;

function answer(request: string, body: unknown): unknown {
  if (isOffline) throw LOST;
  if (request.startsWith('GET /hooks')) {
    const ofForm = Object.entries(hooks).map(([hookType, text]) => ({
      id: hookType,
      hookType,
      function: text,
      form: 'f',
    }));
    return [{ id: 'stray', hookType: 'canSave', function: '() => ({})' }, ...ofForm];
  }
  if (request.startsWith('GET /form-instances')) return request.includes('ids=gone') ? [] : [stored];
  if (request.startsWith('GET /tags')) return [{ id: 'tag', title: 'task' }];
  if (request.startsWith('GET /forms')) return [{ id: 'f' }];
  if (losesAnswer) throw LOST;
  if (request.startsWith('GET /task')) return [{ id: 't', title: 'Crack', ancestry: '/p1:PROJECT/p2:PROJECT' }];
  return request.startsWith('POST') ? body : [body];
}

const rest = new RecordingRestService(answer);
const ground = { restService: rest, archive: new ArchiveServiceClass(rest) };
AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://forms' };
startDataSide.fill(async () => {});
for (const context of [
  new StandardContext(FormContextClass, ground),
  new StandardContext(TagContextClass, ground),
  new StandardContext(HookContextClass, ground),
  new StandardContext(TaskContextClass, ground),
]) {
  DomainContextProvider.addContext(context);
}
const instances = new StandardContext(FormInstanceContextClass, ground);
DomainContextProvider.addContext(instances);
FormHooks.install();
const [query, controller] = [instances.query(), instances.controller()];

const writes = () => rest.requests.flatMap((request, index) => (request.startsWith('GET') ? [] : [rest.bodies[index]]));
const open = async () => (await query.getFormInstanceById('i', true))!;

beforeEach(() => {
  hooks = {};
  stored = { id: 'i', formId: 'f', title: 'Slab', data: { volume: 5, grade: 'B25' }, owner: 'ben', createdDate: 1 };
  isOffline = false;
  rest.requests.length = rest.bodies.length = 0;
  CurrentUser.setUser({ ...USER });
  Broadcast.trig(CalverinEvents.onLogin, {});
});
afterEach(() => {
  Broadcast.trig(CalverinEvents.onLogout);
  CurrentUser.dropUser();
  vi.restoreAllMocks();
});

test('each hook has its say on the way from a new instance to a stored one', async () => {
  hooks = {
    onCreate: '({ item, user, initData }) => ({ ...item, data: { ...initData, inspector: user.id } })',
    onChange: '({ item }) => ({ ...item, title: "Slab, " + (item.data.volume || 0) })',
    canChange: '({ changes }) => ({ value: changes.data.volume < 10, errorMessage: "Too much" })',
    canSave: '({ item }) => ({ value: !!item.data.volume, errorMessage: "No volume" })',
    onSave: '({ item, user }) => ({ ...item, metadata: { savedBy: user.position, token: typeof user.accessToken } })',
    canDelete: '({ item, user }) => item.owner === user.id ? 0 : 1',
  };
  const instance = await controller.createEntity({ formId: 'f' }, { grade: 'B30' }, true);
  expect([instance.title, instance.data]).toEqual(['Slab, 0', { grade: 'B30', inspector: 'ann' }]);
  await expect(controller.createFormInstance(instance, true)).rejects.toThrow('No volume');
  expect(() => (instance.data = { volume: 12 })).toThrow('Too much');
  expect(instance.data.volume).toBeUndefined();

  instance.data = { ...instance.data, volume: 3, grade: undefined };
  await controller.createFormInstance(instance, true);
  expect(writes()).toEqual([
    {
      id: instance.id,
      formId: 'f',
      title: 'Slab, 3',
      data: { inspector: 'ann', volume: 3 },
      metadata: { savedBy: 'Inspector', token: 'object' },
      createdDate: expect.any(Number),
      owner: 'ann',
      reviewers: [],
      isArchived: false,
      relationsData: {},
    },
  ]);
  expect(instance.canDelete()).toBe(false);
});

test('without the hooks an instance is free, and without a user there is none', async () => {
  hooks = { canSave: '() => ({ value: false })', onCreate: '() => ({ title: "no" })' };
  const instance = await controller.createEntity({ formId: 'f' }, {});
  await controller.createFormInstance(instance);
  expect(writes()).toHaveLength(1);
  CurrentUser.dropUser();
  await expect(controller.createEntity({ formId: 'f' })).rejects.toThrow(
    'formInstance createEntity error: current user not found',
  );
});

/** Can be sent again after a lost answer. */
const removal = (path: string) => [
  { op: 'add', path, value: null },
  { op: 'remove', path },
];

/** Each save has its date. */
const update = (...patch: object[]) => ({
  ids: ['i'],
  patch: [...patch, { op: 'add', path: '/updatedDate', value: expect.any(Number) }],
});

test('an update sends what the user has changed, compared with what was last sent', async () => {
  const first = await open();
  expect(await controller.updateFormInstance(first, true)).toMatchObject({ data: { volume: 5 } });
  expect(writes()).toEqual([]);

  first.data = { ...first.data, volume: 7 };
  // A colleague's change, which the open instance does not show yet.
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'i', data: { volume: 5, grade: 'B30' } });
  const second = await controller.updateFormInstance(first, true);
  expect(second.data).toEqual({ volume: 7, grade: 'B30' });

  // No event has confirmed the first write.
  second.data = { grade: 'B30', volume: 5 };
  const third = await controller.updateFormInstance(second, true);
  third.data = { grade: 'B30' };
  await controller.updateFormInstance(third, true);
  expect(writes()).toEqual([
    update({ op: 'replace', path: '/data/volume', value: 7 }),
    update({ op: 'add', path: '/data/volume', value: 5 }),
    update(...removal('/data/volume')),
  ]);
});

test('after a lost answer the server gets what the user shows, emptied fields included', async () => {
  const instance = await open();
  instance.data = { ...instance.data, cover: 'film' };
  losesAnswer = true;
  await expect(controller.updateFormInstance(instance, true)).rejects.toBe(LOST);
  losesAnswer = false;
  stored = { ...stored, data: { volume: 5, grade: 'B25', cover: 'film' } };

  instance.data = { volume: 5, grade: 'B25' };
  const saved = await controller.updateFormInstance(instance, true);
  expect(writes().at(-1)).toEqual(update(...removal('/data/cover')));
  // The event of that write has not come yet.
  saved.title = 'Wall';
  expect((await controller.updateFormInstance(saved, true)).data).toEqual({ volume: 5, grade: 'B25' });
});

test('a total counts the rows that a colleague has added meanwhile', async () => {
  hooks = {
    onChange: `({ item: { data, ...item } }) => {
      const { rows, rate = 1 } = data;
      const total = _.sumBy(rows, 'sum') * rate;
      return { ...item, data: { ...data, total, advice: total > 310 ? '' : data.advice } };
    }`,
    onSave: '({ item }) => ({ ...item, data: { ...item.data, saves: item.data.saves + 1 } })',
  };
  const [a, b, c] = [1, 20, 300].map((sum) => ({ what: `for ${sum}`, sum }));
  stored = { ...stored, data: { rows: [a], rate: 2, total: 2, saves: 1, advice: 'wait' } };
  const instance = await open();
  stored = { ...stored, data: { rows: [a, b], rate: 2, total: 42, saves: 2, advice: 'wait' } };
  instance.data = { ...instance.data, rows: [a, c], rate: undefined };
  await controller.updateFormInstance(instance, true);
  const { patch } = writes().at(-1) as PatchData;
  expect(applyPatch(stored as PlainItem, patch).data).toEqual({
    rows: [a, b, c],
    rate: null,
    total: 321,
    saves: 2,
    advice: 'wait',
  });
});

const toPhotos = (ids: string) => ids.split('').map((id) => ({ id, originalFileName: '' }));

test.each<[string, boolean, string, string, string]>([
  ['whose save has arrived without an answer, is sent again', true, 'x', 'xy', 'xy'],
  ['whose save has not arrived, is sent again', true, 'x', 'y', 'yx'],
  ['whose save nobody has announced, gets another beside it', false, 'xyz', 'xy', 'xyz'],
])("a photo x, %s, and a colleague's photo y stays", async (_, isLost, next, onServer, expected) => {
  const setPhotos = (data: object, photos: string) => ({ ...data, photos: toPhotos(photos) });
  const instance = await open();
  instance.data = setPhotos(instance.data, 'x');
  losesAnswer = isLost;
  await controller.updateFormInstance(instance, true).catch((failure: unknown) => expect(failure).toBe(LOST));
  losesAnswer = false;
  stored = { ...stored, data: setPhotos(stored.data as object, onServer) };
  const shown = isLost ? instance : (await query.getLatestFormInstance('i', true))!;
  shown.data = setPhotos(shown.data, next);
  expect((await controller.updateFormInstance(shown, true)).data.photos).toEqual(toPhotos(expected));
});

test('what the user changes after a creation without an answer is not lost', async () => {
  const instance = await controller.createEntity({ formId: 'f', data: { volume: 1 } });
  losesAnswer = true;
  await expect(controller.createFormInstance(instance)).rejects.toBe(LOST);
  losesAnswer = false;
  stored = writes()[0] as typeof stored;
  instance.data = { volume: 2 };
  await controller.createFormInstance(instance);
  expect(writes().slice(1)).toEqual([
    { ids: [instance.id], patch: [{ op: 'replace', path: '/data/volume', value: 2 }] },
  ]);
});

test('an instance that is gone cannot be updated; only the removal of an orphan may fail in silence', async () => {
  const gone = await controller.createEntity({ id: 'gone', formId: 'f' });
  gone.title = 'New';
  await expect(controller.updateFormInstance(gone)).rejects.toThrow(expect.objectContaining({ message: '' }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  isOffline = true;
  await expect(controller.removeFormInstances(['i'])).rejects.toBe(LOST);
  await controller.removeOrphans(['i']);
});

test('a form whose hooks are not known allows nothing, and a changed hook acts at once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await query.getFormInstanceById('i');
  isOffline = true;
  await expect(open()).rejects.toBe(LOST);
  isOffline = false;
  expect((await open()).canDelete()).toBe(true);

  hooks = { canDelete: '() => false' };
  Broadcast.trig(HookEvents.onUpdated, { id: 'canDelete' });
  expect((await open()).canDelete()).toBe(false);
  isOffline = true;
  Broadcast.trig(HookEvents.onRemove, { canDelete: true });
  expect((await open()).canDelete()).toBe(false);

  isOffline = false;
  hooks = {};
  const socket = { target: { url: 'wss://forms' } };
  const subscription = { id: 'ann', type: 'user' };
  Broadcast.trig(WebsocketEvents.onSocketClose, socket, subscription);
  Broadcast.trig(WebsocketEvents.onSocketOpen, socket, subscription);
  expect((await open()).canDelete()).toBe(true);

  isOffline = true;
  Broadcast.trig(CalverinEvents.onLogout);
  Broadcast.trig(CalverinEvents.onLogin, {});
  await expect(open()).rejects.toBe(LOST);
});

test.each<[string, Hooks]>([
  ['a typing error in "onChange"', { onChange: '({ item }) => ({ ...item }' }],
  ['a failing "onChange"', { onChange: '() => { throw new Error("x") }' }],
  ['an "onChange" that returns rubbish', { onChange: '({ item }) => ({ ...item, title: {}, data: "all" })' }],
  ['hooks that return nothing', { onChange: '() => {}', onCreate: '() => {}', onSave: '() => {}' }],
])('with %s the form opens', async (_, given) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  hooks = given;
  const instance = await open();
  expect(instance.onSave()).toMatchObject({ title: 'Slab', data: { volume: 5, grade: 'B25' } });
});

test('a hook that returns only the answers does not take the instance out of its form', async () => {
  hooks = { onChange: '({ item }) => ({ data: item.data })', onSave: '({ item }) => ({ data: item.data })' };
  const instance = await open();
  expect(instance.formId).toBe('f');
  await controller.updateFormInstance(instance, true);
  expect(JSON.stringify(writes())).not.toContain('/formId');
});

test('answers are never replaced by something else', async () => {
  hooks = { onSave: '({ item }) => ({ ...item, data: "all" })' };
  await expect(controller.updateFormInstance(await open(), true)).rejects.toThrow('"data"');
  expect(writes()).toEqual([]);
});

test('a task and its form are one object under the hooks of the form', async () => {
  hooks = {
    canCreate: '({ user }) => user.position === "Inspector"',
    canChange: '({ base, changes }) => ({ value: !("task.state" in changes), errorMessage: base.task.title })',
    onChange: '({ item }) => ({ ...item, formInstance: { ...item.formInstance, title: item.task.title } })',
    onCreate: '({ item }) => ({ ...item, task: { ...item.task, title: "New" } })',
  };
  const repository = new TaskAggregateRepository();
  const task = await repository.getById('t');
  task.title = 'Gap';
  expect([task.id, task.toDTO().formInstance.title, task.base.task.title]).toEqual(['t', 'Gap', 'Crack']);
  expect(() => (task.state = 'verified')).toThrow('Crack');
  task.projectId = '';
  task.points = null;
  expect(task.toDTO().task).toMatchObject({ projectId: 'p1', points: null });
  expect(task.toPlainObject()).toMatchObject({ id: 't', type: 'task', title: 'Gap', projectId: 'p1' });

  expect((await repository.createEntity({ formId: 'f' })).title).toBe('New');
  expect(repository.canCreate()).toBe(true);
  CurrentUser.setUser({ ...USER, position: 'Driver' });
  expect(repository.canCreate()).toBe(false);
});
