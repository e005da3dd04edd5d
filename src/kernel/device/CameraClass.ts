import { platform } from '../base/platform';
import { LsStorage } from '../storage/LsStorage';
import { latestOnly } from '../values/latestOnly';
import { CameraBridge } from './CameraBridge';
import { NativeFilePathConverter } from './files/NativeFilePathConverter';

/** The longer side of a photo in pixels; none leaves it as the camera took it. */
export const CAMERA_SIZE = { max: 5120, minimum: 1740.8, none: 0 } as const;

export const ACTION_PHOTO = 'showCamera';
export const ACTION_FILE = 'selectFile';

export type CameraAction = typeof ACTION_PHOTO | typeof ACTION_FILE;

export type CameraError = 'not-found' | 'no-access' | 'unknown' | 'camera-support' | 'error-image-load';

export interface CameraParams {
  /** Frames the video and the picture. */
  place: HTMLElement;
  video: HTMLVideoElement;
  canvas: HTMLCanvasElement;
  onCaptured: () => void;
  onError: (code: CameraError, detail?: string) => void;
}

const STARTING = 'camera-capture-started';
const SHOWS_PHOTO = 'camera-capture-show-photo';
const SEVERAL_CAMERAS = 'more-than-one-cam';
/** A browser gives 640 × 480 to whoever does not ask. */
const WANTED_WIDTH = 1920;
const REFUSALS = ['NotAllowedError', 'PermissionDeniedError'];
/** Android names some pictures by a document address, which the web view cannot read. */
const DOCUMENT_ADDRESS = 'content://com.android';
const MEDIA_ADDRESS = 'content://media/external/images/media/';

const storedSize = new LsStorage<number>('qcval');

const toMediaAddress = (address: string) =>
  address.startsWith(DOCUMENT_ADDRESS) ? MEDIA_ADDRESS + (address.split('%3A')[1] ?? '') : address;

const release = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());

async function findCameras(): Promise<MediaDeviceInfo[]> {
  const devices = (await navigator.mediaDevices?.enumerateDevices?.()) ?? [];
  return devices.filter(({ kind }) => kind === 'videoinput');
}

/** Takes one picture: with the phone's own camera or gallery, or in a browser from the live video of a camera. */
export class CameraClass {
  private action: CameraAction = ACTION_PHOTO;
  private path = '';
  private sourceId: string | undefined;
  private stream: MediaStream | undefined;
  private isDestroyed = false;
  private readonly runs = latestOnly();
  private readonly fit = () => this.fitLayout();

  constructor(
    private readonly container: HTMLElement,
    private readonly params: CameraParams,
  ) {
    container.classList.toggle('camera-native', platform.isNative);
  }

  /** Gets or sets the photo size that is stored on this device. */
  static targetSize(size?: number): number {
    if (size !== undefined) storedSize.save(size);
    return storedSize.read() ?? CAMERA_SIZE.minimum;
  }

  getContainer(): HTMLElement {
    return this.container;
  }

  setAction(action: CameraAction): void {
    this.action = action;
  }

  open(): void {
    window.addEventListener('resize', this.fit);
    this.startCapture();
  }

  close(): void {
    window.removeEventListener('resize', this.fit);
    this.stopCapture(true);
  }

  startCapture(): void {
    this.stopCapture();
    this.fitLayout();
    if (platform.isNative) return this.captureOnPhone();
    void this.countCameras();
    void this.startVideo();
  }

  /** With `isReleased`, the camera is free for others; else the next capture starts sooner. */
  stopCapture(isReleased = false): void {
    this.runs.drop();
    if (!this.isDestroyed) this.params.video.pause();
    if (!isReleased || !this.stream) return;
    release(this.stream);
    this.stream = undefined;
    this.params.video.srcObject = null;
  }

  takePicture(): void {
    if (platform.isNative) return this.captureOnPhone();
    const { video } = this.params;
    this.draw(video, video.videoWidth, video.videoHeight);
    this.params.onCaptured();
  }

  async takeOtherVideoSource(): Promise<void> {
    this.close();
    const isNewest = this.runs.next();
    const ids = (await findCameras()).map(({ deviceId }) => deviceId);
    if (!isNewest()) return;
    const current = Math.max(ids.indexOf(this.sourceId ?? ids[0]!), 0);
    this.sourceId = ids[(current + 1) % ids.length];
    this.open();
  }

  getPhoto(): HTMLCanvasElement {
    return this.params.canvas;
  }

  /** The picture's address on a phone; empty in a browser. */
  getPhotoPath(): string {
    return this.path;
  }

  setStartedState(): void {
    if (!platform.isNative) this.container.classList.add(STARTING);
  }

  onCaptureStarted(): void {
    this.params.video.onplaying = null;
    this.container.classList.remove(STARTING, SHOWS_PHOTO);
    this.fitLayout();
  }

  destroy(): void {
    if (this.isDestroyed) return;
    this.close();
    this.params.video.onplaying = null;
    this.isDestroyed = true;
  }

  private captureOnPhone(): void {
    if (!CameraBridge.isCameraAvailable()) return this.params.onError('not-found');
    this.path = '';
    const isNewest = this.runs.next();
    // Nothing is told of a failure: nearly always the user has cancelled.
    const onSuccess = (address: string) => {
      if (isNewest()) void this.showPicture(toMediaAddress(address), isNewest);
    };
    const size = Math.round(CameraClass.targetSize()) || undefined;
    if (this.action === ACTION_FILE) CameraBridge.getPhotoFromGallery({ onSuccess });
    else CameraBridge.getPhotoFromCamera({ onSuccess }, { targetWidth: size, targetHeight: size });
  }

  private async showPicture(address: string, isNewest: () => boolean): Promise<void> {
    const image = new Image();
    image.src = NativeFilePathConverter.convert(address);
    try {
      await image.decode();
    } catch {
      if (isNewest()) this.params.onError('error-image-load');
      return;
    }
    if (!isNewest()) return;
    this.path = address;
    const { naturalWidth, naturalHeight } = image;
    this.draw(image, naturalWidth, naturalHeight, CameraBridge.detectVerticalSquash(image));
    this.fitLayout();
    this.params.onCaptured();
  }

  private draw(source: CanvasImageSource, width: number, height: number, squash = 1): void {
    const { canvas } = this.params;
    Object.assign(canvas, { width, height });
    canvas.getContext('2d')!.drawImage(source, 0, 0, width, height / squash);
  }

  private async countCameras(): Promise<void> {
    this.container.classList.remove(SEVERAL_CAMERAS);
    if ((await findCameras()).length > 1) this.container.classList.add(SEVERAL_CAMERAS);
  }

  private async startVideo(): Promise<void> {
    const { video, onError } = this.params;
    const isNewest = this.runs.next();
    this.container.classList.add(STARTING);
    this.container.classList.toggle(SHOWS_PHOTO, Boolean(this.stream));
    try {
      const stream = this.stream ?? (await this.askForCamera());
      if (!stream) return onError('camera-support');
      // The user has left while the browser was asking him.
      if (!isNewest()) return release(stream);
      if (video.srcObject !== stream) video.srcObject = stream;
      this.stream = stream;
      video.onplaying = () => this.onCaptureStarted();
      await video.play();
    } catch (failure) {
      if (isNewest()) onError(REFUSALS.includes((failure as Error).name) ? 'no-access' : 'unknown');
    }
  }

  /** Browsers offer no cameras to pages without a secure connection. */
  private async askForCamera(): Promise<MediaStream | undefined> {
    const deviceId = this.sourceId;
    const video = { width: { ideal: WANTED_WIDTH }, ...(deviceId && { deviceId }) };
    return navigator.mediaDevices?.getUserMedia({ audio: false, video });
  }

  private fitLayout(): void {
    const { place, video } = this.params;
    if (this.isDestroyed || !video.videoHeight) return;
    const isWide = place.clientWidth / place.clientHeight >= video.videoWidth / video.videoHeight;
    this.container.classList.toggle('camera-h', isWide);
    this.container.classList.toggle('camera-v', !isWide);
  }
}
