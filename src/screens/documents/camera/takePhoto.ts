import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { CameraBridge } from '~/kernel/device/CameraBridge';
import { CameraClass } from '~/kernel/device/CameraClass';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { PhoneDrafts } from '~/offline-store/storage/PhoneDrafts';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';

/** The address of a file on the phone, or the picture itself. */
export type TakenPhoto = string | HTMLCanvasElement;

/** The place of a draft that is there while the phone's camera is open, or its file picker. */
const OPEN_CAMERA = 'open camera';
const OPEN_PICKER = 'picker';

/** Asks the user for a photo. Resolves to undefined if he takes none. */
export function takePhoto(): Promise<TakenPhoto | undefined> {
  return platform.isNative ? takeWithPhone() : takeInBrowser();
}

/** Notes whether the user is choosing files when the app is put away. An iPhone's picker is a part of the app, and does not put it away. */
function followPicker(): void {
  let isPicking = false;
  for (const name of ['click', 'change', 'cancel', 'pointerdown']) {
    const look = ({ type, target }: Event) => {
      isPicking = type === 'click' && target instanceof HTMLInputElement && target.type === 'file';
    };
    document.addEventListener(name, look, true);
  }
  Broadcast.on(DeviceEvents.pause, () => {
    if (!isPicking) return;
    void PhoneDrafts.save(OPEN_CAMERA, OPEN_PICKER);
    Broadcast.one(DeviceEvents.resume, () => void PhoneDrafts.save(OPEN_CAMERA, ''));
  });
}

/**
 * A phone that needs the memory ends the app behind its camera or its file picker. The photo is then in the phone's album only, and chosen
 * files never arrive.
 */
export const LostPhotoNotice = {
  install(): void {
    if (platform.isNative) followPicker();
    Broadcast.on(CalverinEvents.onLogin, async ({ appStarted }) => {
      const opened = await PhoneDrafts.read(OPEN_CAMERA);
      if (!opened) return;
      // After a session that has ended behind the camera, the issue has its photo.
      if (appStarted) notify('warning', `camera.${opened === OPEN_PICKER ? 'lostFiles' : 'lostPhoto'}`, UNTIL_CLOSED);
      await PhoneDrafts.save(OPEN_CAMERA, '');
    });
  },
};

async function takeWithPhone(): Promise<string | undefined> {
  if (!CameraBridge.isCameraAvailable()) {
    notify('error', 'camera.errors.not-found');
    return undefined;
  }
  const size = Math.round(CameraClass.targetSize()) || undefined;
  void PhoneDrafts.save(OPEN_CAMERA, 'open');
  const photo = await new Promise<string | undefined>((resolve) =>
    CameraBridge.getPhotoFromCamera(
      { onSuccess: resolve, onFail: () => resolve(undefined) },
      { targetWidth: size, targetHeight: size },
    ),
  );
  void PhoneDrafts.save(OPEN_CAMERA, '');
  return photo;
}

function takeInBrowser(): Promise<HTMLCanvasElement | undefined> {
  const camera = PageInstanceStorage.requirePage('camera');
  return new Promise((resolve) => {
    let photo: HTMLCanvasElement | undefined;
    camera.setOnHide(() => {
      camera.setOnHide(null);
      // Called while the page is still shown after a photo, and else because the user has left it.
      if (camera.shown) Route.back();
      resolve(photo);
    });
    camera.showCamera((result) => (photo = result.photo));
  });
}
