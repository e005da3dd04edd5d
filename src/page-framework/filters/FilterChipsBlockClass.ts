import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { dom, type Elements } from '../dom/dom';
import { onOwnTap } from '../dom/onOwnTap';
import { VisibilityPaneClass } from '../lists/panel/VisibilityPaneClass';

export interface ChipSource {
  key: string;
  name?: string;
  description?: string;
}

export interface FilterChip {
  key: string;
  filterTypeTitle: string;
  filterTitle: string;
}

interface ChipsScope {
  emptyFilter: boolean;
  filters: FilterChip[];
}

/** Shows the enabled filters as a line of chips. */
export class FilterChipsBlockClass extends VisibilityPaneClass<ChipsScope> {
  private readonly listeners = new ListenersCollectionClass({ addClick: true, filterRemove: true });

  override defineScope(): ChipsScope {
    return { emptyFilter: true, filters: [] };
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    onOwnTap(content, ({ target }) => this.onTap(dom(target as HTMLElement)));
  }

  onAddFilterClick(listener?: () => unknown): void {
    this.listeners.add('addClick', listener);
  }

  onFilterRemove(listener?: (key: string) => unknown): void {
    this.listeners.add('filterRemove', listener);
  }

  set(sources: ChipSource | readonly ChipSource[]): void {
    this.clear();
    this.add(sources);
  }

  /** Skips sources whose key already has a chip. */
  add(sources: ChipSource | readonly ChipSource[]): void {
    const { filters } = this.scope;
    for (const { key, name = '', description = '' } of [sources].flat()) {
      if (!filters.some((chip) => chip.key === key))
        filters.push({ key, filterTypeTitle: name, filterTitle: description });
    }
    this.markEmpty();
  }

  remove(key: string): void {
    const index = this.scope.filters.findIndex((chip) => chip.key === key);
    if (index >= 0) this.scope.filters.splice(index, 1);
    this.markEmpty();
  }

  clear(): void {
    this.scope.filters.splice(0);
    this.markEmpty();
  }

  getAll(): FilterChip[] {
    return this.scope.filters;
  }

  private markEmpty(): void {
    this.scope.emptyFilter = !this.scope.filters.length;
  }

  private onTap(element: Elements): void {
    if (!element.closest('.filter-label-container').length) return this.listeners.callAll('addClick');
    const key = element.closest('.filter-label-remove').attr('data-key');
    if (key === undefined) return;
    // The remove button disappears with its chip, and the focus would be lost.
    this.content?.find('.filter-add').trigger('focus');
    this.remove(key);
    this.listeners.callAll('filterRemove', [key]);
  }
}
