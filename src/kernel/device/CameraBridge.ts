import type { PhoneCamera, PictureOptions } from '../bridge/PhoneBridge';
import { DeviceBridge } from './DeviceBridge';

export interface PictureCallbacks {
  /** Gets the picture's address on the phone. */
  onSuccess?: (address: string) => void;
  /** Also called when the user cancels. */
  onFail?: (message: string) => void;
}

const FROM_CAMERA: PictureOptions = {
  source: 'camera',
  result: 'file',
  quality: 80,
  correctOrientation: true,
  saveToPhotoAlbum: true,
  facing: 'back',
};
const FROM_GALLERY: PictureOptions = {
  source: 'library',
  result: 'native',
  quality: 80,
  correctOrientation: true,
  saveToPhotoAlbum: false,
};

const plugin = (): PhoneCamera | undefined => (DeviceBridge.isReady() ? globalThis.phoneBridge?.camera : undefined);

function ask(options: PictureOptions, { onSuccess, onFail }: PictureCallbacks): void {
  const camera = plugin();
  if (!camera) return onFail?.('no options or no defined camera object');
  camera.getPicture(options).then(
    (address) => setTimeout(() => onSuccess?.(address)),
    (failure: unknown) => onFail?.(String(failure)),
  );
}

/** The phone's own camera and gallery. */
export const CameraBridge = {
  getPhotoFromCamera: (callbacks: PictureCallbacks = {}, options: Partial<PictureOptions> = {}): void =>
    ask({ ...FROM_CAMERA, ...options }, callbacks),

  getPhotoFromGallery: (callbacks: PictureCallbacks = {}): void => ask(FROM_GALLERY, callbacks),

  isCameraAvailable: (): boolean => Boolean(plugin()),

  galleryIsAvailable: (): boolean => Boolean(plugin()),

  /** How far some phones squash a large picture vertically when they decode it; 1 when they do not. */
  detectVerticalSquash(image: HTMLImageElement): number {
    const { naturalHeight: height } = image;
    if (!height) return 1;
    const canvas = document.createElement('canvas');
    Object.assign(canvas, { width: 1, height });
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    const { data } = context.getImageData(0, 0, 1, height);
    let [low, high, row] = [0, height, height];
    while (row > low) {
      if (data[(row - 1) * 4 + 3]) low = row;
      else high = row;
      row = (low + high) >> 1;
    }
    return row / height || 1;
  },
};
