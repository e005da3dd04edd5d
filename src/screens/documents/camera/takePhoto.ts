import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { CameraBridge } from '~/kernel/device/CameraBridge';
import { CameraClass } from '~/kernel/device/CameraClass';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { PhoneDrafts } from '~/offline-store/storage/PhoneDrafts';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** The address of a file on the phone, or the picture itself. */
export type TakenPhoto = string | HTMLCanvasElement;

/** The place of a draft that is there while the phone's camera is open. */
const OPEN_CAMERA = 'open camera';

/** Asks the user for a photo. Resolves to undefined if he takes none. */
export function takePhoto(): Promise<TakenPhoto | undefined> {
  return platform.isNative ? takeWithPhone() : takeInBrowser();
}

/** A phone that needs the memory ends the app behind its camera. The photo is then in the phone's album only. */
export const LostPhotoNotice = {
  install(): void {
    Broadcast.on(CalverinEvents.onLogin, async ({ appStarted }) => {
      if (!(await PhoneDrafts.read(OPEN_CAMERA))) return;
      // After a session that has ended behind the camera, the issue has its photo.
      if (appStarted) notify('warning', 'camera.lostPhoto', UNTIL_CLOSED);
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
