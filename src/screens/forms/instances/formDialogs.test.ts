import { ContainerModule } from 'inversify';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { StandardContext } from '~/data/core/StandardContext';
import { applyPatch } from '~/data/queue/applyPatch';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { FormContextClass } from '~/entities/form/FormContextClass';
import { FormInstanceContextClass } from '~/entities/form-instance/FormInstanceContextClass';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { HookContextClass } from '~/entities/hook/HookContextClass';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { Route } from '~/page-framework/router/Route';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceDiType } from './FormInstanceDiType';
import { FormInstanceListPresenter } from './FormInstanceListPresenter';

const undrawn = () => Promise.resolve(() => ({ remove() {}, removeLater() {} }));

class EditDialog extends FormInstanceDialogPresenter {
  protected override loadDialog = undrawn;
}

class CreationDialog extends AddFormInstanceDialogPresenter {
  protected override loadDialog = undrawn;
}

let stored: PlainItem;
let held: Promise<void> | undefined;
let scheme: object = {};
const hooks = ['() => true', '() => false'].map((script, index) => ({
  id: `${index}`,
  form: 'ruled',
  hookType: HOOK_TYPE.CAN_CREATE,
  function: script,
}));

hooks.push({
  id: 'total',
  form: 'sums',
  hookType: HOOK_TYPE.ON_CHANGE as never,
  function: '({ item }) => ({ ...item, data: { ...item.data, total: _.sum(item.data.rows) } })',
});

const rest = new RecordingRestService(async (request, body) => {
  await held;
  if (request.startsWith('GET /hooks')) return hooks;
  if (request.startsWith('GET /forms')) return [{ id: 'f', title: 'Permit', scheme }];
  if (request.startsWith('POST')) stored = body as PlainItem;
  if (request.startsWith('PATCH')) {
    stored = applyPatch(stored, (body as { patch: Parameters<typeof applyPatch>[1] }).patch);
  }
  return [stored];
});
const ground = { restService: rest, archive: new ArchiveServiceClass(rest) };
AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://forms' };
startDataSide.fill(async () => {});
DomainContextProvider.addContext(new StandardContext(FormInstanceContextClass, ground))
  .addContext(new StandardContext(FormContextClass, ground))
  .addContext(new StandardContext(HookContextClass, ground));

beforeEach(() => CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' }));
afterEach(() => {
  vi.restoreAllMocks();
  CurrentUser.dropUser();
});

test('a value that is set back while its save is under way is saved too', async () => {
  stored = { id: 'i', formId: 'f', createdDate: 1, data: { floor: 1, room: 1 } } as PlainItem;
  const dialog = new EditDialog();
  await dialog.showModal({ id: 'i' });
  dialog.onChangeData({ floor: 2, room: 1 });
  const first = dialog.onClickSaveChanges();
  dialog.onChangeData({ floor: 1, room: 2 });
  await Promise.all([first, dialog.onClickSaveChanges()]);
  expect([dialog.item!.data, stored]).toMatchObject([{ floor: 1, room: 2 }, { data: { floor: 1, room: 2 } }]);
  dialog.onClose();
});

test('a total counts the row that a colleague has saved just before', async () => {
  stored = { id: 'i', formId: 'sums', createdDate: 1, data: { rows: [1], total: 1 } } as PlainItem;
  const dialog = new EditDialog();
  await dialog.showModal({ id: 'i' });
  dialog.onChangeData({ rows: [1, 20], total: 1 });
  expect(dialog.item!.data).toEqual({ rows: [1, 20], total: 21 });
  stored = { ...stored, data: { rows: [1, 300], total: 301 } };
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'i', data: { rows: [1, 300], total: 301 } });
  await dialog.onClickSaveChanges();
  expect(stored.data).toEqual({ rows: [1, 300, 20], total: 321 });
  dialog.onClose();
});

test('a save that waits for the former one is not sent as the next user', async () => {
  stored = { id: 'i', formId: 'f', createdDate: 1, data: { floor: 1 } } as PlainItem;
  const dialog = new EditDialog();
  await dialog.showModal({ id: 'i' });
  rest.requests.length = 0;
  let answer = () => {};
  held = new Promise((resolve) => (answer = resolve));
  dialog.onChangeData({ floor: 2 });
  const first = dialog.onClickSaveChanges();
  await expect.poll(() => rest.requests).toHaveLength(1);
  dialog.onChangeData({ floor: 3 });
  const second = dialog.onClickSaveChanges();
  dialog.onClose();
  CurrentUser.dropUser();
  CurrentUser.setUser({ id: 'ben', accessToken: 'x.e30.z' });
  answer();
  await Promise.all([first, second]);
  expect(stored).toMatchObject({ data: { floor: 2 } });
});

test('a new form takes no entries while it is being created, since its dialog closes then', async () => {
  const dialog = new CreationDialog();
  await dialog.showModal({ data: { formId: 'f' } });
  dialog.onChangeFormData({ title: 'Roof' });
  const creating = dialog.onClickCreate();
  dialog.onChangeFormData({ title: 'Roof and walls' });
  expect(dialog.item!.data).toEqual({ title: 'Roof' });
  await creating;
  expect([dialog.isOpen, stored]).toMatchObject([false, { data: { title: 'Roof' } }]);
});

test('on a phone, a new form that is begun from another one of its kind is empty, and leaves what is kept of that', async () => {
  const kept = new Map<string, string>();
  vi.spyOn(DraftStorage, 'read').mockImplementation(async (place) => kept.get(place) ?? '');
  vi.spyOn(DraftStorage, 'save').mockImplementation(async (place, text) => void kept.set(place, text));
  const read = () => [...kept.values()].join('');
  const [dialog, inner] = [new CreationDialog(), new CreationDialog()];
  await dialog.showModal({ data: { formId: 'f' } });
  dialog.onChangeFormData({ title: 'Roof' });
  await expect.poll(read, { timeout: 3000 }).toContain('Roof');
  await inner.showModal({ data: { formId: 'f' } });
  await new Promise((resolve) => setTimeout(resolve));
  expect(inner.item!.data).toEqual({});
  inner.onClose();
  expect(read()).toContain('Roof');
  dialog.onClose();
  expect(read()).toBe('');
});

test.each([true, false])('of a form and a new one, only what was chosen last appears', async (isNewLast) => {
  stored = { id: 'i', formId: 'f', createdDate: 1, data: {} } as PlainItem;
  const [edit, creation] = [new EditDialog(), new CreationDialog()];
  const dialogs = new ContainerModule(({ bind }) => {
    bind(FormInstanceDiType.FormInstanceDialogPresenter).toConstantValue(edit);
    bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toConstantValue(creation);
  });
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));
  const list = new FormInstanceListPresenter(() => {});
  list.formId = 'f';
  const choices = [() => list.onClickFormInstanceCard('i'), list.onClickAdd];
  for (const choose of isNewLast ? choices : choices.toReversed()) choose();
  await expect.poll(() => list.isOpeningDialog).toBe(false);
  expect([edit.isOpen, creation.isOpen]).toEqual([!isNewLast, isNewLast]);
});

test.each([
  [true, 'forms.deleted'],
  [false, 'system.checkServConn'],
])('a form that is not found counts as deleted only if the server answers: %s', async (isAnswering, notice) => {
  vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(isAnswering);
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  const dialog = new (class extends EditDialog {
    protected override readItem = async () => undefined;
  })();
  await dialog.showModal({ id: 'new' });
  expect([notices, dialog.isOpen]).toEqual([[notice], false]);
});

test('a step back while a form is being read gives up its opening', async () => {
  const closeOnBack = vi.spyOn(Route, 'closeOnBack');
  const dialog = new CreationDialog();
  const opening = dialog.showModal({ data: { formId: 'f' } });
  closeOnBack.mock.lastCall![0]();
  await opening;
  expect(dialog.isOpen).toBe(false);
});

test('of two rules that tell who may create a form, the first decides', async () => {
  stored = { id: 'i', formId: 'ruled', createdDate: 1, data: {} } as PlainItem;
  const list = new FormInstanceListPresenter(() => {});
  list.formId = 'ruled';
  onTestFinished(list.formInstances.open());
  await expect.poll(() => list.canCreate).toBe(true);
});

test('what was being filled in when the session ended returns to its user, and to nobody else', async () => {
  stored = { id: 'roof', formId: 'f', createdDate: 1, data: { floor: 1 } } as PlainItem;
  const dialog = new EditDialog();
  const open = async (userId: string) => {
    CurrentUser.setUser({ id: userId, accessToken: 'x.e30.y' });
    await dialog.showModal({ id: 'roof' });
  };
  const save = vi.spyOn(DraftStorage, 'save');
  await open('ann');
  dialog.onChangeData({ floor: 2 });
  await expect.poll(() => save.mock.lastCall?.[1]).toContain('"floor":2');
  CurrentUser.dropUser();
  Broadcast.trig(CalverinEvents.onLogout);
  await open('ben');
  expect(await DraftStorage.read('form roof')).toBe('');
  dialog.onClose();
  await open('ann');
  await expect.poll(() => dialog.item!.data).toEqual({ floor: 2 });
  dialog.onClose();
  expect(await DraftStorage.read('form roof')).toBe('');
});

test('a form that returns after a reload tells of a photo that was still being sent', async () => {
  stored = { id: 'roof', formId: 'f', createdDate: 1, data: {} } as PlainItem;
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const photo = { id: 'a'.repeat(24), originalFileName: '', url: '' };
  for (const photos of [[photo], [{ ...photo, url: 'crack.png' }]]) {
    const edits = { former: { data: {} }, latter: { data: { photos } } };
    vi.spyOn(DraftStorage, 'read').mockResolvedValueOnce(JSON.stringify(edits));
    const dialog = new EditDialog();
    await dialog.showModal({ id: 'roof' });
    await expect.poll(() => dialog.item!.data).toEqual({ photos });
    dialog.onClose();
  }
  expect(notices.map((text) => /files|файлы/.test(text))).toEqual([true, false]);
});

test('what was typed before a form has closed is told if a colleague has locked it meanwhile', async () => {
  const properties = { remark: { type: 'textarea', title: 'Remark' }, kind: { type: 'select', title: 'Kind' } };
  const rows = { type: 'array', items: { properties: { found: { type: 'text', title: 'Found' } } } };
  scheme = { properties: { ...properties, rows } };
  stored = { id: 'roof', formId: 'f', createdDate: 1, data: { remark: 'Dry' } } as PlainItem;
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const data = { remark: 'Wet <1 m', kind: 'a1', rows: [{ found: 'Crack' }] };
  vi.spyOn(DraftStorage, 'read').mockResolvedValueOnce(JSON.stringify({ former: stored, latter: { ...stored, data } }));
  vi.spyOn(FormInstance.prototype, 'canChange').mockImplementation(() => {
    throw new Error('Locked');
  });
  const dialog = new EditDialog();
  await dialog.showModal({ id: 'roof' });
  await expect.poll(() => notices).toHaveLength(2);
  expect(notices).toEqual(['Locked', expect.stringMatching(/Permit.*<br>Remark: Wet &lt;1 m<br>Found: Crack$/)]);
  dialog.onClose();
});

test.each([
  ['gone, and no longer kept', true],
  ['missing, and kept while the server is silent', false],
])('what was typed before a form has closed is told if the form is %s', async (_, isAnswering) => {
  const answering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(isAnswering);
  onTestFinished(() => answering.mockRestore());
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const [former, latter] = [{ work: 'Roof of house 2' }, { work: 'Roof of house 2', remark: 'Wet <1 m' }];
  const edits = { former: { title: 'R&D', data: former }, latter: { data: latter } };
  CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' });
  await DraftStorage.save('form gone', JSON.stringify(edits));
  stored = undefined as unknown as PlainItem;
  const dialog = new EditDialog();
  await dialog.showModal({ id: 'gone' });
  await expect.poll(() => notices).toEqual([expect.stringMatching(/: R&amp;D<br>Wet &lt;1 m$/)]);
  expect(Boolean(await DraftStorage.read('form gone'))).toBe(!isAnswering);
});
