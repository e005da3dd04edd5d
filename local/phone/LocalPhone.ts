import type { OpenedPage, PhoneBridge, PhoneDialogs, PhoneEvent, PhoneInAppBrowser } from '~/kernel/bridge/PhoneBridge';
import { askInDialog } from './askInDialog';
import { type Fault, Faults } from './Faults';
import { LocalCamera } from './LocalCamera';
import { LocalDatabase } from './LocalDatabase';
import { flightMode } from './flightMode';
import { haltPage } from './haltPage';
import { LocalFiles } from './LocalFiles';
import { LocalPosition, type PositionSettings } from './LocalPosition';
import { LocalPush } from './LocalPush';
import { LocalStatusBar } from './LocalStatusBar';
import { LocalTransfers } from './LocalTransfers';
import { make } from './make';
import { openPage } from './openPage';
import type { StorageHistory } from './StorageHistory';

export interface PhoneSettings {
  /** The name of the IndexedDB database. A new phone with the same name simulates a restart. */
  database?: string;
  faults?: readonly Fault[];
  /** Where the phone is, and how it answers when it is asked. */
  position?: PositionSettings;
  /** Package ids of the installed apps. */
  packages?: readonly string[];
  /** Called when a fault stops the app. */
  onStop?: () => void;
}

/** Simulates a phone's plugins on top of the browser's storage. Reloading the page restarts the app. */
export class LocalPhone implements PhoneBridge {
  readonly device = { model: 'Local phone', isVirtual: true };
  readonly files: LocalFiles;
  readonly transfers: LocalTransfers;
  readonly realmDatabase: LocalDatabase;
  readonly faults: Faults;
  readonly camera: LocalCamera;
  /** Stands for `navigator.geolocation`. */
  readonly position: LocalPosition;
  readonly push = new LocalPush();
  /** Missing where a test has its own local storage. */
  storage: StorageHistory | undefined;
  private readonly events = new EventTarget();
  private readonly packages: readonly string[];
  private isReady = false;

  constructor({ database = 'local-phone', faults = [], position, packages = [], onStop }: PhoneSettings = {}) {
    this.packages = packages;
    this.faults = new Faults(onStop);
    for (const fault of faults) this.faults.add(fault);
    this.files = new LocalFiles(database, this.faults);
    this.transfers = new LocalTransfers(this.files, this.faults);
    this.camera = new LocalCamera(this.files, this.faults);
    this.position = new LocalPosition(position);
    this.realmDatabase = new LocalDatabase(`${database}-rows`, this.faults);
    void this.files.opened.then(() => this.raise('ready'));
  }

  get isOnline(): boolean {
    return navigator.onLine && !flightMode.isOn();
  }

  /** Cuts the phone off from all servers, also after a restart. The app's own files still load. */
  async setFlightMode(isOn: boolean): Promise<void> {
    await flightMode.set(isOn);
    window.dispatchEvent(new Event(isOn ? 'offline' : 'online'));
  }

  /** Kills the app as a phone does that needs the memory; local storage falls back, too. A reload starts it again. */
  async kill(): Promise<void> {
    await this.faults.stopNow();
    this.storage?.goBack();
  }

  on(event: PhoneEvent, listener: (event: Event) => void): void {
    this.events.addEventListener(event, listener);
    if (event === 'ready' && this.isReady) queueMicrotask(() => listener(new Event(event)));
  }

  toPageAddress(nativeUrl: string): string {
    return this.files.toPageAddress(nativeUrl);
  }

  readonly dialogs: PhoneDialogs = {
    async alert(message, title, button) {
      await askInDialog({ message, title, buttons: [button] });
    },
    confirm: async (message, title, buttons) => (await askInDialog({ message, title, buttons })).button,
    prompt: (message, title, buttons, text) => askInDialog({ message, title, buttons, text }),
  };

  readonly inAppBrowser: PhoneInAppBrowser = {
    open(address, target): OpenedPage {
      if (target !== '_system') return openPage(address);
      window.open(address, '_blank');
      return { on() {}, insertStyles() {}, close() {} };
    },
  };

  readonly fileOpener = {
    open: async (nativeUrl: string) => void window.open(this.toPageAddress(nativeUrl), '_blank'),
  };

  /** A desktop has no on-screen keyboard, so closing it only takes the focus from the field. */
  readonly keyboard = {
    close: () => (document.activeElement as HTMLElement | null)?.blur(),
    shrinkPage: (isOn: boolean) => document.documentElement.classList.toggle('phone-keyboard-shrinks', isOn),
  };

  readonly splashScreen = {
    hide: () => document.querySelector('#phone-splash')?.remove(),
  };

  readonly statusBar = new LocalStatusBar();

  /** Knows one plugin, which checks for installed apps. */
  readonly exec: PhoneBridge['exec'] = (onSuccess, onFailure, _service, action, [packageIds]) => {
    const missing = (packageIds as string[]).filter((id) => !this.packages.includes(id));
    const isFine = action === 'isPackagesInstall' ? !missing.length : missing.length < (packageIds as string[]).length;
    setTimeout(() => (isFine ? onSuccess(true) : onFailure({ notInstalledPackageIds: missing })));
  };

  readonly exitApp = (): void => {
    haltPage();
    // The app may still remove elements from its own body.
    document.body = make('body', {}, make('button', { onclick: () => location.reload() }, 'Open the app'));
  };

  /** For tests and the console: raises a device event, such as going to the background or a hardware button. */
  raise(event: PhoneEvent): void {
    if (event === 'ready') this.isReady = true;
    if (!this.faults.isStopped) this.events.dispatchEvent(new Event(event));
  }
}
