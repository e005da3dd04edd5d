/*
 * Searches only on demand: Enter and the icon both lead to start, which raises isSearchStarted and
 * passes the trimmed text to the callback. The flag falls again at the next other key or when the
 * field is reset.
 */
import type { PaneOptions } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';
import { onTap } from '../../dom/onTap';
import { BoundSearchPane, type SearchScope } from './BoundSearchPane';

export interface SearchFieldScope extends SearchScope {
  isSearchStarted: boolean;
}

export interface SearchFieldOptions extends PaneOptions<SearchFieldScope> {
  onStartSearch?: (text: string) => void;
  onClean?: () => void;
}

/** A search field that searches on Enter or on a tap on its icon. */
export class SearchFieldPaneClass extends BoundSearchPane<SearchFieldScope> {
  private callbacks: Pick<SearchFieldOptions, 'onStartSearch' | 'onClean'> = {};

  override defineScope(): SearchFieldScope {
    return { ...super.defineScope(), isSearchStarted: false };
  }

  override init(options: SearchFieldOptions = {}): void {
    super.init(options);
    this.callbacks = options;
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    onTap(content, 'start-search', () => this.start());
    content.find('.search-field').on('keydown', ({ key }) => {
      // Any key but Enter lowers the flag, even an arrow or Shift, because keydown comes before
      // the text changes and cannot tell whether it will.
      if (key === 'Enter') this.start();
      else this.scope.isSearchStarted = false;
    });
  }

  override reset(): void {
    super.reset();
    this.scope.isSearchStarted = false;
  }

  protected override onCleaned(): void {
    this.callbacks.onClean?.();
  }

  private start(): void {
    this.scope.isSearchStarted = true;
    // Empty text is passed on too, so the callback must cope with an empty string.
    this.callbacks.onStartSearch?.(this.getValue());
  }
}
