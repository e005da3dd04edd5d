import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { localStore } from '~/kernel/storage/localStore';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import type { Elements } from '../dom/dom';
import { sameId } from '../lists/sameId';
import { Route } from '../router/Route';
import { IconButtonPaneClass } from '../widgets/IconButtonPaneClass';
import { OptionListClass, type SelectOption } from './OptionListClass';

type Id = SelectOption['id'];

export interface DropDownParams<Option extends SelectOption = SelectOption> {
  /** The key under which the choice is kept in local storage. */
  name?: string;
  needSaveToLs?: boolean;
  sortOptions?: readonly Option[];
  defaultSelectItem?: Id;
  onSelect?: (option: Option) => unknown;
  canSelect?: () => boolean;
}

const DEFAULT_ID = 1;

/** A button that shows the chosen option and opens the list of all. */
export class DropDownSelectClass<Option extends SelectOption = SelectOption> {
  private readonly button = new IconButtonPaneClass();
  private readonly list = new OptionListClass();
  private params: DropDownParams<Option> = {};
  private options = new Map<string, Option>();
  private current?: Option;
  private buttonElement?: Elements;
  private listElement?: Elements;
  /** What closes the open list with its page, or at a step back. */
  private closers: readonly Release[] = [];

  init(params: DropDownParams<Option>): void {
    const { sortOptions = [] } = params;
    this.params = params;
    this.options = new Map(sortOptions.map((option) => [String(option.id), option]));
    this.list.init({
      scopeDefaults: { isHidden: true, selectOptions: [...sortOptions] },
      onSelectedListItem: (id) => this.choose(id),
    });
    this.button.init({ onClick: () => this.toggleList() });
    this.updateCurrentSelect();
  }

  prepareContent(content: Elements): void {
    this.buttonElement = content.find('.button-with-icon');
    this.listElement = content.find('.list-content');
    this.button.prepareContent(this.buttonElement);
    this.list.prepareContent(this.listElement);
    this.hideDropDownList();
    this.buttonElement.add(this.listElement).on('keydown', (event) => {
      if (this.list.isHidden() || (event.key !== 'Escape' && event.key !== 'Tab')) return;
      event.stopPropagation();
      this.hideDropDownList();
    });
  }

  /** Shows the stored option; the default one when none is stored, or the stored one is no longer offered. */
  updateCurrentSelect(): void {
    const key = this.storageKey();
    const stored = key && this.getOptionById(localStore<Id>(key));
    this.setSelect(stored ? stored.id : (this.params.defaultSelectItem ?? DEFAULT_ID));
  }

  /** Shows an option without storing it or calling `onSelect`. */
  setSelect(id: Id): Option | undefined {
    const option = this.getOptionById(id);
    if (!option) return undefined;
    const { icon = '', iconClass = '', text } = option;
    this.list.setSelectedById(id);
    this.setCurrentSelect(option);
    this.button.setInScope({ icon, iconClass, text });
    return option;
  }

  setSelectByPredicate(test: (id: string, option: Option) => boolean): void {
    const found = [...this.options].find(([id, option]) => test(id, option));
    if (found) this.setSelect(found[0]);
  }

  getSelectedOption(): Option | undefined {
    return this.current;
  }

  setCurrentSelect(option: Option): void {
    this.current = option;
  }

  getOptionById(id: Id | null): Option | undefined {
    return this.options.get(String(id));
  }

  hideDropDownList(): void {
    if (this.listElement?.[0]?.contains(document.activeElement)) this.buttonElement?.trigger('focus');
    this.list.hide();
    this.closers.forEach((release) => release());
    this.buttonElement?.attr({ 'aria-haspopup': 'listbox', 'aria-expanded': 'false' });
    document.removeEventListener('pointerdown', this.hideOnPressBeside, true);
  }

  private toggleList(): void {
    if (!this.canSelect()) return;
    if (!this.list.isHidden()) return this.hideDropDownList();
    this.list.show();
    const hide = () => this.hideDropDownList();
    this.closers = [Route.closeOnBack(hide), onEvents(NavigationEvents.onChanged, hide)];
    this.buttonElement?.attr('aria-expanded', 'true');
    const options = this.listElement?.find('.li-content');
    (options?.filter('.li-active')[0] ?? options?.[0])?.focus();
    document.addEventListener('pointerdown', this.hideOnPressBeside, true);
  }

  private readonly hideOnPressBeside = ({ target }: Event): void => {
    const isInside = [this.buttonElement, this.listElement].some((part) => part?.[0]?.contains(target as Node));
    if (!isInside) this.hideDropDownList();
  };

  private choose(id: string): void {
    this.hideDropDownList();
    const option = this.getOptionById(id);
    if (!option || sameId(id, this.current?.id)) return;
    // The list has already marked the tapped option, so a refusal must undo that.
    if (!this.canSelect()) return this.list.setSelectedById(this.current?.id);
    const key = this.storageKey();
    if (key) localStore(key, id);
    this.setSelect(id);
    this.params.onSelect?.(option);
  }

  private canSelect(): boolean {
    return this.params.canSelect?.() ?? true;
  }

  private storageKey(): string | undefined {
    return this.params.needSaveToLs === false ? undefined : this.params.name;
  }
}
