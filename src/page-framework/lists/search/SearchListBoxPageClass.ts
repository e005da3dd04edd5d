/*
 * Loads the results of a search through serviceMethod and turns them into the rows of a watched
 * scope. SearchBlockClass decides when: a change of the text drops the running load and shows a
 * waiting text, and the pause after typing starts the new load. Opening the popup loads without a
 * text, and closing it empties the list. Loads can overlap, so each one asks whether it is still
 * the newest before it touches the scope.
 */
import { Sorting } from '~/kernel/text/Sorting';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { showFailure } from '~/server/rest/failures/showFailure';
import type { Elements } from '../../dom/dom';
import { onClick } from '../../dom/onClick';
import type { ScopeWatcher } from '../../dom/ScopeWatcher';
import { watchScope } from '../../dom/watchScope';
import type { ListItem } from '../ItemStrategy';
import { SearchBlockClass } from './SearchBlockClass';

export interface FoundItem extends ListItem {
  viewTitle?: string;
  viewDesc?: string;
}

interface NamedRecord extends ListItem {
  name?: string;
}

export interface SearchListBoxOptions<Item> {
  serviceMethod: (text?: string) => Promise<Item[]>;
  processItem?: (row: FoundItem, item: Item) => FoundItem;
  onItemClick?: (id: unknown, row: FoundItem) => unknown;
  sortField?: string;
  /** Sorts in ascending order. */
  sortAsRevert?: boolean;
  /** The translation key of the text shown while loading. */
  loadTitle?: string;
}

/** The results of a search, inside a popup. */
export class SearchListBoxPageClass<Item extends NamedRecord = NamedRecord> {
  protected scope = { items: [] as FoundItem[], loading: false, loadingText: '', showSeeMore: false };
  private options?: SearchListBoxOptions<Item>;
  private content?: Elements;
  private watcher?: ScopeWatcher;
  private readonly search = new SearchBlockClass();
  private readonly loads = latestOnly();

  init(options: SearchListBoxOptions<Item>): void {
    this.options = options;
  }

  prepareDomContent(content: Elements): Elements {
    this.content = content;
    // The earlier watcher is released first, or preparing the content twice would leave two of
    // them on the same scope.
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.search.initContent(content.find('.search-block'), {
      onStart: () => {
        // The answer to the older text must not show up while the user is still typing the new
        // one.
        this.loads.drop();
        content.addClass('in-search-mode');
        this.showLoading('system.searching');
      },
      onClear: () => void this.load(''),
      onDone: (text) => void this.load(text),
    });
    const open = (row: Elements) => {
      // The position among the siblings serves as the index in items, so the rows must stand in
      // the same order, with no other element before them.
      const item = this.scope.items[row.index()];
      if (item) this.options?.onItemClick?.(item.id, item);
    };
    onClick(content.find('.templates-list'), 'def-item', open);
    return content;
  }

  onShow(): void {
    // Also stops a delayed search that is still waiting, which would otherwise replace the rows of
    // this load with those for its old text.
    this.search.cleanSearch();
    this.content?.removeClass('search-is-filled');
    void this.load();
  }

  /** The popup stays in the document, where the next user must not find these rows. */
  onHide(): void {
    this.loads.drop();
    this.scope.items.splice(0);
  }

  private async load(text?: string): Promise<void> {
    const { options } = this;
    if (!options) return;
    // If a load for ab is still running when one for abc starts, isNewest of the first turns
    // false, and its rows or its failure are ignored.
    const isNewest = this.loads.next();
    this.showLoading(options.loadTitle);
    try {
      const found = await options.serviceMethod(text);
      if (isNewest()) this.show(found, options);
    } catch (failure) {
      if (isNewest()) showFailure(failure);
    } finally {
      // An overtaken load must not end the loading state that the newer one has set.
      if (isNewest()) Object.assign(this.scope, { loading: false, loadingText: '' });
    }
  }

  private show(found: readonly Item[], { processItem, sortField = 'name', sortAsRevert }: SearchListBoxOptions<Item>) {
    const rows = found.map((item) => {
      const row: FoundItem = { id: item.id, viewTitle: item.name, viewDesc: '' };
      return processItem?.(row, item) ?? row;
    });
    Sorting(rows, sortField as keyof FoundItem, sortAsRevert);
    this.scope.items.splice(0, this.scope.items.length, ...rows);
    this.content?.toggleClass('show-no-result', !rows.length);
  }

  private showLoading(key?: string): void {
    Object.assign(this.scope, { loading: true, loadingText: key ? translate.getTranslate(key) : '' });
  }
}
