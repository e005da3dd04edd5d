import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { ClientException } from '~/kernel/base/ClientException';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import type { View } from '~/entities/view/View';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { ViewEvents } from '~/vocabulary/events/entities/ViewEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { getScreenType } from '~/components/root/getScreenType';
import { canCreateItem } from '../display/canCreateItem';
import { findViewDisplay } from '../display/findViewDisplay';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import { ViewMode } from '../display/ViewMode';
import { ViewUtils } from '../display/ViewUtils';
import type { CheckedFilter } from '../picker/CheckedFilter';
import { CheckedFilters } from './CheckedFilters';
import { FilterDialogPresenter } from './FilterDialogPresenter';

/** One reload for a burst of changes, such as the letters of a word. */
const PAUSE_MS = 300;

const TEMPLATES_SORT = Sort.asc('templateName');

/** The page of one view: its title, filters, actions and documents. The items belong to the view's display. */
export class PageViewManagerPresenter {
  view?: View;
  /** The view does not exist, or this version of the app cannot display it. */
  isMissing = false;
  hasFailed = false;
  filters: readonly CheckedFilter[] = [];
  /** False until the rules of the view's form are known. */
  canCreate = false;
  isOpenFilterDialog = false;
  /** Remains after the dialog is closed, which then fades out. */
  filterDialog?: FilterDialogPresenter;
  isOpenMoreActionDialog = false;
  isOpenCreateReportDialog = false;
  reportTemplates?: readonly StrapiReportTemplate[];
  isAutoFocusSidebar = false;
  /** Replaces the view's title while its display is in a mode of its own. */
  private modeTitle?: string;
  /** What the display adds to the filters for a document, such as the selected items. */
  private ownReportParams: object = {};
  private display?: ViewDisplayItemsPresenter;
  private stopFollowing?: Release;
  private readonly openings = latestOnly();

  /** Passes the filters on to the display. */
  readonly updateView = debounce(() => this.passFilters(), PAUSE_MS);

  constructor() {
    makeObservable<this, 'modeTitle' | 'ownReportParams' | 'display' | 'setFilters'>(this, {
      view: observableRef,
      isMissing: observable,
      hasFailed: observable,
      filters: observableRef,
      canCreate: observable,
      isOpenFilterDialog: observable,
      filterDialog: observableRef,
      isOpenMoreActionDialog: observable,
      isOpenCreateReportDialog: observable,
      reportTemplates: observableRef,
      isAutoFocusSidebar: observable,
      modeTitle: observable,
      ownReportParams: observableRef,
      display: observableRef,
      viewTitle: computed,
      sidebarFilter: computed,
      renderFilters: computed,
      selectedFilters: computed,
      reportParams: computed,
      setTitle: action,
      setFilters: action,
      openFilterDialog: action,
      applyFilters: action,
      closeFilterDialog: action,
      setAutoFocusSidebar: action,
      openMoreActionDialog: action,
      closeMoreActionDialog: action,
      onClickGenerateReport: action,
      onClickReport: action,
      closeCreateReportDialog: action,
      unmount: action,
    });
  }

  get viewTitle(): string {
    return this.modeTitle || this.view?.title || '';
  }

  /** The display is in a mode of its own, which the user leaves by the arrow beside the title. */
  get disableActions(): boolean {
    return Boolean(this.modeTitle);
  }

  get canAdd(): boolean {
    return this.canCreate && !this.disableActions && !this.display?.isRemoved;
  }

  get sidebarFilter(): CheckedFilter | undefined {
    return this.filters.find(({ value }) => value.inSidebar);
  }

  /** The filters of the dialog. A narrow screen has no sidebar, so its filter is among them. */
  get renderFilters(): readonly CheckedFilter[] {
    const { isWideScreen } = getScreenType();
    return isWideScreen ? this.filters.filter((filter) => filter !== this.sidebarFilter) : this.filters;
  }

  get selectedFilters(): readonly CheckedFilter[] {
    return this.renderFilters.filter(({ checked }) => checked);
  }

  get isOpeningDialog(): boolean {
    return Boolean(this.display?.isOpeningDialog);
  }

  /** The display is not drawn yet. Once it is, it shows by itself that its items are loading. */
  get isLoading(): boolean {
    return !this.isMissing && !this.hasFailed && !this.display?.isDrawn;
  }

  get hasFilters(): boolean {
    return this.filters.some(({ checked }) => checked);
  }

  get reportParams(): object {
    return { ...ViewUtils.toFilterParam(this.appliedDefinitions), ...this.ownReportParams };
  }

  private get appliedDefinitions() {
    return this.filters.filter(({ checked }) => checked).map(({ value }) => value);
  }

  /** Shows a view in the element. Failures end in `isMissing` or `hasFailed`. */
  async init(viewId: string, container: HTMLElement): Promise<void> {
    this.unmount();
    const isCurrent = this.openings.next();
    try {
      const view = await DomainContextProvider.queryByType(ObjectType.VIEW).getById(viewId);
      if (isCurrent()) await this.show(view, container);
    } catch (failure) {
      logFailure('a view could not be shown', failure);
      if (!isCurrent()) return;
      runInAction(() => {
        // A phone, or a server without views, refuses them for good.
        this.isMissing = failure instanceof ClientException;
        this.hasFailed = !this.isMissing;
      });
    }
  }

  /** Takes the view down. Its title stays until the next one is known. */
  unmount(): void {
    this.openings.drop();
    this.updateView.stop();
    this.stopFollowing?.();
    this.display?.clearView();
    this.display = this.stopFollowing = this.modeTitle = this.reportTemplates = undefined;
    this.filters = [];
    this.ownReportParams = {};
    this.canCreate = this.isMissing = this.hasFailed = this.isAutoFocusSidebar = false;
    // The dialog for a document closes by itself, and asks before what was filled in is lost.
    this.isOpenFilterDialog = this.isOpenMoreActionDialog = false;
  }

  onAddItem = (): void => this.display?.onAddItem();

  /** Without a text, the view has its own title again. */
  setTitle = (text?: string): void => {
    this.modeTitle = text;
  };

  /** The display restores the title, unless the user decides to stay. */
  onClickTitleAction = (): void => this.display?.onClickBack();

  /** Opens the list of filters, or one of them. */
  openFilterDialog = (filter?: CheckedFilter): void => {
    this.filterDialog = new FilterDialogPresenter(this.renderFilters, filter);
    this.isOpenFilterDialog = true;
  };

  closeFilterDialog = (): void => {
    this.isOpenFilterDialog = false;
  };

  applyFilters = (filters: readonly CheckedFilter[]): void => {
    this.setFilters(filters);
    this.closeFilterDialog();
  };

  onChangeFilter = (filter: CheckedFilter): void => this.setFilters([filter]);

  onClearFilter = (filter: CheckedFilter): void => this.setFilters([CheckedFilters.clear(filter)]);

  onClearAllFilters = (): void => this.setFilters(this.selectedFilters.map(CheckedFilters.clear));

  /** While a filter beside the items has the focus, the arrow keys belong to it. */
  setAutoFocusSidebar(hasFocus: boolean): void {
    this.isAutoFocusSidebar = hasFocus;
    this.display?.setDisabledHotKeyMethods(hasFocus);
  }

  openMoreActionDialog = (): void => {
    this.isOpenMoreActionDialog = true;
  };

  closeMoreActionDialog = (): void => {
    this.isOpenMoreActionDialog = false;
  };

  onClickGenerateReport = (): void => {
    this.closeMoreActionDialog();
    this.isOpenCreateReportDialog = true;
    if (!this.reportTemplates) this.requestReportTemplates().catch(showFailure);
  };

  /** The display asks for a document of single items. */
  onClickReport = (params: object): void => {
    this.ownReportParams = params;
    this.onClickGenerateReport();
  };

  closeCreateReportDialog = (): void => {
    this.isOpenCreateReportDialog = false;
    this.ownReportParams = {};
  };

  private async show(view: View | undefined, container: HTMLElement): Promise<void> {
    const display = view && findViewDisplay(view);
    runInAction(() => {
      this.view = view;
      this.isMissing = !display;
      this.display = display;
      this.filters = CheckedFilters.of(view?.filters);
    });
    if (!view || !display) return;
    this.follow(view);
    void this.requestCanCreate();
    this.requestReportTemplates().catch((failure: unknown) => logFailure('no report templates', failure));
    display.setIsFilterSelected(!this.sidebarFilter);
    await display.showView(container, {
      view,
      multiple: true,
      mode: ViewMode.SWITCHABLE,
      canShowActions: true,
      hasHotKeys: true,
      setTitle: this.setTitle,
      onClickReport: this.onClickReport,
    });
  }

  private follow({ id }: View): void {
    const releases = [
      followEvents(Object.values(HookEvents), () => this.requestCanCreate()),
      followEvents([onlyIf(ViewEvents.onUpdated, (changes) => changes.id === id)], () => this.requestView(id)),
    ];
    this.stopFollowing = () => releases.forEach((release) => release());
  }

  /** The title follows a change of the view. All else would interrupt the user, and waits for the next opening. */
  private async requestView(id: string): Promise<void> {
    const view = await DomainContextProvider.queryByType(ObjectType.VIEW).getById(id);
    if (view && this.view?.id === id) runInAction(() => (this.view = view));
  }

  private async requestCanCreate(): Promise<void> {
    const { view } = this;
    if (!view) return;
    try {
      const canCreate = await canCreateItem(view);
      if (view.id === this.view?.id && this.display) runInAction(() => (this.canCreate = canCreate));
    } catch (failure) {
      logFailure('the rules for creating an item could not be read', failure);
    }
  }

  private async requestReportTemplates(): Promise<void> {
    const { view, display } = this;
    if (!view) return;
    const templates = await DomainContextProvider.queryByType(ObjectType.STRAPI_REPORT_TEMPLATE).getReportTemplates(
      { location: `view/${view.id}` },
      { sort: TEMPLATES_SORT },
    );
    if (display === this.display) runInAction(() => (this.reportTemplates = templates));
  }

  private setFilters(changed: readonly CheckedFilter[]): void {
    this.filters = changed.reduce(CheckedFilters.replace, this.filters);
    this.updateView();
  }

  /**
   * Passes the filters together with whether one is selected, or an empty display would claim to have found nothing.
   */
  private passFilters(): void {
    if (this.sidebarFilter) this.display?.setIsFilterSelected(this.sidebarFilter.checked);
    void this.display?.updateView(this.appliedDefinitions);
  }
}
