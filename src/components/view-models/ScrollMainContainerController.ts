import { Helper } from '~/kernel/Helper';
import { type PageLock, pageLock } from '~/page-framework/core/PageLock';
import { Navigation } from '~/page-framework/pages/Navigation';

/** The component library pads elements with this class when it hides the window's scroll bar. */
const FIXED_CLASS = 'mui-fixed';

const withKeyboardShrinking = new Set<object>();

/** The keyboard of a phone shrinks the page as long as any dialog wants it to. */
function shrinkForKeyboard(owner: object, isOn: boolean): void {
  if (isOn) withKeyboardShrinking.add(owner);
  else withKeyboardShrinking.delete(owner);
  globalThis.phoneBridge?.keyboard?.shrinkPage?.(withKeyboardShrinking.size > 0);
}

/** Locks the scrolling of the page behind a newer dialog. */
export class ScrollMainContainerController {
  mainContainer: HTMLElement | undefined;

  constructor(private readonly lock: PageLock = pageLock) {}

  init(): void {
    this.mainContainer = Navigation.getContainer()[0];
  }

  disable(): void {
    if (Helper.isNative) shrinkForKeyboard(this, true);
    this.lock.hold(this, {
      container: this.mainContainer,
      classes: Helper.isNative ? ['kv-container-page-popup', 'kv-fix-parent'] : ['kv-fix-parent'],
      keepsPosition: true,
    });
  }

  enable(): void {
    if (Helper.isNative) shrinkForKeyboard(this, false);
    this.lock.release(this);
  }

  show(): void {
    this.mainContainer?.classList.add(FIXED_CLASS);
  }

  hide(): void {
    this.mainContainer?.classList.remove(FIXED_CLASS);
  }

  onSwitchPage(isShown: boolean): void {
    if (isShown) this.show();
    else this.hide();
  }
}
