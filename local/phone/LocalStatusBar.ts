import type { PhoneStatusBar } from '~/kernel/bridge/PhoneBridge';
import { make } from './make';

/** Sets the page's "theme-color", which browsers apply to their own toolbar. */
export class LocalStatusBar implements PhoneStatusBar {
  isVisible = true;

  show(): void {
    this.isVisible = true;
  }

  hide(): void {
    this.isVisible = false;
  }

  setColorByName(name: string): void {
    const meta =
      document.querySelector<HTMLMetaElement>('meta[name=theme-color]') ?? make('meta', { name: 'theme-color' });
    meta.content = name;
    document.head.append(meta);
  }

  setColorByHexString(hex: string): void {
    this.setColorByName(hex);
  }
}
