import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { Notify } from '~/components/notices/Notify';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CreateReportDialogPresenter } from './CreateReportDialogPresenter';

const upload = (id: string) =>
  ({ id: `u${id}`, data: { additionalData: { createDocument: { id } } } }) as unknown as UploadCopy;
const PHOTO = upload('photo');
const STORED = { photos: [{ id: 'photo', url: 'photo.jpg' }] };

const arrive = (presenter: CreateReportDialogPresenter) => {
  vi.spyOn(Uploader, 'getUploadsByEntryId').mockReturnValue([]);
  Broadcast.trig(UploaderEvents.onDoneUpload, { item: PHOTO, data: {} });
  presenter.onChangeFormData(STORED);
};

const makeForm = (data: object) => {
  const form = { data, toDTO: () => ({ data: form.data }), canSave: () => {}, onSave: () => ({ data: form.data }) };
  return Object.assign(form, { clone: () => makeForm(form.data) });
};

/** The presenter with the form of a template, which begins with `data`. */
async function open(
  data: object,
  generateReport: (id: string, data: unknown) => Promise<void> = async () => {},
  reportParams?: object,
): Promise<CreateReportDialogPresenter> {
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.restoreAllMocks());
  const controller = { createEntity: async () => makeForm(data), generateReport };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => ({ scheme: {} }) } as never);
  const presenter = new CreateReportDialogPresenter();
  await presenter.setCurrentTemplate({ id: 'letter', formId: 'f' } as StrapiReportTemplate, reportParams);
  return presenter;
}

test.each<[string, (presenter: CreateReportDialogPresenter) => void, sent: unknown[], notices: unknown[]]>([
  ['has arrived', arrive, [STORED], []],
  [
    'was refused',
    () => Broadcast.trig(UploaderEvents.onFailUpload, { item: PHOTO, data: { status: 403 } }),
    [],
    [expect.stringMatching(/Документ не создан|was not made/)],
  ],
  ['has lost its connection', () => Broadcast.trig(OnlineCheckEvents.offline, false), [], ['system.checkServConn']],
  ['still waits when the dialog closes', (presenter) => (presenter.end(), arrive(presenter)), [], []],
])('a document whose photo %s', async (_, act, sent, notices) => {
  const notified: string[] = [];
  const generateReport = vi.fn(async (_id: string, _data: unknown) => {});
  onTestFinished(notify.fill((__, key) => void notified.push(key)));
  vi.spyOn(Notify, 'info').mockReturnValue(undefined);
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(Uploader, 'getUploadsByEntryId').mockReturnValue([upload('other'), PHOTO]);
  const presenter = await open({ photos: [{ id: 'photo', url: '' }] }, generateReport);

  const ending = presenter.onSubmitForm({}, () => {});
  await new Promise((resolve) => setTimeout(resolve));
  expect(generateReport).not.toHaveBeenCalled();
  act(presenter);
  await ending;
  expect(generateReport.mock.calls.map(([, data]) => data)).toEqual(sent);
  expect(notified).toEqual(notices);
  expect(presenter.formInstance).toBeDefined();
});

test('what was entered for a document when the session ended returns with the next one, until the document is made', async () => {
  const logIn = () => CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' });
  const save = vi.spyOn(DraftStorage, 'save');
  vi.spyOn(Notify, 'info').mockReturnValue(undefined);
  logIn();
  onTestFinished(() => CurrentUser.dropUser());
  const former = await open({});
  former.onChangeFormData({ reason: 'Crack' });
  await expect.poll(() => save.mock.lastCall?.[1]).toContain('Crack');
  CurrentUser.dropUser();
  former.end();
  logIn();
  const ofOther = await open({}, undefined, { ids: ['other'] });
  const next = await open({});
  await expect.poll(() => next.formInstance?.data).toEqual({ reason: 'Crack' });
  expect(ofOther.formInstance?.data).toEqual({});
  await next.onSubmitForm({}, () => {});
  await expect(DraftStorage.read('document letter')).resolves.toBe('');
});

test('who has a document made while files of his forms or a status are still on their way is told that it lacks them', async () => {
  vi.spyOn(Notify, 'info').mockReturnValue(undefined);
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, key) => void notices.push(key)));
  const make = async () => {
    await (await open({})).onSubmitForm({}, () => {});
    await new Promise((resolve) => setTimeout(resolve));
    return notices.length;
  };
  const uploads = vi.spyOn(Uploader, 'getUploads').mockReturnValue([{ ...PHOTO, entryId: 'task' }]);
  expect(await make()).toBe(0);
  uploads.mockReturnValue([{ ...PHOTO, entryId: '' }]);
  expect(await make()).toBe(1);
  uploads.mockReturnValue([]);
  onTestFinished(getUnsentEdits.fill(async (type) => (type === ObjectType.INSPECTION_REQUEST ? ['accepted'] : [])));
  expect(await make()).toBe(2);
});
