import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { JobType } from '~/entities/job-type/JobType';
import type { JobTypeRecord } from '~/entities/job-type/JobTypeService';
import type { Elements } from '~/page-framework/dom/dom';
import { PaginatedListClass } from '~/page-framework/lists/PaginatedListClass';
import { SearchInputPaneClass } from '~/page-framework/lists/search/SearchInputPaneClass';
import { HideablePanesClass } from '~/page-framework/widgets/HideablePanesClass';
import { JobTypesEvents } from '~/vocabulary/events/entities/JobTypesEvents';
import { byKindAndName } from './byKindAndName';

export interface PickedJobType {
  id: string;
  name: string;
  description: string;
}

interface JobTypeRow extends PickedJobType {
  /** "folder", or the type of the item. */
  type: string;
}

const PAGE_SIZE = 50;

/** The kinds of work that one contract allows. */
export class JobTypeTreeListClass extends PaginatedListClass<JobTypeRecord, JobTypeRow> {
  private readonly search = new SearchInputPaneClass();
  private readonly panes = new HideablePanesClass({
    empty: '.empty-list',
    emptySearch: '.empty-search',
    list: '.job-type-list',
    spinner: '.simple-spinner',
  });
  private readonly listeners = new ListenersCollectionClass({ updated: true, chosen: true });
  private readonly requests = latestOnly();
  private contractId = '';
  private current?: PickedJobType;

  constructor() {
    super({
      max: PAGE_SIZE,
      sortFunc: (items) => items.sort(byKindAndName()),
      updateEvsList: [JobTypesEvents.onUpdated, JobTypesEvents.onDeleted],
    });
    this.search.init({
      scopeDefaults: { placeholder: 'job-types.searchPlaceholder' },
      onChange: () => this.updateItemList(),
    });
  }

  setParentId(contractId: string): void {
    this.contractId = contractId;
  }

  /** The job type that the user has picked in this opening. */
  getCurrentEntity(): PickedJobType | undefined {
    return this.current;
  }

  onListUpdated(listener: () => unknown): void {
    this.listeners.add('updated', listener);
  }

  onChooseJobType(listener: () => unknown): void {
    this.listeners.add('chosen', listener);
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
    this.requests.drop();
    this.current = undefined;
    this.setItems([]);
  }

  /** Each opening reads the list anew, so that a hidden one needs no changes. */
  override updateList(): void {
    if (this.shown) super.updateList();
  }

  override updateItemList(): void {
    this.panes.showOnly('spinner');
    this.reload();
  }

  override getItems(callback: (items: JobTypeRecord[] | undefined) => void, limit: number, offset: number): void {
    const isNewest = this.requests.next();
    this.panes.show('spinner');
    void this.request(limit, offset).then((items) => {
      if (!isNewest()) return;
      this.panes.hide('spinner');
      if (!items && !offset) this.setItems([]);
      callback(items);
      if (items) this.panes.show(this.getShownPart());
    });
  }

  override onItemClick(id?: string): void {
    const row = this.getItemFromScope(id);
    if (!row) {
      notify('error', 'job-types.noElement');
      this.updateItemList();
      return;
    }
    this.current = { id: row.id, name: row.name, description: row.description };
    this.search.softReset();
    this.listeners.callAll('chosen');
  }

  override createScopeItem({ id, type, name, description, isFolder }: JobTypeRecord): JobTypeRow {
    const text = (value: unknown) => (value ?? '') as string;
    return { id, type: isFolder ? 'folder' : text(type), name: text(name), description: text(description) };
  }

  private readonly reload = debounce(() => {
    this.updateList();
    this.listeners.callAll('updated');
  });

  /** Undefined after a failure, which the user has been told. */
  private async request(limit: number, offset: number): Promise<JobTypeRecord[] | undefined> {
    try {
      const items = await JobType.service?.get([this.contractId], this.search.getValue(), limit, offset);
      return items ?? [];
    } catch (failure) {
      showFailure(failure);
      return undefined;
    }
  }

  private getShownPart(): 'list' | 'empty' | 'emptySearch' {
    if (this.scope.items.length) return 'list';
    return this.search.getValue() ? 'emptySearch' : 'empty';
  }
}
