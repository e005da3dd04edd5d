import { type ContractEntity, ContractTreeListClass, type ItemsFilter } from './ContractTreeListClass';
import { type OnPicked, PickPopupPageClass } from './PickPopupPageClass';

/** Asks for the contract of a task. */
export class TaskContractPopupPageClass extends PickPopupPageClass<ContractEntity> {
  private readonly list: ContractTreeListClass;

  constructor(list = new ContractTreeListClass()) {
    super('task-contract-popup', 80, 'contracts.title', list);
    this.list = list;
    this.header.onBackClick(() => list.goToParent());
    list.onListUpdated(() => {
      const place = list.getCurrentEntity();
      this.showPlace(place && (place.name || place.description || ''), Boolean(place));
    });
    list.onChooseContract(() => this.choose());
  }

  show(callback: OnPicked<ContractEntity>): void {
    if (!this.shown) this.open(callback);
  }

  /** Stays until it is replaced. */
  setItemsFilter(filter: ItemsFilter): void {
    this.list.setItemsFilter(filter);
  }
}
