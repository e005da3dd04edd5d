import { debounce } from '~/kernel/values/debounce';
import type { Elements } from '../../dom/dom';
import { onTap } from '../../dom/onTap';
import { SEARCH_DELAY_MS } from './SEARCH_DELAY_MS';

export interface SearchCallbacks {
  /** Called at once at every change of the text. */
  onStart?: () => void;
  /** Called when the user has stopped typing. */
  onDone?: (text: string) => void;
  onClear?: () => void;
  onReset?: () => void;
}

const INPUT_EVENTS = ['keypress', 'paste', 'cut', 'keydown', 'keyup', 'input']
  .map((name) => `${name}.search`)
  .join(' ');
/** The jQuery data key under which the field keeps the last searched text. */
const LAST_VALUE = 'lastVal';

/** A search field for templates without `kv-watch` bindings. */
export class SearchBlockClass {
  private callbacks: SearchCallbacks = {};
  private block?: Elements;
  private field?: Elements;
  private readonly finish = debounce((text: string) => this.callbacks.onDone?.(text), SEARCH_DELAY_MS);

  initContent(block: Elements, callbacks: SearchCallbacks = {}): void {
    this.finish.stop();
    this.callbacks = callbacks;
    this.block = block;
    this.field = block.find('.search-field');
    this.field.off('.search').on(INPUT_EVENTS, () => this.startSearch());
    onTap(block, 'btn-search-clean', () => {
      this.cleanSearch();
      this.field?.trigger('focus');
      this.callbacks.onClear?.();
    });
  }

  startSearch(): void {
    const { field, block } = this;
    const value = this.getTyped();
    if (value === field?.data(LAST_VALUE)) return;
    field?.data(LAST_VALUE, value);
    block?.toggleClass('search-is-filled', Boolean(value));
    this.callbacks.onStart?.();
    this.finish(value);
  }

  /** Texts that are pasted from a spreadsheet or a PDF file have tabs or several blanks between their words. */
  getTyped(): string {
    const text = String(this.field?.val() ?? '')
      .trim()
      .replace(/\s+/g, ' ');
    return text.slice(0, Number(this.field?.attr('maxlength')) || text.length);
  }

  /** Empties the field and forgets what was typed: the same text pasted again is searched again. */
  cleanSearch(): void {
    this.finish.stop();
    this.field?.val('');
    this.block?.removeClass('search-is-filled');
    this.dropFilledFlag();
  }

  resetSearch(): void {
    this.cleanSearch();
    this.callbacks.onReset?.();
  }

  dropFilledFlag(): void {
    this.field?.data(LAST_VALUE, '');
  }
}
