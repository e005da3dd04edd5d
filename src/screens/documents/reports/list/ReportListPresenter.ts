import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { debounce } from '~/kernel/values/debounce';
import { translate } from '~/i18n/translate';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { showFailure } from '~/server/rest/failures/showFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { isPartialFailure } from '~/entities/report/LargeQueryRequestProcessor';
import type { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { DownloadService } from '~/viewer/DownloadService';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import type { DatePair } from '~/components/pickers/RangeCalendar';
import { type PagedList, pagedList } from '~/components/lists/pagedList';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type FilterValues, isListed, NO_VALUES, toReportFilter } from './ReportFilter';
import { type ReportRow, toReportRows } from './ReportRow';
import { ReportSelection } from './ReportSelection';
import { words } from './words';

const PAGE_SIZE = 50;
const SEARCH_DELAY_MS = 300;
const NEWEST_FIRST = 'createdDate:cba';

const { onCreated, onUpdated, onDeleted } = ReportEvents;

const reports = () => DomainContextProvider.queryByType(ObjectType.REPORT);
const controller = () => DomainContextProvider.controllerByType(ObjectType.REPORT);

/** The documents that were made of tasks: search, filter, and what can be done with one or with all that are ticked. */
export class ReportListPresenter {
  keyword = '';
  /** What the filter panel shows. It counts once it is applied. */
  filterParams: FilterValues = NO_VALUES;
  selectUserOptions: readonly User[] = [];
  /** Only the ticked reports are listed, whatever is searched for. */
  isSelectionShown = false;
  /**
   * False while no report has come that the user may delete. The server decides about the ticked ones that have no row.
   */
  canDelete = false;
  readonly selection = new ReportSelection();

  readonly list = pagedList<ReportRow>({
    pageSize: PAGE_SIZE,
    events: [onCreated, onUpdated, onDeleted],
    read: async ({ offset, limit }) => {
      return toReportRows(await reports().getAllReportWithParams({ offset, limit, ...this.getConditions() }));
    },
    onLoaded: (rows) => {
      this.canDelete ||= rows.some(({ canDelete }) => canDelete);
      this.selection.onRowsLoaded(rows.map(({ id }) => id));
    },
  });

  readonly selectedList = pagedList<ReportRow>({
    pageSize: PAGE_SIZE,
    read: async ({ offset, limit }) => {
      const ids = this.shownSelection.slice(offset, offset + limit);
      const rows = await toReportRows(await reports().getByIds(ids));
      // Undefined for a report that was removed after it was ticked.
      return ids.map((id) => rows.find((row) => row.id === id));
    },
  });

  /** What the listed reports were asked for with. The fields may already say something else. */
  private searched = '';
  private applied = toReportFilter(NO_VALUES);
  /** Taken when the selection is opened, so that a row which is unticked there stays until the user leaves. */
  private shownSelection: readonly string[] = [];
  private readonly search = debounce(() => this.restart(), SEARCH_DELAY_MS);

  constructor() {
    makeObservable<this, 'searched' | 'applied' | 'clear' | 'restart'>(this, {
      keyword: observable,
      filterParams: observableRef,
      selectUserOptions: observableRef,
      isSelectionShown: observable,
      canDelete: observable,
      searched: observable,
      applied: observableRef,
      isFiltered: computed,
      isFilterApplied: computed,
      onChangeKeyword: action,
      setFilterDateRangeParams: action,
      setFilterOwnerParams: action,
      onOpenOwnerFilter: action,
      applyFilterParams: action,
      resetFilter: action,
      showSelection: action,
      clear: action,
      restart: action,
    });
  }

  get isFiltered(): boolean {
    return Boolean(this.searched) || this.isFilterApplied;
  }

  get isFilterApplied(): boolean {
    const { start, end, owner } = this.applied;
    return start !== null || end !== null || owner !== '';
  }

  /** "Selected: 12" */
  get selectionTitle(): string {
    return `${translate.getTranslate('report-list.selectedListTitle')} ${this.selection.size}`;
  }

  get shownList(): PagedList<ReportRow> {
    return this.isSelectionShown ? this.selectedList : this.list;
  }

  /** The next opening starts over, without search, filter and selection. */
  open(): Release {
    const releases = [this.list.open(), onEvents(onDeleted, (ids) => this.forget(Object.keys(ids)))];
    return () => {
      for (const release of releases) release();
      this.clear();
    };
  }

  onChangeKeyword = (text: string): void => {
    this.keyword = text;
    this.search();
  };

  setFilterDateRangeParams = (dates: DatePair): void => {
    this.filterParams = { ...this.filterParams, dates };
  };

  setFilterOwnerParams = (owner: User | null): void => {
    this.filterParams = { ...this.filterParams, owner };
  };

  onOpenOwnerFilter = (): void => {
    const users = UserCollection.getUsersByPredicate(({ archivedDate }) => !archivedDate);
    this.selectUserOptions = users.toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''));
  };

  applyFilterParams = (): void => {
    this.applied = toReportFilter(this.filterParams);
    this.restart();
  };

  resetFilter = (): void => {
    this.filterParams = NO_VALUES;
    if (this.isFilterApplied) this.applyFilterParams();
  };

  onSelectReport = (report: ReportRow, isSelected: boolean): void => {
    this.selection.select(report.id, isSelected);
    if (!isSelected && isListed(report, this.searched, this.applied)) this.selection.endSelectAll();
    // The button that leads back to all reports goes with the last tick.
    if (!this.selection.size) this.showSelection(false);
  };

  /** A tap on the name downloads the report, unless the user is ticking several. */
  onClickReport = (report: ReportRow): void => {
    const { selection } = this;
    if (selection.size) this.onSelectReport(report, !selection.has(report.id));
    else void this.downloadReport(report);
  };

  /** The server's answer holds all ids that match, also those of reports that the user has not scrolled to. */
  setSelectedAll = (isSelected: boolean): void => {
    // Among the ticked reports, "all" can only mean to drop them.
    if (!isSelected || this.isSelectionShown) return this.unselectAll();
    // "All" are those that the typed text finds, even if the list does not show them yet.
    if (this.keyword.trim() !== this.searched) this.restart();
    const shown = this.list.items.map(({ id }) => id);
    void tryAction(() => this.selection.selectAll(shown, () => reports().getAllReportsIds(this.getConditions())));
  };

  unselectAll = (): void => {
    this.selection.clear();
    this.showSelection(false);
  };

  showSelection = (isShown: boolean): void => {
    this.isSelectionShown = isShown;
    this.shownSelection = isShown ? this.selection.ids : [];
    if (isShown) this.selectedList.open();
    else this.selectedList.close();
  };

  downloadReport = (report: Pick<ReportRow, 'id'>): Promise<boolean> => this.download([report.id]);
  downloadSelectedReports = (): Promise<boolean> => this.download(this.selection.ids);

  removeReport = ({ id, name }: Pick<ReportRow, 'id' | 'name'>): Promise<boolean> =>
    this.remove('plan', name, async () => {
      if (await controller().removeReport(id)) this.forget([id]);
    });

  /** What the server has removed before it refused the rest leaves the list, and the rest stays ticked. */
  removeSelectedReports = (): Promise<boolean> => {
    // The ids of further reports may arrive while the question is open, which names the number of these.
    const { ids } = this.selection;
    return this.remove('plans', this.selectionTitle, async () => {
      try {
        this.forget(await controller().removeReports(ids));
      } catch (failure) {
        if (!isPartialFailure(failure)) throw failure;
        this.forget(failure.processedIds);
        showFailure(failure.errorData);
      }
    });
  };

  private clear(): void {
    this.search.stop();
    this.keyword = this.searched = '';
    this.canDelete = false;
    this.filterParams = NO_VALUES;
    this.applied = toReportFilter(NO_VALUES);
    this.unselectAll();
  }

  private restart(): void {
    this.search.stop();
    // A phone adds a blank to a suggested word.
    this.searched = this.keyword.trim();
    this.selection.onListRestarted();
    this.showSelection(false);
    void this.list.restart();
  }

  /** The list and "select all" must mean the same reports. */
  private getConditions(): QueryParams {
    const { start, end, owner } = this.applied;
    return {
      status: 'NORMAL',
      name: this.searched.toLowerCase(),
      sort: NEWEST_FIRST,
      'reportDate.gte': start,
      'reportDate.lte': end,
      owner,
    };
  }

  private forget(ids: readonly string[]): void {
    const gone = new Set(ids);
    this.selection.untick(ids);
    for (const list of [this.list, this.selectedList]) list.remove(({ id }) => gone.has(id));
    if (!this.selection.size) this.showSelection(false);
  }

  private remove(what: 'plan' | 'plans', message: string, run: () => Promise<void>): Promise<boolean> {
    const title = translate.getTranslate('confirmRemove.base', `confirmRemove.parts.${what}`);
    const question = { title, message, confirmLabel: words.text('report-list.delete'), isAlert: true };
    return confirmedAction({ question, run });
  }

  private download(ids: readonly string[]): Promise<boolean> {
    const isSameUser = sameUser();
    return tryAction(async () => {
      const token = await controller().getTokenToReports(ids);
      if (isSameUser()) DownloadService.prepareDownloadContextByToken(token, words.key('report-list.archiveLink'));
    });
  }
}
