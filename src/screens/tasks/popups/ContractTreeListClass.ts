import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { notify } from '~/kernel/ports/notify';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { debounce } from '~/kernel/values/debounce';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { SyncEntityTree } from '~/offline-store/store/SyncEntityTree';
import type { Elements } from '~/page-framework/dom/dom';
import { IncompleteListClass } from '~/page-framework/lists/IncompleteListClass';
import { SearchInputPaneClass } from '~/page-framework/lists/search/SearchInputPaneClass';
import { HideablePanesClass } from '~/page-framework/widgets/HideablePanesClass';
import { ContractsEvents } from '~/vocabulary/events/entities/ContractsEvents';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { byKindAndName } from './byKindAndName';

/** An organisation, a contract, or a folder of either, as the older store keeps it. */
export interface ContractEntity extends StoreItem {
  name?: string;
  description?: string;
  number?: string;
  isFolder?: boolean;
  odataId?: string;
}

export type ItemsFilter = (item: ContractEntity) => unknown;

interface ContractRow {
  id: string;
  /** The icon and the texts of the row. */
  type: string;
  kind: string;
  name: string;
  description: string;
  number: string;
  isDeleted: boolean;
}

const { ORGANIZATION, CONTRACT } = ObjectType;
const SHOWN_AT_ONCE = 50;
const SEARCHED_FIELDS = ['name', 'description', 'number'];

function getRowType({ isFolder, odataId, type = '' }: ContractEntity): string {
  if (isFolder) return 'folder';
  return type === ORGANIZATION && odataId ? 'contractor' : type;
}

/** An organisation holds contracts, and so does a folder of contracts. */
const holdsContracts = (place?: ContractEntity): boolean =>
  Boolean(place && (place.type === CONTRACT || !place.isFolder));

const getChildren = ({ id, type = '' }: ContractEntity): ContractEntity[] => SyncEntityTree.collectChildren(id, type);

/**
 * The level that lists the item. The tree names the organisation as the parent of a contract, even of one in a folder.
 */
const getPlace = ({ id, type = '', parentId }: ContractEntity): ContractEntity | undefined =>
  SyncEntityTree.getEntity(parentId, type) ?? SyncEntityTree.getParent(id, type);

function isBelow(item: ContractEntity, { id, type }: ContractEntity): boolean {
  // Damaged data may contain a cycle.
  const passed = new Set([item]);
  for (const each of passed) {
    const place = getPlace(each);
    if (place?.id === id && place.type === type) return true;
    if (place) passed.add(place);
  }
  return false;
}

/** Organisations with their contracts, out of the older store: it works without a connection. */
export class ContractTreeListClass extends IncompleteListClass<ContractEntity, ContractRow> {
  private readonly search = new SearchInputPaneClass();
  private readonly panes = new HideablePanesClass({
    emptyOrgs: '.empty-orgs',
    emptyContracts: '.empty-contracts',
    emptySearch: '.empty-search',
    list: '.contractor-contract-list',
    spinner: '.simple-spinner',
  });
  private readonly listeners = new ListenersCollectionClass({ updated: true, chosen: true });
  private accepts: ItemsFilter = () => true;
  private current?: ContractEntity;

  constructor() {
    super({
      maxShow: SHOWN_AT_ONCE,
      sortFunc: (items) => items.sort(byKindAndName(ORGANIZATION)),
      updateEvsList: [ContractsEvents.onUpdated, ContractsEvents.onDeleted, OrganizationEvents.onUpdated],
    });
    this.search.init({
      scopeDefaults: { placeholder: 'contracts.searchPlaceholder' },
      onChange: () => this.updateItemList(),
    });
  }

  setItemsFilter(filter: ItemsFilter): void {
    if (typeof filter === 'function') this.accepts = filter;
  }

  /** The contract that was picked, or else the place that is shown; undefined at the top. */
  getCurrentEntity(): ContractEntity | undefined {
    return this.current;
  }

  onListUpdated(listener: () => unknown): void {
    this.listeners.add('updated', listener);
  }

  onChooseContract(listener: () => unknown): void {
    this.listeners.add('chosen', listener);
  }

  goToParent(): void {
    this.current = this.current && getPlace(this.current);
    this.search.softReset();
    this.updateItemList();
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.search.prepareContent(content.find('.search-block'));
    this.panes.prepareContent(content);
  }

  override onShow(): void {
    super.onShow();
    this.current = undefined;
    this.search.softReset();
    this.updateItemList();
  }

  override onHide(): void {
    super.onHide();
    this.reload.stop();
    this.current = undefined;
    this.clearItems();
  }

  override updateItemList(): void {
    if (!this.shown) return;
    this.panes.showOnly('spinner');
    this.reload();
  }

  override getItems(callback: (items: ContractEntity[]) => void): void {
    const text = this.search.getValue();
    let place = this.current;
    let items = (text ? this.find(text) : this.getLevel()).filter(this.accepts);
    if (!text && !place && items.length === 1) {
      [place] = items;
      items = getChildren(place!).filter(this.accepts);
    }
    callback(items);
    const notice = holdsContracts(place) ? 'emptyContracts' : 'emptyOrgs';
    this.panes.showOnly(items.length ? 'list' : text ? 'emptySearch' : notice);
  }

  override onItemClick(id?: string): void {
    const row = this.scope.items.find((each) => each.id === id);
    const entity: ContractEntity | undefined = row && SyncEntityTree.getEntity(row.id, row.kind);
    if (!entity) {
      notify('error', 'contracts.noElement');
      this.updateItemList();
      return;
    }
    this.current = entity;
    this.search.softReset();
    if (entity.type === CONTRACT && !entity.isFolder) this.listeners.callAll('chosen');
    else this.updateItemList();
  }

  override createScopeItem(item: ContractEntity): ContractRow {
    const { id, type = '', name = '', number = '', isFolder, archivedDate } = item;
    // The row of a folder has no other text.
    const description = item.description || (isFolder ? name : '');
    return { id, kind: type, type: getRowType(item), name, description, number, isDeleted: Boolean(archivedDate) };
  }

  private readonly reload = debounce(() => {
    super.updateItemList();
    this.listeners.callAll('updated');
  });

  private getLevel(): ContractEntity[] {
    return this.current ? getChildren(this.current) : SyncEntityTree.collectChildren(undefined, ORGANIZATION);
  }

  private find(text: string): ContractEntity[] {
    const matches = ObjectSearch.createFieldDataChecker(text);
    const { current } = this;
    const isFound = (item: ContractEntity) =>
      ObjectSearch.searchInObjectFieldsData(item, SEARCHED_FIELDS, matches) && (!current || isBelow(item, current));
    return [ORGANIZATION, CONTRACT].flatMap((kind) => SyncEntityTree.collectEntities(kind, isFound));
  }
}
