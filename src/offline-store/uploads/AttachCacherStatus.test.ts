import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { AttachCacherStatus } from './AttachCacherStatus';
import { CacheAttachments } from './CacheAttachments';

test('sent marks are shown until the event of the server brings the new address', async () => {
  const wall = { id: 'wall', urlToFile: 'old.png' } as Attachment;
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: () => Promise.resolve(wall) } as never);
  onTestFinished(() => void vi.restoreAllMocks());
  const show = () => new Promise((resolve) => AttachCacherStatus.getAttachFromEntity(wall, (_, path) => resolve(path)));
  AttachCacherStatus.install();

  const data = { id: 'wall', formerAddress: 'old.png', object: 'data:marked' };
  Broadcast.trig(UploaderEvents.onDoneUpload, { item: { data } as UploadCopy, data: {} });
  expect(await show()).toBe('data:marked');

  wall.urlToFile = 'marked.png';
  Broadcast.trig(AttachmentEvents.onUpdated, wall);
  expect(await show()).toBe('marked.png');
});

test('a phone that can keep no copy shows the file of the server', async () => {
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  vi.spyOn(CacheAttachments, 'download').mockResolvedValue(false);
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  const file = { id: 'door', urlToFile: 'https://site/door.png' };
  const show = () =>
    new Promise((resolve) => AttachCacherStatus.getAttachFromEntity(file, (...shown) => resolve(shown)));
  expect(await show()).toEqual([false, file.urlToFile]);
  isOnline.mockReturnValue(false);
  expect(await show()).toEqual([true, '']);
});
