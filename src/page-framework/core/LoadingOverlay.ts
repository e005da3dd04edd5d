import { translateText } from '~/kernel/ports/translateText';
import { StartHooks } from '~/kernel/start/StartHooks';
import { SubnetBranding } from '../organisation/SubnetBranding';

/** Lets the first page draw before the cover fades. */
const HIDE_AFTER_MS = 10;

export interface LoadingOverlay {
  /** Fades the overlay out. Only the first call of this or of `immediately` has an effect. */
  (): void;
  immediately(): void;
  /** Scrolls to the top; with `show`, covers the screen again. */
  enable(show?: boolean): void;
  disable(hide?: boolean): void;
  install(hooks?: StartHooks): void;
}

/** The loading overlay of the HTML shell, shown from the first paint until the app has started. */
export function makeLoadingOverlay(isPrevented = () => Boolean(globalThis.preventKv)): LoadingOverlay {
  let element: Element | null = null;
  let classAtLoad = '';
  let isHidden = false;

  const setClass = (name: string) => element?.setAttribute('class', name);
  const hide = (name: () => string) => {
    if (!isHidden) setClass(name());
    isHidden = true;
  };

  return Object.assign(() => hide(() => `${element?.className} kv-loading-hide`), {
    immediately: () => hide(() => `${classAtLoad} kv-loading-no-animate kv-loading-hide`),
    enable(show?: boolean) {
      window.scrollTo(0, 0);
      if (show) setClass('kv-loading');
    },
    disable(shouldHide?: boolean) {
      if (shouldHide) setClass('kv-loading kv-loading-no-animate kv-loading-hide');
    },
    install(this: () => void, hooks = new StartHooks()) {
      element = document.querySelector('.kv-loading');
      classAtLoad = element?.className ?? '';
      const find = (name: string) => element?.querySelector<HTMLElement>(name) ?? undefined;
      const text = find('.kv-loading-text');
      if (text) text.textContent = translateText('loading.title');
      SubnetBranding.setLogo(find('.subnet-logo'));
      SubnetBranding.setTitle(find('.subnet-title'));
      if (isPrevented()) setClass(`${classAtLoad} l-hide`);
      else hooks.onStartEnd(() => void setTimeout(() => this(), HIDE_AFTER_MS));
    },
  });
}

export const LoadingOverlay = makeLoadingOverlay();
