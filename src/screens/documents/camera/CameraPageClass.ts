import { ACTION_FILE, ACTION_PHOTO, type CameraAction, CameraClass } from '~/kernel/device/CameraClass';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { Route } from '~/page-framework/router/Route';

export interface PhotoResult {
  photo: HTMLCanvasElement;
  /** The picture's address on a phone; empty in a browser. */
  path: string;
}

type CaptureState = 'processing' | 'picture-done' | 'error-happens';

const ID = 'camera';
const WEIGHT = 103;
const DELIVER_MS = 10;

/** Takes one photo, or picks one picture of the phone, for whoever has opened the page. */
export class CameraPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private camera: CameraClass | undefined;
  private action: CameraAction = ACTION_PHOTO;
  private state: CaptureState | undefined;
  private callback: ((result: PhotoResult) => void) | undefined;
  private hideHandler: (() => void) | null = null;

  constructor() {
    super({ id: ID, useHistory: false, weight: WEIGHT });
  }

  showCamera(callback: (result: PhotoResult) => void): void {
    this.openFor(ACTION_PHOTO, callback);
  }

  showSelectImageFile(callback: (result: PhotoResult) => void): void {
    this.openFor(ACTION_FILE, callback);
  }

  /** Replaces the step back after a photo, and is also called whenever the page is hidden. */
  setOnHide(handler: (() => void) | null): void {
    this.hideHandler = handler;
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'camera.title', menuBtn: false, onBackClick: () => Route.back() });
    this.camera?.destroy();
    const find = <Type extends HTMLElement>(name: string) => content.find(`.${name}`)[0] as Type;
    const camera = (this.camera = new CameraClass(find('camera-container'), {
      place: find('camera-captures'),
      video: find('video-capture'),
      canvas: find('photo-capture'),
      onCaptured: () => this.onCaptured(),
      onError: (code, detail) => {
        this.setState('error-happens');
        notify('error', [translateText(`camera.errors.${code}`), detail].filter(Boolean).join(' - '));
      },
    }));
    onTap(content, 'continue', () => {
      this.setState('processing');
      this.deliver();
    });
    onTap(content, 'retake', () => {
      this.setState();
      camera.startCapture();
    });
    onTap(content, 'create-photo', () => camera.takePicture());
    onTap(content, 'camera-switch', () => void camera.takeOtherVideoSource());
  }

  override onShow(): void {
    this.setState();
    this.camera?.setAction(this.action);
    this.camera?.setStartedState();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (!isIn) return;
    this.camera?.setAction(this.action);
    this.camera?.open();
  }

  override onHide(): void {
    this.setState();
    this.camera?.close();
    this.hideHandler?.();
  }

  private openFor(action: CameraAction, callback: (result: PhotoResult) => void): void {
    this.callback = callback;
    this.action = action;
    Navigation.switchPage(ID);
  }

  private onCaptured(): void {
    this.setState('picture-done');
    this.camera?.stopCapture();
    if (Helper.isNative) this.deliver();
  }

  /** Lets the page show first that the picture is being processed. */
  private deliver(): void {
    setTimeout(() => {
      const { camera, callback } = this;
      if (!camera || !this.shown) return;
      this.callback = undefined;
      callback?.({ photo: camera.getPhoto(), path: camera.getPhotoPath() });
      if (this.hideHandler) this.hideHandler();
      else Route.back();
    }, DELIVER_MS);
  }

  private setState(state?: CaptureState): void {
    const { classList } = this.camera?.getContainer() ?? {};
    if (this.state) classList?.remove(this.state);
    if (state) classList?.add(state);
    this.state = state;
  }
}
