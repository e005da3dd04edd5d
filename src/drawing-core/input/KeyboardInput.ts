import { isCovered } from '~/kernel/dom/isCovered';
import type { BusEvent } from '~/vocabulary/eventTable';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const TYPING = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])';

/** The last key, and the modifier keys that are held. */
export class KeyboardInput {
  keyCode = 0;
  which = 0;
  charCode = 0;
  isShift = false;
  isAlt = false;
  /** The control or the command key. */
  isCtrl = false;
  target: EventTarget | null = null;
  private listeners: AbortController | undefined;

  constructor(private readonly engine: Engine) {}

  /** True if the key was typed into a field, or the plan is hidden or covered. Such a key must not change the plan. */
  isForOthers(): boolean {
    const isTyping = this.target instanceof Element && this.target.closest(TYPING) !== null;
    const plan = this.engine.dom.getBaseElement();
    return isTyping || !plan.checkVisibility() || isCovered(plan, this.target);
  }

  start(): void {
    this.listeners = new AbortController();
    const { signal } = this.listeners;
    const { keyboard } = EngineEvents;
    const types = { keydown: keyboard.down, keyup: keyboard.up, keypress: keyboard.press } as const;
    for (const [type, raised] of Object.entries(types)) {
      document.addEventListener(type, (event) => this.take(event as KeyboardEvent, raised), { signal });
    }
    // After a blur, the `keyup` of a held modifier goes to another window.
    window.addEventListener('blur', () => this.dropModifiers(), { signal });
  }

  stop(): void {
    this.listeners?.abort();
    this.listeners = undefined;
    this.target = null;
    this.dropModifiers();
  }

  private dropModifiers(): void {
    this.isShift = this.isAlt = this.isCtrl = false;
  }

  private take(event: KeyboardEvent, raised: BusEvent<[KeyboardInput]>): void {
    if (raised !== EngineEvents.keyboard.press) {
      this.keyCode = event.keyCode;
      this.which = event.which;
      this.charCode = event.charCode;
      this.isShift = event.shiftKey;
      this.isAlt = event.altKey;
      this.isCtrl = event.ctrlKey || event.metaKey;
      this.target = event.target;
    }
    this.engine.bus.trig(raised, this);
  }
}
