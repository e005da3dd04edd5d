import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { Suspend } from '~/kernel/base/Suspend';
import { Helper } from '~/kernel/Helper';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { PermissionCollection } from '~/access/PermissionCollection';
import { AttachCacherStatus } from '~/offline-store/uploads/AttachCacherStatus';
import type { Elements } from '~/page-framework/dom/dom';
import { showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { DownloadService } from '~/viewer/DownloadService';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AttachmentsTabListClass } from './AttachmentsTabListClass';
import { ProjectAttachmentsPageClass } from './ProjectAttachmentsPageClass';

beforeEach(() => {
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
});

test('a project is not called removed while the rights to it are still being read', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  let hasRights = false;
  let learnRights = () => {};
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => {
    learnRights = () => {
      hasRights = true;
      done?.(false);
    };
  });
  const getById = async () => (hasRights ? { id: 'tower', name: 'Tower' } : undefined);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const watched = vi.spyOn(AttachmentsTabListClass.prototype, 'watchProject').mockReturnValue();
  const content = showMarkup('<div><div class="attachments-container"></div></div>');
  const page = new ProjectAttachmentsPageClass();
  onTestFinished(() => page.onHide());
  page.prepareDomContent(content);
  page.onShow();
  await new Promise((resolve) => setTimeout(resolve));
  expect(content.hasClass('show-item-removed')).toBe(false);
  learnRights();
  await expect.poll(() => watched.mock.calls.length).toBe(1);
});

test.each([
  ['when the connection is back', () => Broadcast.trig(OnlineCheckEvents.online)],
  ['when the user asks for it', (content: Elements) => tap(content, '.has-load-failed .do-load-again')],
])('a project that could not be read is read again %s', async (_, readAgain) => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  const project = { id: 'tower', name: 'Tower' };
  const getById = vi.fn(async () => project).mockRejectedValueOnce({ status: 0 });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const watched = vi.spyOn(AttachmentsTabListClass.prototype, 'watchProject').mockReturnValue();
  const content = showMarkup(
    '<div><div class="attachments-container"><button class="btn-link do-load-again"></button></div></div>',
  );
  const page = new ProjectAttachmentsPageClass();
  page.prepareDomContent(content);
  page.onShow();
  await expect.poll(() => content.find('.has-load-failed').length).toBe(1);
  expect(watched).not.toHaveBeenCalled();
  readAgain(content);
  await expect.poll(() => watched.mock.calls).toEqual([[project]]);
  page.onHide();
});

test('"Download" takes nothing while the files of another project load', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  let answer = () => {};
  const file = (id: string) => ({ id, type: 'attachment', originalName: id, fileSize: 1 });
  const getByParentPath = vi
    .fn(() => new Promise((resolve) => (answer = () => resolve([file('second')]))))
    .mockResolvedValueOnce([file('first')]);
  const query = { getByParentPath, getByIds: async () => [] };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  const download = vi.spyOn(DownloadService, 'start').mockResolvedValue();
  const ask = vi.spyOn(DownloadService, 'getDownloadAttachmentsToken').mockReturnValue(new Suspend());
  const content = showMarkup('<div><i class="btn-attach-download"></i><div class="items-list"></div></div>');
  const list = new AttachmentsTabListClass();
  list.prepareContent(content);
  list.onShow();
  onTestFinished(() => list.onHide());
  const press = () => {
    download.mockClear();
    tap(content, '.btn-attach-download');
    download.mock.lastCall?.[0]();
    return ask.mock.lastCall?.[0];
  };

  list.watchProject({ id: 'a', type: 'project' });
  await expect.poll(press).toEqual(['first']);
  ask.mockClear();
  list.watchProject({ id: 'b', type: 'project' });
  expect(press()).toBeUndefined();
  await expect.poll(() => getByParentPath.mock.calls.length).toBe(2);
  answer();
  await expect.poll(press).toEqual(['second']);
});

test('"Download" takes what a search finds that was typed just before', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  const files = ['wall', 'roof'].map((id) => ({ id, type: 'attachment', originalName: id, fileSize: 1 }));
  const query = { getByParentPath: async () => files, getByIds: async () => [] };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  vi.spyOn(DownloadService, 'start').mockImplementation(async (ask) => void ask());
  const ask = vi.spyOn(DownloadService, 'getDownloadAttachmentsToken').mockReturnValue(new Suspend());
  const content = showMarkup(
    '<div><p class="search-block"><input class="search-field"></p><i class="btn-attach-download"></i><div class="items-list"></div></div>',
  );
  const list = new AttachmentsTabListClass({ search: true });
  list.prepareContent(content);
  list.onShow();
  onTestFinished(() => list.onHide());
  list.watchProject({ id: 'a', type: 'project' });
  const field = content.find('.search-field');
  const press = () => (tap(content, '.btn-attach-download'), ask.mock.lastCall?.[0]);
  field.val('roof').trigger('input');
  await expect.poll(press).toEqual(['roof']);
  await expect.poll(() => list.getSearchValue()).toBe('roof');
  await new Promise((resolve) => setTimeout(resolve));
  field.val('wall').trigger('input');
  expect(press()).toEqual(['wall']);
});

const TOWER = '/tower:PROJECT';

function openTower(getByParentPath: () => Promise<object[]>): void {
  onTestFinished(startDataSide.fill(async () => {}));
  const query = { getByParentPath, getByIds: async () => [] };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  const list = new AttachmentsTabListClass();
  list.prepareContent(showMarkup('<div><div class="items-list"></div></div>'));
  list.onShow();
  onTestFinished(() => list.onHide());
  list.watchProject({ id: 'tower', type: 'project' });
}

test.each<[string, () => void, number]>([
  ['a file of the list', () => Broadcast.trig(AttachmentEvents.onUpdated, { id: 'wall' }), 1],
  ['a task of the list', () => Broadcast.trig(ProjectTaskEvents.onUpdated, { id: 'crack' }), 1],
  ['a task that goes', () => Broadcast.trig(ProjectTaskEvents.onDeleted, { crack: true }), 1],
  ['a file that goes', () => Broadcast.trig(AttachmentEvents.onDeleted, { wall: true }), 1],
  ['a new file', () => Broadcast.trig(AttachmentEvents.onCreated, { id: 'b', ancestry: `${TOWER}/x:TASK` }), 1],
  ['a folder that goes', () => Broadcast.trig(ProjectEntriesEvents.beforeRemove, { walls: true }), 1],
  ['a restored plan', () => Broadcast.trig(ProjectEntriesEvents.onPlanUpdated, { id: 'b', ancestry: TOWER }), 1],
  ['a renamed folder', () => Broadcast.trig(ProjectEntriesEvents.onFolderUpdated, { id: 'walls', name: 'Walls' }), 0],
  ['a file elsewhere', () => Broadcast.trig(AttachmentEvents.onCreated, { id: 'b', ancestry: '/bridge:PROJECT' }), 0],
  ['a task elsewhere', () => Broadcast.trig(ProjectTaskEvents.onUpdated, { id: 'other' }), 0],
  ['a user', () => Broadcast.trig(UserEntriesEvents.onUserUpdated, { id: 'anna' }), 0],
])('the files of a project are read again only for what concerns them: %s', async (_, change, expected) => {
  onTestFinished(() => void vi.restoreAllMocks());
  const ancestry = `${TOWER}/walls:FOLDER/crack:TASK`;
  const file = { id: 'wall', parentId: 'crack', ancestry, type: 'attachment', originalName: 'wall' };
  const getByParentPath = vi.fn(async () => [file]);
  openTower(getByParentPath);
  await expect.poll(() => getByParentPath.mock.calls.length).toBe(1);
  await new Promise((resolve) => setTimeout(resolve, 50));
  getByParentPath.mockClear();
  change();
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(getByParentPath).toHaveBeenCalledTimes(expected);
});

test('a slow read of a project ends although colleagues elsewhere go on working', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  const read = vi.fn(() => new Promise<object[]>((resolve) => setTimeout(() => resolve([]), 500)));
  openTower(read);
  for (let times = 0; times < 20; times++) {
    Broadcast.trig(AttachmentEvents.onCreated, { id: 'b', ancestry: '/bridge:PROJECT' });
    await vi.advanceTimersByTimeAsync(250);
  }
  // Until the first read has ended, nobody knows what lies in the project.
  expect(read.mock.calls.length).toBeLessThan(5);
});

test('a phone asks for the pictures that it could not download without a network once it is back', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(Helper, 'isNative', 'get').mockReturnValue(true);
  const download = vi.spyOn(AttachCacherStatus, 'getThumbFromEntity').mockImplementation((_, done) => done(true, ''));
  openTower(async () => [{ id: 'wall', type: 'attachment', originalName: 'wall.png', urlToThumbnail: 'small.png' }]);
  await expect.poll(() => download.mock.calls.length).toBe(1);
  Broadcast.trig(OnlineCheckEvents.online);
  await expect.poll(() => download.mock.calls.length).toBe(2);
});
