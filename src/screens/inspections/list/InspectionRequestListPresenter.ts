import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { ServiceIdentifier } from 'inversify';
import { type FollowedEvent, followEvents, onlyIf } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { notify } from '~/kernel/ports/notify';
import { trackAction } from '~/kernel/ports/trackAction';
import { findChanges } from '~/kernel/values/objects/findChanges';
import { logFailure } from '~/server/rest/failures/logFailure';
import { Sort } from '~/data/core/specification/Sort';
import type { FILTER_TYPE } from '~/entities/inspection-request/FILTER_TYPE';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserMapper, type UserSelectionItem } from '~/entities/user/UserMapper';
import { inSlices } from '~/drawing-core/engine/inSlices';
import type { DatePair } from '~/components/pickers/RangeCalendar';
import { type Page, pagedList } from '~/components/lists/pagedList';
import { showScriptFailure } from '~/screens/forms/session/FormSession';
import { AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import { DictionaryEvents } from '~/vocabulary/events/entities/DictionaryEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { InspectionRequestEvents } from '~/vocabulary/events/entities/InspectionRequestEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { CreateInspectionRequestDialogPresenter } from '../create/CreateInspectionRequestDialogPresenter';
import type { InspectionStatus } from '../readStatuses';
import { ListMenus } from '../toolbar/ListMenus';
import { words } from '../words';
import { InspectionRequestListUIController } from './InspectionRequestListUIController';
import { INSPECTION_REQUEST_DEFAULT_FILTERS, type ListFilters } from './ListFilters';
import { OpenRequest } from './OpenRequest';
import { SORT_FIELD, type SortParams } from './SORT_FIELD';

const PAGE_SIZE = 12;

/** The inspection requests as cards, page by page, with their filters and order, and what can be done with them. */
export class InspectionRequestListPresenter {
  declare readonly createDialog: CreateInspectionRequestDialogPresenter;
  readonly openRequest = new OpenRequest(() => this.createDialog.dropOpening());
  filters: ListFilters = INSPECTION_REQUEST_DEFAULT_FILTERS;
  sortParams: SortParams = { field: SORT_FIELD.CREATED_DATE, isReverse: false };
  /** False until the hooks are read. */
  canCreate = false;
  users: readonly UserSelectionItem[] = [];
  statusDictionaryValues: readonly InspectionStatus[] = [];
  reportTemplates: readonly StrapiReportTemplate[] = [];
  readonly menus = new ListMenus();
  /** The filters and the order with which the shown cards were read. */
  private answered: readonly [ListFilters, SortParams] = [this.filters, this.sortParams];
  /** The request whose status menu was opened last. */
  private currentId?: string;
  private readonly controller = new InspectionRequestListUIController();

  readonly list = pagedList<InspectionRequestAggregate>({
    pageSize: PAGE_SIZE,
    read: (page) => this.read(page),
    onLoaded: () => (this.answered = [this.filters, this.sortParams]),
    events: [
      InspectionRequestEvents.onCreated,
      onlyIf(InspectionRequestEvents.onRemove, (ids) => this.isListed((id) => id in ids)),
      // One that is not listed may match the filters now.
      onlyIf(InspectionRequestEvents.onUpdated, ({ id }) => this.isFiltered && !this.hasCard(id)),
      ...Object.values(HookEvents),
      // A browser is not told what it has missed.
      WebsocketEvents.onSocketOpen,
    ],
  });

  /** The requests whose card may be outdated, by the id of the request or of its filled form. */
  private readonly changedIds = new Set<string>();

  constructor() {
    makeObservable<this, 'currentId' | 'answered'>(this, {
      filters: observableRef,
      sortParams: observableRef,
      canCreate: observable,
      users: observableRef,
      statusDictionaryValues: observableRef,
      reportTemplates: observableRef,
      currentId: observable,
      answered: observableRef,
      reportParams: computed,
      isFiltered: computed,
      isOutdated: computed,
      currentRequest: computed,
      onUpdateFilters: action,
      onUpdateSortParams: action,
      openStatusCommandMenu: action,
    });
  }

  /** The filters that are set, which a document is made of too. */
  get reportParams(): Partial<ListFilters> {
    return findChanges(this.filters, INSPECTION_REQUEST_DEFAULT_FILTERS);
  }

  get isFiltered(): boolean {
    return Object.keys(this.reportParams).length > 0;
  }

  /** The cards belong to former filters or to a former order, since reading those for the new ones has failed. */
  get isOutdated(): boolean {
    const [filters, sortParams] = this.answered;
    return this.list.hasFailed && (filters !== this.filters || sortParams !== this.sortParams);
  }

  get currentRequest(): InspectionRequestAggregate | undefined {
    return this.list.items.find(({ id }) => id === this.currentId);
  }

  /** The user waits for one of the dialogs. */
  get isOpeningDialog(): boolean {
    return this.createDialog.isOpening || this.openRequest.dialog.isOpening;
  }

  /** Shows the list until released. Filters and order stay for the next time. */
  open(): Release {
    const releases = [
      this.list.open(),
      followEvents(this.getUpdateEvents(), () => this.requestChanged()),
      followEvents([DictionaryEvents.onUpdated], () => this.requestStatusDictionary()),
    ];
    void this.requestStatusDictionary();
    void this.getUsers();
    void this.requestReportTemplates();
    this.openRequest.followAddress();
    return () => {
      for (const release of releases) release();
    };
  }

  findStatus({ status }: InspectionRequestAggregate): InspectionStatus | undefined {
    return this.statusDictionaryValues.find(({ id }) => id === status);
  }

  onUpdateFilters = <Type extends FILTER_TYPE>(value: ListFilters[Type], type: Type): void => {
    this.filters = { ...this.filters, [type]: value };
    void this.list.reload();
  };

  onClearFilter = (type: FILTER_TYPE): void => this.onUpdateFilters(INSPECTION_REQUEST_DEFAULT_FILTERS[type], type);

  onChangeSearchFilter = (text: string): void => {
    this.onUpdateFilters(text.trim(), 'title');
    this.menus.close();
  };

  /** The period runs to the end of its last day. */
  onChangeDates = ([first, last]: DatePair): void => {
    const { currentFilterCategoryType: type } = this.menus;
    const start = first ?? last;
    if (start && (type === 'createdDate' || type === 'inspectionDate')) {
      const endTime = DateUtils.getEndOfDay(last ?? start);
      this.onUpdateFilters(DateUtils.getPeriodByDates(start, endTime), type);
    }
    this.menus.close();
  };

  onUpdateSortParams = (sortParams: SortParams): void => {
    this.sortParams = sortParams;
    void this.list.reload();
  };

  onClickCreateInspectionRequest = (): void => {
    this.menus.close();
    if (!this.canCreate) return;
    this.openRequest.dialog.dropOpening();
    void this.createDialog.showModal({});
    trackAction(AnalyticsEvents.CreateRequestPressed);
  };

  openStatusCommandMenu = ({ id }: InspectionRequestAggregate): void => {
    this.currentId = id;
    this.menus.open('status');
  };

  updateInspectionRequestStatus = async (request: InspectionRequestAggregate, status: string): Promise<void> => {
    this.menus.close();
    const changed = request.clone();
    try {
      changed.status = status;
    } catch (failure) {
      return showScriptFailure(failure, words.text('inspectionRequest.canNotUpdate'));
    }
    try {
      const saved = await this.controller.updateInspectionRequestAggregate(request, changed);
      this.list.replace([saved]);
    } catch (failure) {
      showScriptFailure(failure, words.text('inspectionRequestDialog.updateError'));
    }
  };

  /** Rejects if the server refuses. */
  onRemoveInspectionRequest = async (id: string): Promise<void> => {
    const isRemoved = await this.controller.remove(id);
    if (!isRemoved) return notify('error', words.text('inspectionRequest.canNotUpdate'));
    this.list.remove((request) => request.id === id);
  };

  onClickGenerateReport = (): void => {
    this.menus.open('report');
    if (!this.reportTemplates.length) void this.requestReportTemplates();
  };

  private async read(pagination: Page): Promise<(InspectionRequestAggregate | undefined)[]> {
    const { field, isReverse } = this.sortParams;
    const sort = isReverse ? Sort.asc(field) : Sort.dsc(field);
    const shown = this.list.items;
    const found = await this.controller.getInspectionRequestAggregateList(
      this.reportParams,
      { sort, pagination },
      shown,
    );
    await inSlices(runHooks(found));
    runInAction(() => (this.canCreate = this.mayCreate()));
    return found;
  }

  private getUpdateEvents(): FollowedEvent[] {
    return [InspectionRequestEvents.onUpdated, FormInstanceEvents.onUpdated].map((event) =>
      onlyIf(event, ({ id }) => {
        const isShown = this.isListed((own, { formInstanceId }) => own === id || formInstanceId === id);
        if (isShown) this.changedIds.add(id);
        return isShown;
      }),
    );
  }

  private hasCard(id: string): boolean {
    return this.list.items.some((request) => request.id === id);
  }

  /** True while the list is being read, since its answer may be older than the event. */
  private isListed(test: (id: string, request: InspectionRequestAggregate) => boolean): boolean {
    return this.list.isReading || this.list.items.some((request) => test(request.id, request));
  }

  /** Reads only the requests that have changed. They keep their places, even if they would no longer be found. */
  private async requestChanged(): Promise<void> {
    const { list, changedIds } = this;
    const ids = list.items
      .filter(({ id, formInstanceId }) => changedIds.has(id) || changedIds.has(formInstanceId ?? ''))
      .map(({ id }) => id);
    changedIds.clear();
    if (list.isReading) return list.refresh();
    if (!ids.length) return;
    try {
      const found = await this.controller.getInspectionRequestAggregateList({ id: ids }, undefined, list.items);
      list.replace(found.filter((request) => request !== undefined));
    } catch (failure) {
      // The next change of any request reads these too.
      for (const id of ids) changedIds.add(id);
      throw failure;
    }
  }

  private async requestStatusDictionary(): Promise<void> {
    await this.attempt('the statuses of inspection requests', async () => {
      const statuses = await this.controller.getStatuses();
      runInAction(() => (this.statusDictionaryValues = statuses));
    });
  }

  private async requestReportTemplates(): Promise<void> {
    await this.attempt('the documents of inspection requests', async () => {
      const templates = await this.controller.getReportTemplates();
      runInAction(() => (this.reportTemplates = templates));
    });
  }

  private async getUsers(): Promise<void> {
    await UserCollection.whenLoaded();
    const users = UserMapper.toSelectionViewDto(UserCollection.getUsers());
    runInAction(() => (this.users = users.toSorted((a, b) => a.name.localeCompare(b.name))));
  }

  /** The list works without them, and asks again at its next showing. */
  private async attempt(what: string, read: () => Promise<void>): Promise<void> {
    try {
      await read();
    } catch (failure) {
      logFailure(`${what} could not be read`, failure);
    }
  }

  /** A broken hook must not hide the list. */
  private mayCreate(): boolean {
    try {
      return this.controller.canCreate();
    } catch (failure) {
      logFailure('the hook "canCreate" has failed', failure);
      return false;
    }
  }
}

/** The first look at a request runs its hooks, and drawing hundreds of cards at once would halt the page for them. */
function* runHooks(requests: readonly (InspectionRequestAggregate | undefined)[]): Generator<unknown, void> {
  for (const request of requests) yield request?.title;
}

lazyInject(
  InspectionRequestListPresenter.prototype,
  'createDialog',
  InspectionRequestDiType.CreateInspectionRequestDialogPresenter as ServiceIdentifier<CreateInspectionRequestDialogPresenter>,
);
