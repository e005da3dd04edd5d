import { expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { CurrentUser } from '~/server/session/CurrentUser';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { UploadFailureNotice } from './UploadFailureNotice';

test('the user is told once of the files that were refused together, but not of one that only has to wait', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const told: string[] = [];
  onTestFinished(notify.fill((_, text) => void told.push(text)));
  onTestFinished(translateText.fill((...parts) => parts.join(' ')));
  const bus = new EventBus('notices');
  UploadFailureNotice.install(bus);
  const fail = (status: number, originalName = 'wall.jpg') =>
    bus.trig(UploaderEvents.onFailUpload, {
      item: {
        id: status + originalName,
        userId: CurrentUser.getUserId(),
        status: 'error',
        data: { originalName },
      } as UploadCopy,
      data: { status },
    });
  for (const status of [401, 408, 429, 503]) fail(status);
  vi.runAllTimers();
  expect(told).toEqual([]);
  for (const name of ['wall.jpg', 'a & b.jpg', 'wall.jpg']) fail(413, name);
  vi.runAllTimers();
  expect(told).toEqual(['attachments.errors.refused wall.jpg, a &amp; b.jpg']);
});

test('a phone tells once that its files would be lost with the app, however many there are', () => {
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  const told: string[] = [];
  onTestFinished(notify.fill((_, text) => void told.push(text)));
  onTestFinished(() => void vi.restoreAllMocks());
  const bus = new EventBus('kept');
  UploadFailureNotice.install(bus);
  const prepare = (data: object) => bus.trig(UploaderEvents.onPreprocessDone, { data } as UploadCopy);
  prepare({ type: 'fileSelect', uploadPhotoPath: 'uploads/a.jpg' });
  expect(told).toEqual([]);
  for (let count = 0; count < 3; count++) prepare({ type: 'fileSelect' });
  expect(told).toEqual(['attachments.errors.notKept']);
});
