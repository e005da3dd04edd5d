import type { Elements } from '../dom/dom';

export interface FlowFontOptions {
  /** The range of text lengths. */
  min: number;
  max: number;
  /** The range of font sizes, in pixels. */
  minFont: number;
  maxFont: number;
  /** The element whose text is measured. Defaults to the resized element. */
  textEl?: Elements;
}

const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

/** Makes the letters of an element smaller as its text grows. */
export class FlowFontClass {
  private element?: Elements;
  private options?: FlowFontOptions;

  constructor(readonly name?: string) {}

  setOptions(element: Elements, options: FlowFontOptions): void {
    this.element = element;
    this.options = options;
  }

  updateFontSize(): void {
    if (!this.element || !this.options) return;
    const { min, max, minFont, maxFont, textEl = this.element } = this.options;
    // oxlint-disable-next-line no-restricted-properties -- only reads the markup
    const length = within(textEl.html()?.length ?? 0, min, max);
    const size = maxFont - (length * (maxFont - minFont)) / (max - min);
    this.element.css('font-size', `${within(size, minFont, maxFont)}px`);
  }
}
