import type { PhoneStatusBar } from '../bridge/PhoneBridge';

/** The phone's status bar. All methods do nothing if there is none. */
export class StatusBarWrapper {
  get isEnabled(): boolean {
    return Boolean(this.bar);
  }

  get isVisible(): boolean | undefined {
    return this.bar?.isVisible;
  }

  show(): void {
    this.bar?.show();
  }

  hide(): void {
    this.bar?.hide();
  }

  setColorByName(name: string): void {
    this.bar?.setColorByName(name);
  }

  setColorByHexString(hex: string): void {
    this.bar?.setColorByHexString(hex);
  }

  private get bar(): PhoneStatusBar | undefined {
    return globalThis.phoneBridge?.statusBar;
  }
}
