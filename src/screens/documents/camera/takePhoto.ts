import { platform } from '~/kernel/base/platform';
import { CameraBridge } from '~/kernel/device/CameraBridge';
import { CameraClass } from '~/kernel/device/CameraClass';
import { notify } from '~/kernel/ports/notify';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { LostPhotoNotice } from './LostPhotoNotice';

/** The address of a file on the phone, or the picture itself. */
export type TakenPhoto = string | HTMLCanvasElement;

/** Asks the user for a photo. Resolves to undefined if he takes none. */
export function takePhoto(): Promise<TakenPhoto | undefined> {
  return platform.isNative ? takeWithPhone() : takeInBrowser();
}

async function takeWithPhone(): Promise<string | undefined> {
  if (!CameraBridge.isCameraAvailable()) {
    notify('error', 'camera.errors.not-found');
    return undefined;
  }
  const size = Math.round(CameraClass.targetSize()) || undefined;
  LostPhotoNotice.setCameraOpen(true);
  const photo = await new Promise<string | undefined>((resolve) =>
    CameraBridge.getPhotoFromCamera(
      { onSuccess: resolve, onFail: () => resolve(undefined) },
      { targetWidth: size, targetHeight: size },
    ),
  );
  LostPhotoNotice.setCameraOpen(false);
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
