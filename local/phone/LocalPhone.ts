import type { OpenedPage, PhoneBridge, PhoneDialogs, PhoneEvent, PhoneInAppBrowser } from '~/kernel/bridge/PhoneBridge';
import { askInDialog } from './askInDialog';
import { type Fault, Faults } from './Faults';
import { LocalFiles } from './LocalFiles';
import { LocalStatusBar } from './LocalStatusBar';
import { LocalTransfers } from './LocalTransfers';
import { make } from './make';
import { openPage } from './openPage';

export interface PhoneSettings {
  /** Phones with the same database are one phone before and after a restart. */
  database?: string;
  readyDelayMs?: number;
  isOnline?: boolean;
  faults?: readonly Fault[];
  /** Added to what the phone tells about itself. */
  device?: Readonly<Record<string, unknown>>;
  /** Called when a fault stops the app. */
  onStop?: () => void;
}

/** What happens to the phone from outside. */
export interface PhoneControl {
  addFault(fault: Fault): void;
  /** Connects and disconnects the phone; the page's own connection is the browser's matter, and the phone follows it. */
  setOnline(isOnline: boolean): void;
  /** Sends the app to the background and back, or presses a button. */
  raise(event: 'pause' | 'resume' | 'menubutton' | 'searchbutton'): void;
  /** Resolves when a fault has stopped the app. */
  readonly stopped: Promise<void>;
}

/** A phone in the browser: its plugins over the browser's own storage, so that a reload is a restart of the app. */
export class LocalPhone implements PhoneBridge {
  readonly device: Readonly<Record<string, unknown>>;
  readonly files: LocalFiles;
  readonly transfers: LocalTransfers;
  readonly control: PhoneControl;
  private readonly events = new EventTarget();
  private readonly faults: Faults;
  private isReady = false;
  private isConnected: boolean;

  constructor({
    database = 'local-phone',
    readyDelayMs = 0,
    isOnline = true,
    faults = [],
    device,
    onStop,
  }: PhoneSettings = {}) {
    this.device = { model: 'Local phone', isVirtual: true, ...device };
    this.isConnected = isOnline;
    this.faults = new Faults(onStop);
    for (const fault of faults) this.faults.add(fault);
    this.files = new LocalFiles(database, this.faults);
    this.transfers = new LocalTransfers(this.files, this.faults, () => this.isOnline);
    this.control = {
      addFault: (fault) => this.faults.add(fault),
      setOnline: (next) => {
        this.isConnected = next;
        this.raise(next ? 'online' : 'offline');
      },
      raise: (event) => this.raise(event),
      stopped: this.faults.stopped,
    };
    for (const event of ['online', 'offline'] as const) window.addEventListener(event, () => this.raise(event));
    void this.files.opened.then(() => setTimeout(() => this.raise('ready'), readyDelayMs));
  }

  get isOnline(): boolean {
    return this.isConnected && navigator.onLine;
  }

  on(event: PhoneEvent, listener: (event: Event) => void): () => void {
    this.events.addEventListener(event, listener);
    if (event === 'ready' && this.isReady) queueMicrotask(() => listener(new Event(event)));
    return () => this.events.removeEventListener(event, listener);
  }

  toPageAddress(nativeUrl: string): string {
    return this.files.toPageAddress(nativeUrl);
  }

  exitApp(): void {
    const restart = make('button', { onclick: () => location.reload() }, 'Open the app');
    document.body.replaceChildren(make('p', {}, 'The app has been closed. '), restart);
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
      return { on() {}, close() {} };
    },
  };

  readonly fileOpener = {
    open: async (nativeUrl: string): Promise<void> => {
      await this.files.getFile(nativeUrl);
      window.open(this.toPageAddress(nativeUrl), '_blank');
    },
  };

  /** A desktop has no keyboard on the screen, so that only closing it shows. */
  readonly keyboard = {
    close: () => (document.activeElement as HTMLElement | null)?.blur(),
    shrinkView() {},
    holdScrolling() {},
  };

  readonly splashScreen = {
    hide: () => document.querySelector('#phone-splash')?.remove(),
  };

  readonly statusBar = new LocalStatusBar();

  private raise(event: PhoneEvent): void {
    if (event === 'ready') this.isReady = true;
    if (!this.faults.isStopped) this.events.dispatchEvent(new Event(event));
  }
}
