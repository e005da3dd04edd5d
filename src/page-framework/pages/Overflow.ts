import { tabbable } from 'tabbable';
import { Broadcast } from '~/kernel/base/Broadcast';
import { translateText } from '~/kernel/ports/translateText';
import { KeyboardPopupEvents } from '~/vocabulary/events/pages/KeyboardPopupEvents';
import { dom, type Elements } from '../dom/dom';
import { Templater } from '../dom/Templater';
import { SubnetBranding } from '../organisation/SubnetBranding';
import './overflow.css';

export interface OverflowOptions {
  onClick?: () => void;
  /** Fades in, unless false. */
  animate?: boolean;
  zindex?: number;
  className?: string;
  /** Inserts the cover before the other children of its parent. */
  prepend?: boolean;
  /** Takes the focus, unless false. */
  focus?: boolean;
}

let screen: Overflow | undefined;

/** A dimmed cover under a popup, or over the whole screen. */
export class Overflow {
  private readonly element: Elements;
  private isShown = false;
  private isKeyboardUp = false;
  private readonly stopListening: () => void;

  constructor(
    private parent: Elements | undefined = dom(document.body),
    private readonly options: OverflowOptions = {},
  ) {
    const { onClick, zindex, className } = options;
    this.element = dom.parse(Templater.translate(Templater.get('overflow') ?? '<div></div>')).first();
    this.element
      .attr('tabindex', -1)
      .css('outline', 'none')
      .addClass(className ?? '');
    if (zindex !== undefined) this.element.css('z-index', zindex);
    // `longClick: true` suppresses taps for 1 ms only: the next tap may be meant for what was under the cover.
    this.element.on('kvclick', { longClick: true }, () => onClick?.());
    this.element.on('keydown', (event) => this.keepFocus(event.originalEvent as KeyboardEvent));
    const follow = (isUp: boolean) => () => this.followKeyboard(isUp);
    const [onShow, onHide] = [follow(true), follow(false)];
    Broadcast.on(KeyboardPopupEvents.onShow, onShow).on(KeyboardPopupEvents.onHide, onHide);
    this.stopListening = () =>
      void Broadcast.off(KeyboardPopupEvents.onShow, onShow).off(KeyboardPopupEvents.onHide, onHide);
  }

  /** Covers the whole screen. */
  static disableScreen(messageKey?: string): void {
    Overflow.getScreenInstance().enable(undefined, messageKey);
  }

  static enableScreen(): void {
    screen?.disable();
  }

  static getScreenInstance(): Overflow {
    return (screen ??= new Overflow());
  }

  static getBodyInst(): Overflow {
    return Overflow.getScreenInstance();
  }

  enable(parent = this.parent, messageKey?: string): void {
    this.parent = parent;
    if (!parent) return;
    const { animate = true, prepend, focus = true } = this.options;
    this.element.removeClass('animate show');
    if (prepend) parent.prepend(this.element);
    else parent.append(this.element);
    this.element.find('.msg').text(messageKey ? translateText(messageKey) : '');
    SubnetBranding.setLogo(this.element.find('.subnet-logo')[0]);
    if (focus) this.element[0]?.focus({ preventScroll: true });
    this.element.addClass(animate ? 'animate' : 'show');
    this.isShown = true;
  }

  disable(): void {
    this.element.detach();
    this.isShown = false;
  }

  isEnabled(): boolean {
    return this.isShown;
  }

  getPlace(): Elements {
    return this.element;
  }

  /** While the keyboard is up, the cover is positioned absolutely and must be as high as the page. */
  recalcFixedHeight(): void {
    if (!this.isShown || !this.isKeyboardUp) return;
    this.element.css('height', 0);
    const { scrollHeight } = document.body;
    this.element.css('height', scrollHeight > window.innerHeight ? `${scrollHeight}px` : '');
  }

  destroy(): void {
    this.stopListening();
    this.parent = undefined;
    this.isShown = false;
    this.element.remove();
  }

  private followKeyboard(isUp: boolean): void {
    this.isKeyboardUp = isUp;
    this.element.css({ position: isUp ? 'absolute' : 'fixed', height: '' });
    this.recalcFixedHeight();
  }

  private keepFocus(event: KeyboardEvent): void {
    if (event.key !== 'Tab') return;
    const inside = tabbable(this.element[0]!);
    const [from, to] = event.shiftKey ? [inside[0], inside.at(-1)] : [inside.at(-1), inside[0]];
    const isAtEnd = event.target === from || event.target === this.element[0];
    if (inside.length && !isAtEnd) return;
    event.preventDefault();
    to?.focus();
  }
}
