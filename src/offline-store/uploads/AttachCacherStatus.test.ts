import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { AttachCacherStatus } from './AttachCacherStatus';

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
