import { Helper } from '~/kernel/Helper';
import { translateText } from '~/kernel/ports/translateText';
import { dom, type Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';

export interface InputFieldApplyOptions {
  /** An input or a text area; a new input when absent. */
  el?: Elements;
  maxLen?: number;
  /** The button's text. */
  title?: string;
  onEdit?: (value: string) => unknown;
  onFocusIn?: () => unknown;
  onFocusOut?: () => unknown;
  onEditStart?: () => unknown;
  onEndEdit?: () => unknown;
  onApply?: (value: string) => unknown;
}

type Timer = ReturnType<typeof setTimeout>;

const MAX_LENGTH = 2000;
const APPLY_AFTER_MS = 200;
const FOCUS_OUT_AFTER_MS = 200;
/** A phone needs time to open its keyboard. */
const FOCUS_AFTER_MS = { browser: 10, phone: 400 };
const EDIT_EVENTS = 'change paste copy cut keypress keydown keyup input';
const BUTTON = 'flat-btn';

/** Edits a text in place. What was typed is applied by its button, by Enter or Tab, and when the field is left. */
export class InputFieldApplyClass {
  private readonly field: JQuery<HTMLInputElement | HTMLTextAreaElement>;
  private readonly button: Elements;
  private readonly maxLength: number;
  private readonly timers: { focus?: Timer; apply?: Timer; focusOut?: Timer } = {};
  private readonly fitHeight = () => this.setHeightTextArea();
  private isEditing = false;
  private isApplied = false;
  private isWaiting = false;
  private lastValue: string;

  constructor(private readonly options: InputFieldApplyOptions = {}) {
    const element = options.el?.length ? options.el : dom.parse('<input type="text" />');
    this.field = element as JQuery<HTMLInputElement | HTMLTextAreaElement>;
    this.maxLength = options.maxLen ?? MAX_LENGTH;
    this.lastValue = this.read();
    this.field.attr('maxlength', this.maxLength);
    this.field.on(EDIT_EVENTS, () => this.onEdited());
    this.field.on('focus', () => void options.onFocusIn?.());
    this.field.on('blur', () => this.onLeft());
    if (this.isTextArea()) window.addEventListener('resize', this.fitHeight);
    else {
      this.field.on('keydown', ({ key }) => {
        if (key === 'Enter' || key === 'Tab') this.apply();
      });
    }
    this.button = this.addButton();
  }

  getEl(): Elements {
    return this.field as unknown as Elements;
  }

  isEdit(): boolean {
    return this.isEditing;
  }

  isTextArea(): boolean {
    return this.field.is('textarea');
  }

  /** Sets the text without calling any callback. */
  init(value: string): void {
    this.field.val(value);
    this.lastValue = this.read();
  }

  show(): void {
    if (this.isEditing) return;
    this.isEditing = true;
    this.isApplied = false;
    clearTimeout(this.timers.focusOut);
    this.options.onEditStart?.();
    this.setHeightTextArea();
    this.timers.focus = setTimeout(
      () => {
        if (this.isEditing && !this.isApplied) this.field.trigger('focus');
      },
      Helper.isNative ? FOCUS_AFTER_MS.phone : FOCUS_AFTER_MS.browser,
    );
  }

  hide(): void {
    if (!this.isEditing) return;
    this.isEditing = false;
    this.setHeightTextArea();
    this.options.onEndEdit?.();
    this.button.addClass('tq-hide');
  }

  /** Applies a pending edit. `isDelayed` waits a moment, so that a tap on the button is handled first. */
  applyValue(isDelayed?: boolean): void {
    if (!this.isWaiting) return;
    this.isWaiting = false;
    const value = this.read();
    clearTimeout(this.timers.apply);
    if (isDelayed) this.timers.apply = setTimeout(() => this.apply(value, false), APPLY_AFTER_MS);
    else this.apply(value, false);
  }

  setHeightTextArea(): void {
    if (!this.isTextArea()) return;
    this.field.css('height', 'auto');
    this.field.css('height', `${this.field[0]!.scrollHeight}px`);
  }

  destroy(): void {
    this.hide();
    for (const timer of Object.values(this.timers)) clearTimeout(timer);
    window.removeEventListener('resize', this.fitHeight);
    this.isApplied = this.isWaiting = false;
    this.field.remove();
    this.button.remove();
  }

  private read(): string {
    return String(this.field.val() ?? '');
  }

  private onEdited(): void {
    const value = this.read();
    if (value === this.lastValue) return;
    this.show();
    this.lastValue = value.slice(0, this.maxLength);
    if (value.length > this.maxLength) this.field.val(this.lastValue);
    this.isWaiting = true;
    this.button.removeClass('tq-hide');
    this.setHeightTextArea();
    this.options.onEdit?.(this.lastValue);
  }

  private onLeft(): void {
    this.applyValue(true);
    clearTimeout(this.timers.focusOut);
    this.timers.focusOut = setTimeout(() => this.options.onFocusOut?.(), FOCUS_OUT_AFTER_MS);
  }

  /** Calls `onApply` at most once per edit. */
  private apply(value = this.read(), shouldLeave = true): void {
    if (this.isApplied) return;
    this.isApplied = true;
    this.isWaiting = false;
    this.hide();
    if (shouldLeave) this.field.trigger('blur');
    this.setHeightTextArea();
    this.options.onApply?.(value);
  }

  private addButton(): Elements {
    const button = dom.parse(
      `<button type="button" class="${BUTTON} right-btn-pos tq-hide" data-ui-test="applyBtn"></button>`,
    );
    button.text(this.options.title ?? translateText('inputFieldDefault'));
    button.appendTo(this.field.parent().addClass('right-btn-container'));
    onTap(button, BUTTON, () => this.apply());
    return button;
  }
}
