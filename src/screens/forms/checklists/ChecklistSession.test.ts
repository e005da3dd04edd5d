import { runInAction } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Typing } from '~/kernel/dom/Typing';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { StandardContext } from '~/data/core/StandardContext';
import { applyPatch } from '~/data/queue/applyPatch';
import type { PatchData } from '~/data/queue/CommandDto';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { FormInstanceContextClass } from '~/entities/form-instance/FormInstanceContextClass';
import { HookContextClass } from '~/entities/hook/HookContextClass';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ShownForm } from '../custom-form/ShownForm';
import { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { ChecklistSession } from './ChecklistSession';

const LOST = { code: 1000, message: 'Network Error' };
const STORED = { id: 'i', formId: 'f', data: { common: { title: 'Roof' } }, createdDate: 1 };

function install(rest: RecordingRestService) {
  const ground = { restService: rest, archive: new ArchiveServiceClass(rest) };
  AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://forms' };
  startDataSide.fill(async () => {});
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' });
  onTestFinished(() => CurrentUser.dropUser());
  const instances = new StandardContext(FormInstanceContextClass, ground);
  onTestFinished(() => DomainContextProvider['contexts'].clear());
  DomainContextProvider.addContext(instances).addContext(new StandardContext(HookContextClass, ground));
  return { instances, notices };
}

test('answers that could not be sent stay in their checklist, and leave when the connection is back', async () => {
  let failure: object | undefined;
  let held: Promise<void> | undefined;
  const rest = new RecordingRestService(async (request) => {
    await held;
    if (failure && (failure === LOST || request.startsWith('PATCH'))) throw failure;
    return request.startsWith('GET /hooks') ? [] : [STORED];
  });
  const { instances, notices } = install(rest);

  const presenter = new ChecklistInstanceListPresenter(() => {});
  const checklist = (await instances.query().getFormInstanceById('i', true))!;
  const other = Object.assign(checklist.clone(), { id: 'j' });
  runInAction(() => (presenter.formInstances.items = [checklist, other]));
  const open = () => {
    presenter.setCurrentChecklistInstance('i');
    return presenter.session!.follow();
  };
  const close = open();
  failure = LOST;
  presenter.updateChecklistInstance({ ...STORED.data, points: { stairs: 'no' } }, true);
  await vi.waitFor(() => expect(notices).toHaveLength(1));
  failure = { status: 409, message: 'Not today' };
  const data = { ...STORED.data, points: { stairs: 'no', exits: 'yes' } };
  presenter.updateChecklistInstance(data, true);
  await vi.waitFor(() => expect(notices.at(-1)).toBe('Not today'));
  const mayLeavePage = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(mayLeavePage()).toBe(false);
  close();
  await vi.waitFor(() => expect(notices).toHaveLength(3));
  presenter.setCurrentChecklistInstance('j');
  let leave = open();
  expect(presenter.currentChecklistInstance!.data).toEqual(data);

  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  onTestFinished(() => isAnswering.mockRestore());
  const reconnect = (isShortGap = false) => {
    failure = undefined;
    rest.requests.length = 0;
    if (isShortGap) Broadcast.trig(OnlineCheckEvents.checked);
    else Broadcast.trig(WebsocketEvents.onSocketOpen, { target: { url: '' } }, { id: 'ann', type: 'user' });
  };
  reconnect();
  await vi.waitFor(() => expect(rest.requests.join()).toContain('PATCH'));
  await vi.waitFor(() => expect(mayLeavePage()).toBe(true));

  failure = LOST;
  presenter.updateChecklistInstance({ ...data, points: { stairs: 'yes' } }, true);
  await vi.waitFor(() => expect(notices).toHaveLength(4));
  leave();
  await vi.waitFor(() => expect(notices).toHaveLength(5));
  // The sockets outlast a gap of a second.
  reconnect(true);
  await vi.waitFor(() => expect(rest.requests.join()).toContain('PATCH'));
  leave = open();

  // The next user must not send them, however late the answer to a read comes.
  failure = LOST;
  presenter.updateChecklistInstance({ ...data, points: { stairs: 'none' } }, true);
  await vi.waitFor(() => expect(notices).toHaveLength(6));
  let answer = () => {};
  held = new Promise((resolve) => (answer = resolve));
  reconnect();
  await vi.waitFor(() => expect(rest.requests).toHaveLength(1));
  // Each answer is sent at once, so it may be the one from which the user learns that his session has ended.
  presenter.updateChecklistInstance({ ...data, points: { stairs: 'closed' } }, true);
  await vi.waitFor(() => expect(rest.requests).toHaveLength(2));
  CurrentUser.dropUser();
  Broadcast.trig(CalverinEvents.onLogout);
  leave();
  CurrentUser.setUser({ id: 'ben', accessToken: 'x.e30.z' });
  answer();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(rest.requests.join()).not.toContain('PATCH');
  expect(mayLeavePage()).toBe(true);

  // They wait for their own user.
  failure = undefined;
  CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' });
  const next = new ChecklistInstanceListPresenter(() => {});
  runInAction(() => (next.formInstances.items = [checklist]));
  next.setCurrentChecklistInstance('i');
  onTestFinished(next.session!.follow());
  await vi.waitFor(() => expect(JSON.stringify(rest.bodies.at(-1))).toContain('"stairs":"closed"'));
  await vi.waitFor(() => expect(mayLeavePage()).toBe(true));
});

test('a checklist that a colleague deletes lets its user go, and tells him what he had typed', async () => {
  let stored: object[] = [STORED];
  const rest = new RecordingRestService((request) => (request.startsWith('GET /hooks') ? [] : stored));
  speakInTests('en');
  const { instances, notices } = install(rest);
  const checklist = (await instances.query().getFormInstanceById('i', true))!;
  const session: ChecklistSession = new ChecklistSession(
    checklist,
    () => undefined,
    () => close(),
  );
  const close = session.follow();
  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(false);
  onTestFinished(() => isAnswering.mockRestore());
  const typing = vi.spyOn(Typing, 'awaitEnd').mockReturnValue(new Promise(() => {}));
  onTestFinished(() => typing.mockRestore());
  session.change({ ...STORED.data, remark: 'A loose handrail' }, true);
  await expect.poll(() => DraftStorage.read('form i')).toContain('handrail');
  stored = [];
  rest.requests.length = 0;
  const tellRemoval = () => Broadcast.trig(FormInstanceEvents.onRemove, { i: true } as never);
  tellRemoval();
  await vi.waitFor(() => expect(rest.requests).toHaveLength(1));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect([session.hasUnsaved, notices]).toEqual([true, []]);
  isAnswering.mockReturnValue(true);
  tellRemoval();
  await vi.waitFor(() => expect(notices).toEqual(['The form has been deleted<br>A loose handrail']));
  await expect.poll(() => DraftStorage.read('form i')).toBe('');
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true);
  expect(rest.requests.join()).not.toContain('PATCH');
});

test('a checklist that is opened again at once has the answers that its list still lacks, and later those of a colleague', async () => {
  const { instances } = install(
    new RecordingRestService(async (request) => (request.startsWith('GET /hooks') ? [] : [STORED])),
  );
  const presenter = new ChecklistInstanceListPresenter(() => {});
  const checklist = (await instances.query().getFormInstanceById('i', true))!;
  const other = Object.assign(checklist.clone(), { id: 'j' });
  const list = (listed: typeof checklist) => runInAction(() => (presenter.formInstances.items = [listed, other]));
  list(checklist);
  presenter.setCurrentChecklistInstance('i');
  const { session } = presenter;
  const data = { ...STORED.data, points: { stairs: 'no' } };
  presenter.updateChecklistInstance(data, true);
  await vi.waitFor(() => expect(session!.hasUnsaved).toBe(false));
  presenter.setCurrentChecklistInstance('j');
  presenter.setCurrentChecklistInstance('i');
  expect(presenter.currentChecklistInstance!.data).toEqual(data);

  const latest = { ...STORED.data, points: { stairs: 'yes' } };
  list(Object.assign(checklist.clone(), { data: latest, updatedDate: Date.now() + 1000 }));
  presenter.setCurrentChecklistInstance('i');
  expect(presenter.currentChecklistInstance!.data).toEqual(latest);
});

test('of two people who type in the same text, the one who leaves it last is told what the other has written', async () => {
  let stored: PlainItem = { ...STORED, id: 'k' };
  let isLost = false;
  let isReadLost = false;
  const rest = new RecordingRestService((request, body) => {
    if (isLost || (isReadLost && request.startsWith('GET'))) throw LOST;
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /hooks') ? [] : [stored];
  });
  const { instances, notices } = install(rest);
  const checklist = (await instances.query().getFormInstanceById('k', true))!;
  const form = { id: 'f', scheme: { properties: { remark: { type: 'textarea', title: 'Remark' } } } } as ShownForm;
  const session = new ChecklistSession(
    checklist,
    () => form,
    () => {},
  );
  const close = session.follow();

  const typing = vi.spyOn(Typing, 'awaitEnd').mockReturnValue(new Promise(() => {}));
  onTestFinished(() => typing.mockRestore());
  for (const remark of ['T', 'Two lamps']) session.change({ ...STORED.data, remark }, true);
  stored = { ...stored, data: { ...STORED.data, remark: 'A loose handrail' } };
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'k', data: stored.data as object });
  await vi.waitFor(() => expect(notices).toEqual([expect.stringContaining('Remark: A loose handrail')]));
  expect(session.checklist.data).toMatchObject({ remark: 'Two lamps' });
  Broadcast.trig(DeviceEvents.pause, new Event('pause'));
  await vi.waitFor(() => expect(stored.data).toMatchObject({ remark: 'Two lamps' }));
  expect(rest.requests.filter((request) => request.startsWith('PATCH'))).toHaveLength(1);

  // Nobody tells a closed checklist what others have written while the connection was lost.
  await vi.waitFor(() => expect(session.hasUnsaved).toBe(false));
  notices.length = 0;
  isLost = true;
  session.change({ ...STORED.data, remark: 'Three lamps' }, true);
  close();
  await vi.waitFor(() => expect(notices.splice(0)).toHaveLength(1));
  isLost = false;
  stored = { ...stored, data: { ...STORED.data, remark: 'A loose step' } };
  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  onTestFinished(() => isAnswering.mockRestore());
  rest.requests.length = 0;
  isReadLost = true;
  Broadcast.trig(OnlineCheckEvents.checked);
  await vi.waitFor(() => expect(rest.requests).toHaveLength(1));
  isReadLost = false;
  await vi.waitFor(() => {
    for (const isFound of [false, true]) {
      isAnswering.mockReturnValue(isFound);
      Broadcast.trig(OnlineCheckEvents.checked);
    }
    expect(stored.data).toMatchObject({ remark: 'Three lamps' });
  });
  expect(notices).toEqual([expect.stringContaining('Remark: A loose step')]);
});
