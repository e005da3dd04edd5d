import { expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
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
  const fail = (status: number, originalName = 'wall.jpg', code?: string, answer?: string) =>
    bus.trig(UploaderEvents.onFailUpload, {
      item: {
        id: status + originalName,
        userId: CurrentUser.getUserId(),
        status: 'error',
        data: { originalName },
      } as UploadCopy,
      data: { status, code, data: answer },
    });
  for (const status of [401, 408, 429, 503]) fail(status);
  vi.runAllTimers();
  expect(told).toEqual([]);
  for (const name of ['wall.jpg', 'a & b.jpg', 'wall.jpg']) fail(413, name);
  vi.runAllTimers();
  expect(told.splice(0)).toEqual(['attachments.errors.refused wall.jpg, a &amp; b.jpg']);

  // A phone's transfer gives this code for a refusal and for a lost connection.
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(false);
  onTestFinished(() => isOnline.mockRestore());
  const failLarge = (times: number) => {
    for (let count = 0; count < times; count++) fail(0, 'crane.mp4', 'u3');
    vi.runAllTimers();
  };
  failLarge(5);
  isOnline.mockReturnValue(true);
  failLarge(2);
  expect(told).toEqual([]);
  failLarge(5);
  expect(told.splice(0)).toEqual(['attachments.errors.notTaken crane.mp4']);

  // Its server is being replaced. Who hears of that adds the photo again.
  const failAtProxy = () => (fail(404, 'roof.jpg', undefined, 'page not found'), vi.runAllTimers());
  for (let count = 0; count < 2; count++) failAtProxy();
  expect(told).toEqual([]);
  failAtProxy();
  expect(told).toEqual(['attachments.errors.notTaken roof.jpg']);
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
