import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { Broadcast } from '../base/Broadcast';
import { makeLogger } from '../base/makeLogger';
import { Helper } from '../Helper';
import { app } from '../start/app';

const PHONE_EVENTS = ['pause', 'resume', 'menubutton', 'searchbutton'] as const;

const logger = makeLogger('device-bridge');

/** Knows when the device is usable, holds the start until then and passes the phone's events on to the bus. */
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

  /** What the phone tells about itself: one record for the whole run, empty in a browser. */
  getDevice(): Readonly<Record<string, unknown>> {
    return this.device;
  }

  isReady(): boolean {
    return this.isUsable;
  }

  /** Calls back once, at once when the device is ready already. */
  onReady(callback: () => void): void {
    if (this.isUsable) callback();
    else {
      // A callback's own false must not keep the event from the others.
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
    // The release may start the app at once; its start hooks already find the device ready.
    this.release();
    this.bus.trig(DeviceEvents._ready);
  }
}

export const DeviceBridge = new DeviceBridgeClass();
