import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import type { PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { followArrows } from '../dom/followArrows';
import { onTap } from '../dom/onTap';
import { sameId } from '../lists/sameId';
import { type Hideable, ShowHidePaneClass } from '../widgets/ShowHidePaneClass';

export interface SelectOption {
  id: string | number;
  /** A translation key or plain text. */
  text: string;
  icon?: string;
  iconClass?: string;
  /** Set by the list. */
  selected?: boolean;
}

export interface OptionListScope extends Hideable {
  selectOptions: readonly SelectOption[];
}

export interface OptionListOptions extends PaneOptions<OptionListScope> {
  onSelectedListItem?: (id: string) => unknown;
}

/** A list of options of which one is marked. */
export class OptionListClass extends ShowHidePaneClass<OptionListScope> {
  private readonly listeners = new ListenersCollectionClass({ selectedListItem: true });
  private isUpdateEnabled = true;

  override defineScope(): OptionListScope {
    return { ...super.defineScope(), selectOptions: [] };
  }

  override init(options: OptionListOptions = {}): void {
    // Bindings watch only the fields that exist at the first draw.
    for (const option of options.scopeDefaults?.selectOptions ?? []) option.selected ??= false;
    super.init(options);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content) return;
    const list = content.find('.list-items');
    followArrows(list, '.li-content');
    onTap(list, 'li-content', (item) => {
      if (!this.isUpdateEnabled) return;
      this.setSelectedById(item.attr('id'));
      this.listeners.callAll('selectedListItem', [item.attr('id')]);
    });
  }

  onSelectedListItem(listener?: (id: string) => unknown): void {
    this.listeners.add('selectedListItem', listener);
  }

  enableUpdate(): void {
    this.isUpdateEnabled = true;
  }

  disableUpdate(): void {
    this.isUpdateEnabled = false;
  }

  setSelectedById(id: unknown): void {
    for (const option of this.scope.selectOptions) option.selected = sameId(option.id, id);
  }
}
