import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { KeyboardPopupEvents } from '~/vocabulary/events/pages/KeyboardPopupEvents';
import './keyboard.css';

const FIELDS = `${['text', 'email', 'password', 'number', 'search'].map((type) => `input[type=${type}]`).join()}, textarea`;
const SCROLLERS = '.kv-page-inside-container-scroll, .kv-page-internal-scrolling';
const UP = 'kv-keyboard-popup';
/** On a phone, one field loses the focus some time before the next one gets it. */
const HIDE_DELAY_MS = 800;

/** Raises `KeyboardPopupEvents`, and adds room for scrolling the focused field above the on-screen keyboard. */
export class KeyboardPopupHelperClass {
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly isPhone = () => platform.isNative,
  ) {}

  install(): () => void {
    const listening = new AbortController();
    const follow = (event: 'focusin' | 'focusout', react: (field: HTMLElement) => void) =>
      document.addEventListener(
        event,
        ({ target }) => {
          if (target instanceof HTMLElement && target.matches(FIELDS)) react(target);
        },
        { signal: listening.signal },
      );
    follow('focusin', (field) => this.onShow(field));
    follow('focusout', () => this.onHide());
    return () => listening.abort();
  }

  private onShow(field: HTMLElement): void {
    this.bus.trig(KeyboardPopupEvents.onShow);
    const scroller = field.closest<HTMLElement>(SCROLLERS);
    if (scroller && !field.classList.contains('kv-page-internal-scrolling-disabled')) {
      field.scrollIntoView({ block: 'start' });
    }
    this.spacer().style.height = `${scroller ? 0 : this.roomBelow(field)}px`;
    clearTimeout(this.timer);
    document.body.classList.add(UP);
    this.keepBelowHeader(scroller);
    this.bus.trig(KeyboardPopupEvents.onShow, field, scroller);
  }

  private onHide(): void {
    clearTimeout(this.timer);
    const hide = () => {
      document.body.classList.remove(UP);
      this.bus.trig(KeyboardPopupEvents.onHide);
    };
    this.timer = setTimeout(hide, this.isPhone() ? HIDE_DELAY_MS : 0);
  }

  /** Twice the height by which the window exceeds the pages. A field opts out with `data-keyboard-popup="0"`. */
  private roomBelow(field: HTMLElement): number {
    const height = document.querySelector<HTMLElement>('.kv-container')?.offsetHeight ?? 0;
    return field.dataset.keyboardPopup === '0' || !height ? 0 : 2 * Math.max(0, window.innerHeight - height);
  }

  private spacer(): HTMLElement {
    const found = document.querySelector<HTMLElement>('.kv-keyboard-popup-helper');
    if (found) return found;
    const made = document.body.appendChild(document.createElement('div'));
    made.className = 'kv-keyboard-popup-helper';
    return made;
  }

  private keepBelowHeader(scroller: HTMLElement | null): void {
    const header = scroller?.closest('.kv-page')?.querySelector<HTMLElement>('.n-fixed');
    if (header) scroller!.scrollTop -= header.offsetHeight;
  }
}

export const KeyboardPopupHelper = new KeyboardPopupHelperClass();
