import { onEvents } from '~/kernel/base/onEvents';
import { ApplicationState } from '~/access/ApplicationState';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Elements } from '../../dom/dom';
import { SearchBlockClass, type SearchCallbacks } from './SearchBlockClass';

export interface SearcherParams {
  searchParams?: SearchCallbacks;
  /** Returns the id of the open project or folder. When it changes, the search is reset. */
  getCurrentParentId?: () => string | null | undefined;
}

/** The search of a list of one project or folder. */
export class SearcherClass {
  private readonly block = new SearchBlockClass();
  private readonly callbacks: SearchCallbacks;
  private text = '';
  private parentId?: string | null;

  constructor(private readonly params: SearcherParams = {}) {
    const { onStart, onDone, onClear, onReset } = params.searchParams ?? {};
    const keepingText = (callback?: (text: string) => void) => (text?: string) => {
      this.text = text ?? '';
      callback?.(this.text);
    };
    this.callbacks = {
      onStart,
      onDone: keepingText(onDone),
      onClear: keepingText(onClear),
      onReset: keepingText(onReset),
    };
    onEvents(CalverinEvents.onLogout, () => this.forgetUser());
  }

  prepareContent(content: Elements): void {
    // The field of a page that is drawn anew is empty.
    this.text = '';
    this.block.initContent(content.find('.search-block'), this.callbacks);
  }

  onRouteChanged(): void {
    const { getCurrentParentId = () => ApplicationState.getCurrentParentId() } = this.params;
    const parentId = getCurrentParentId();
    if (parentId === this.parentId) return;
    this.parentId = parentId;
    this.resetSearch();
  }

  getSearchValue(): string {
    return this.text;
  }

  /** What stands in the field. The list follows it when the user has stopped typing. */
  getTyped(): string {
    return this.block.getTyped();
  }

  resetSearch(): void {
    this.block.resetSearch();
  }

  /** The next user may open the same place. Nothing is searched again until then. */
  private forgetUser(): void {
    this.block.cleanSearch();
    this.text = '';
    this.parentId = undefined;
  }
}
