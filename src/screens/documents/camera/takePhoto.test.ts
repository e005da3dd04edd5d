import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { CameraBridge, type PictureCallbacks } from '~/kernel/device/CameraBridge';
import { notify } from '~/kernel/ports/notify';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { LostPhotoNotice } from './LostPhotoNotice';
import { takePhoto } from './takePhoto';

test('after the phone has ended the app behind its camera, the user is told once that the photo may be missing', async () => {
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  vi.spyOn(CameraBridge, 'isCameraAvailable').mockReturnValue(true);
  let camera: PictureCallbacks = {};
  vi.spyOn(CameraBridge, 'getPhotoFromCamera').mockImplementation((callbacks) => void (camera = callbacks!));
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  CurrentUser.setUser({ id: 'anna', accessToken: 'token' });
  LostPhotoNotice.install();
  const startAgain = async () => {
    Broadcast.trig(CalverinEvents.onLogin, { appStarted: true });
    await new Promise((resolve) => setTimeout(resolve, 100));
  };
  const photo = takePhoto();
  camera.onSuccess!('file:///album/1.jpg');
  expect(await photo).toBe('file:///album/1.jpg');
  await startAgain();
  expect(notices).toEqual([]);
  void takePhoto();
  await startAgain();
  await startAgain();
  expect(notices).toEqual(['camera.lostPhoto']);
});
