import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { Broadcast } from '../base/Broadcast';
import { makeLogger } from '../base/makeLogger';
import { Helper } from '../Helper';
import { app } from '../start/app';

const PHONE_EVENTS = ['pause', 'resume', 'menubutton', 'searchbutton'] as const;

const logger = makeLogger('device-bridge');

/** Tracks when the device is ready, delays the app's start until then, and forwards the phone's events to the bus. */
export class DeviceBridgeClass {
  private readonly device: Record<string, unknown> = {};
  private isDeviceUp = false;
  private isDomUp = false;
  private isUsable = false;
  private release = () => {};

  constructor(
    private readonly bus = Broadcast,
    private readonly onDomReady = Helper.onDomReady,
    private readonly wait = (name: string): (() => void) => app.wait(name),
  ) {}

  install(): void {
    this.release = this.wait('device');
    const markDevice = () => {
      this.isDeviceUp = true;
      this.check();
    };
    if (globalThis.phoneBridge) globalThis.phoneBridge.on('ready', markDevice);
    else markDevice();
    this.onDomReady(() => {
      this.isDomUp = true;
      this.check();
    });
  }

  /** Returns the phone's description: the same object for the whole run, and empty in a browser. */
  getDevice(): Readonly<Record<string, unknown>> {
    return this.device;
  }

  isReady(): boolean {
    return this.isUsable;
  }

  /** Calls back once; immediately if the device is already ready. */
  onReady(callback: () => void): void {
    if (this.isUsable) callback();
    else {
      // Drops the callback's result: returning false would stop the other listeners.
      this.bus.one(DeviceEvents._ready, () => {
        callback();
      });
    }
  }

  onPause(callback: (event: Event) => void): void {
    this.bus.on(DeviceEvents.pause, callback);
  }

  onResume(callback: (event: Event) => void): void {
    this.bus.on(DeviceEvents.resume, callback);
  }

  private check(): void {
    if (this.isUsable || !this.isDeviceUp || !this.isDomUp) return;
    this.isUsable = true;
    const phone = globalThis.phoneBridge;
    Object.assign(this.device, phone?.device);
    for (const name of PHONE_EVENTS) {
      phone?.on(name, (event) => {
        logger.log(`on ${name}`);
        this.bus.trig(DeviceEvents[name], event);
      });
    }
    // `release` may start the app synchronously, so `isUsable` is set before it.
    this.release();
    this.bus.trig(DeviceEvents._ready);
  }
}

export const DeviceBridge = new DeviceBridgeClass();
