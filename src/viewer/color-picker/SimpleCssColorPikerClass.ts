import { makeDiv } from '~/drawing-core/engine/makeDiv';
import { ColorConversions } from './ColorConversions';
import './colorPicker.css';

export interface ColorPickerOptions {
  showAlpha?: boolean;
  /** An additional class; "simple-css-cp-small" makes the picker smaller. */
  cssTheme?: string;
  onShow?: () => void;
  onHide?: () => void;
  onChange?: (color: string) => void;
}

/** Receives the pointer's position in an area, as fractions of its width and height. */
type Drag = (across: number, down: number) => void;

const TYPES = ['rgba', 'hsla', 'rgb', 'hsl', '#'] as const;
const HUE_BANDS = [17, 33, 50, 67, 83, 100];

const toShare = (offset: number, size: number) => Math.min(1, Math.max(0, offset / size));
/** The 1e-9 offsets floating-point error: 29 / 100 × 100 is a little less than 29. */
const toReading = (share: number, range: number) => Math.floor(share * range + 1e-9);

function write(notation: string, values: readonly (number | string)[], alpha = 1): string {
  return alpha === 1 ? `${notation}(${values.join(', ')})` : `${notation}a(${[...values, alpha].join(', ')})`;
}

/** A color picker built of plain elements. It returns colors in the notation (hex, rgb, hsl) that it was given. */
export class SimpleCssColorPikerClass extends ColorConversions {
  hue = 0;
  saturation = 0;
  value = 0;
  alpha = 0;
  type: (typeof TYPES)[number] | 'word' = '#';
  /** The last color that was set or picked, to detect a change. */
  oldColor: string | undefined;
  /** The color before the editing. */
  colorBefore: string | undefined;
  readonly element = makeDiv('simple-css-color-picker');
  private readonly pureHue = makeDiv('workarea-color');
  private readonly markers = {
    color: makeDiv('workarea-chooser'),
    hue: makeDiv('slider-hue-chooser'),
    alpha: makeDiv('slider-alpha-chooser'),
  };
  private readonly options: ColorPickerOptions;
  /** The listeners of the current drag. */
  private listeners: AbortController | undefined;

  constructor(
    readonly parent: HTMLElement,
    options: ColorPickerOptions = {},
  ) {
    super();
    this.options = { ...options };
    const { element, markers } = this;
    const bands = HUE_BANDS.map((band) => makeDiv(`slider-hue-ie-${band}`));
    const color = makeDiv('choose-color', this.pureHue, makeDiv('workarea-wt'), makeDiv('workarea-bt'), markers.color);
    const hue = makeDiv('slider-hue', makeDiv('slider-hue-ie', ...bands), markers.hue);
    const alpha = makeDiv('slider-alpha-wrap', makeDiv('slider-alpha'), markers.alpha);
    this.bindDrag(color, (across, down) => {
      this.saturation = toReading(across, 100);
      this.value = 100 - toReading(down, 100);
    });
    this.bindDrag(hue, (_, down) => (this.hue = toReading(down, 360)));
    this.bindDrag(alpha, (across) => (this.alpha = toReading(across, 100)));
    alpha.hidden = options.showAlpha === false;
    if (options.cssTheme) element.classList.add(options.cssTheme);
    element.tabIndex = -1;
    element.hidden = true;
    element.append(color, hue, alpha);
    parent.replaceChildren(element);
  }

  show(color = '#000'): void {
    this.element.hidden = false;
    this.setColor(color, false);
    this.setColorToBefore(color);
    this.options.onShow?.();
  }

  hide(): void {
    this.element.hidden = true;
    this.options.onHide?.();
  }

  /** Ignores a text that is not a color. */
  setColor(text: string, shouldNotify = true): void {
    const color = this.str2rgba(text);
    if (!color) return;
    this.type = TYPES.find((type) => text.includes(type)) ?? 'word';
    ({ h: this.hue, s: this.saturation, v: this.value } = this.rgb2hsv(color.r, color.g, color.b));
    this.alpha = Math.round(100 * (color.a ?? 1));
    this.change(shouldNotify);
  }

  getColor(): string {
    const { r, g, b } = this.hsv2rgb(this.hue, this.saturation, this.value);
    const alpha = this.alpha / 100;
    if (this.type.startsWith('hsl')) {
      const { h, s, l } = this.rgb2hsl(r, g, b);
      return write('hsl', [h, `${s}%`, `${l}%`], alpha);
    }
    return this.type.startsWith('rgb') || alpha !== 1 ? write('rgb', [r, g, b], alpha) : this.rgb2hex(r, g, b);
  }

  setColorToBefore(text: string): void {
    if (this.str2rgba(text)) this.colorBefore = text;
  }

  one<Name extends keyof ColorPickerOptions>(name: Name, value: ColorPickerOptions[Name]): void {
    this.options[name] = value;
  }

  destroy(): void {
    this.listeners?.abort();
    this.element.remove();
  }

  private bindDrag(area: HTMLElement, drag: Drag): void {
    area.addEventListener('pointerdown', (press) => {
      const { left, top, width, height } = area.getBoundingClientRect();
      const follow = (event: PointerEvent) => {
        event.preventDefault();
        drag(toShare(event.clientX - left, width), toShare(event.clientY - top, height));
        this.change(true);
      };
      this.listeners?.abort();
      this.listeners = new AbortController();
      const { signal } = this.listeners;
      document.addEventListener('pointermove', follow, { signal });
      for (const end of ['pointerup', 'pointercancel']) {
        document.addEventListener(end, () => this.listeners?.abort(), { signal });
      }
      this.element.focus({ preventScroll: true });
      follow(press);
    });
  }

  private change(shouldNotify: boolean): void {
    const color = this.getColor();
    const isNew = color !== this.oldColor;
    this.oldColor = color;
    this.draw();
    if (isNew && shouldNotify) this.options.onChange?.(color);
  }

  /** Positions are in percent, so they are also right while the picker is hidden and has no size. */
  private draw(): void {
    const { color, hue, alpha } = this.markers;
    const toText = (s: number, v: number) => write('rgb', Object.values(this.hsv2rgb(this.hue, s, v)));
    color.style.left = `${this.saturation}%`;
    color.style.top = `${100 - this.value}%`;
    hue.style.top = `${this.hue / 3.6}%`;
    alpha.style.left = `${this.alpha}%`;
    this.pureHue.style.backgroundColor = toText(100, 100);
    this.element.style.color = toText(this.saturation, this.value);
  }
}
