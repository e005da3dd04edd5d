import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { onTap } from '../dom/onTap';
import { sameId } from '../lists/sameId';

export interface ToggleItem {
  id: string | number;
  isTurnedOn?: boolean;
}

type Id = ToggleItem['id'];
type ChangeTest<Item> = (id: Id, isWantedOn: boolean, item: Item) => boolean;

export interface ToggleListOptions<Item> extends PaneOptions<{ items: Item[] }> {
  items?: readonly Item[];
  onItemOn?: (id: Id) => unknown;
  onItemOff?: (id: Id) => unknown;
  onToggle?: (turnedOn: Id[]) => unknown;
  canChangeState?: ChangeTest<Item>;
}

/** Items that a tap turns on and off: counters, tabs. */
export class ToggleListClass<Item extends ToggleItem = ToggleItem> extends BasePaneClass<{ items: Item[] }> {
  protected _canChangeState: ChangeTest<Item> = () => true;
  private readonly listeners = new ListenersCollectionClass({ itemOn: true, itemOff: true, toggle: true });

  override defineScope(): { items: Item[] } {
    return { items: [] };
  }

  override init(options: ToggleListOptions<Item> = {}): void {
    super.init(options);
    const { items } = this.scope;
    items.splice(0, items.length, ...(options.items ?? []).map((item) => this._createNewItem(item)));
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content) return;
    onTap(content.find('.toggle-container').addBack('.toggle-container'), 'toggle-item', (element) => {
      const item = this.find(element.attr('data-id'));
      if (!item || !this._canChangeState(item.id, !item.isTurnedOn, item)) return;
      this.setTurnedOn(item.id, !item.isTurnedOn);
      kvclick.allowNext();
    });
  }

  canChangeState(test: ChangeTest<Item>): void {
    this._canChangeState = test;
  }

  onItemOn(listener?: (id: Id) => unknown): void {
    this.listeners.add('itemOn', listener);
  }

  onItemOff(listener?: (id: Id) => unknown): void {
    this.listeners.add('itemOff', listener);
  }

  onToggle(listener?: (turnedOn: Id[]) => unknown): void {
    this.listeners.add('toggle', listener);
  }

  /** Notifies the listeners even if the state does not change. */
  setTurnedOn(id: Id, isOn: boolean): void {
    const item = this.find(id);
    if (!item) return;
    item.isTurnedOn = Boolean(isOn);
    this.listeners.callAll(isOn ? 'itemOn' : 'itemOff', [id]);
    this.listeners.callAll('toggle', [this.getTurnedOn()]);
  }

  /** Does not notify the listeners. */
  setItemsState(states: Readonly<Record<Id, boolean>>): void {
    for (const item of this.scope.items) {
      if (Object.hasOwn(states, item.id)) item.isTurnedOn = states[item.id];
    }
  }

  getTurnedOn(): Id[] {
    return this.scope.items.filter(({ isTurnedOn }) => isTurnedOn).map(({ id }) => id);
  }

  countTurnedOn(): number {
    return this.getTurnedOn().length;
  }

  getState(): Record<Id, boolean> {
    return Object.fromEntries(this.scope.items.map(({ id, isTurnedOn }) => [id, Boolean(isTurnedOn)]));
  }

  getScopeItems(): Item[] {
    return this.scope.items;
  }

  /** Override to keep additional fields that the template shows. */
  protected _createNewItem({ id, isTurnedOn = false }: Item): Item {
    return { id, isTurnedOn } as Item;
  }

  private find(id: unknown): Item | undefined {
    return this.scope.items.find((item) => sameId(item.id, id));
  }
}
