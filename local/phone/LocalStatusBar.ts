import type { PhoneStatusBar } from '~/kernel/bridge/PhoneBridge';
import { make } from './make';

/** Browsers colour their own bar by the page's theme colour. */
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
