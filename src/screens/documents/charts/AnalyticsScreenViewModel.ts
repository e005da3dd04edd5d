import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { canFollow } from '~/kernel/text/canFollow';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { Helper } from '~/kernel/Helper';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { ApplicationState } from '~/access/ApplicationState';
import { loadScreen } from '~/components/root/loadScreen';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { AnalyticsErrorMessage } from './AnalyticsErrorMessage';
import { ChartService } from './ChartService';
import { ChartToken } from './ChartToken';
import type { Dashboard } from './Dashboard';
import { type DashboardGroup, groupDashboards } from './groupDashboards';
import { IFRAME_STYLES } from './IFRAME_STYLES';
import { words } from './words';

const SEARCH_DELAY_MS = 1000;

/** The charts of the current project. The page keeps it for all users, and calls `forgetUser` at logout. */
export class AnalyticsScreenViewModel {
  dashboards: readonly Dashboard[] = [];
  groups: readonly DashboardGroup[] = [];
  groupsToShow: readonly DashboardGroup[] = [];
  isSelectorOpen = false;
  searchValue = '';
  /** Contains the user's token. Empty while there is no chart to show. */
  chartUrl = '';
  /** Tells a frame to load the same address again. */
  reloads = 0;
  isLoading = false;
  private message?: AnalyticsErrorMessage;
  private chosenId?: Dashboard['id'];
  /** The project of the chart. */
  private projectId?: string | null;
  /** The token in its address. */
  private chartToken?: string;
  /** The project of the latest refresh. */
  private refreshedId?: string;
  private isShown = false;
  private readonly token: ChartToken;
  private readonly refreshes = latestOnly();
  private readonly subscriptions = whileShown(() => [
    onEvents([ProjectEntriesEvents.onProjectUpdated, PermissionEvents.onUpdated], () => this.updateDashboards()),
  ]);

  readonly updateDashboards = debounce(() => this.refresh());
  private readonly search = debounce(() => this.updateGroupsToShow(), SEARCH_DELAY_MS);

  constructor(private readonly service: Pick<typeof ChartService, 'getToken' | 'getDashboards'> = ChartService) {
    this.token = new ChartToken(service.getToken);
    makeObservable<this, 'message' | 'chosenId' | 'updateGroupsToShow' | 'showOffline'>(this, {
      dashboards: observableRef,
      groups: observableRef,
      groupsToShow: observableRef,
      isSelectorOpen: observable,
      searchValue: observable,
      chartUrl: observable,
      reloads: observable,
      isLoading: observable,
      message: observable,
      chosenId: observable,
      currentDashboard: computed,
      onSelectDashboard: action,
      errorMessage: computed,
      onChangeSelectorState: action,
      onSearchChange: action,
      onReload: action,
      forgetUser: action,
      updateGroupsToShow: action,
      showOffline: action,
    });
    // Also while the tab is hidden: it must not come back with a frame that could not load.
    onEvents(OnlineCheckEvents.online, () => this.onOnline());
    onEvents(OnlineCheckEvents.offline, () => this.showOffline());
  }

  /** Translated; empty unless something has gone wrong. */
  get errorMessage(): string {
    return this.message ? words.text(this.message) : '';
  }

  /** The dashboard that the user has chosen, else the first one. */
  get currentDashboard(): Dashboard | undefined {
    if (this.chosenId === undefined) return this.dashboards[0];
    return this.dashboards.find(({ id }) => id === this.chosenId);
  }

  initList(element: HTMLElement): Release {
    return loadScreen(
      () => import('./drawCharts'),
      ({ drawCharts }) => drawCharts(element, this),
    );
  }

  onShow(): void {
    this.isShown = true;
    this.subscriptions.onShow();
    this.updateDashboards();
  }

  onHide(): void {
    this.isShown = false;
    this.subscriptions.onHide();
    if (this.isSelectorOpen) this.onChangeSelectorState();
  }

  onReload(): void {
    this.chartUrl = '';
    this.reloads++;
    // A chart server that was restarted knows no former token. A load that is under way has to keep its own.
    if (!this.isLoading) this.token.forget();
    void this.refreshAndBuild(true);
  }

  /** Opens the panel of dashboards, or closes it. */
  onChangeSelectorState(): void {
    this.isSelectorOpen = !this.isSelectorOpen;
    if (!this.isSelectorOpen) this.clearSearchValue();
  }

  onSearchChange(text: string): void {
    this.searchValue = text;
    this.search();
  }

  clearSearchValue(): void {
    this.onSearchChange('');
  }

  onSelectDashboard({ id }: Dashboard): void {
    if (this.isSelectorOpen) this.onChangeSelectorState();
    // On a phone the chart is a window of its own, which the user may have closed.
    if (!Helper.isNative && this.chartUrl && id === this.chosenId) return;
    this.chosenId = id;
    void this.tryToBuildChart();
  }

  forgetUser(): void {
    this.refreshes.drop();
    this.updateDashboards.stop();
    this.token.forget();
    this.dashboards = this.groups = this.groupsToShow = [];
    this.chartUrl = '';
    this.isLoading = false;
    this.message = this.chosenId = this.projectId = this.chartToken = undefined;
  }

  private async refresh(): Promise<void> {
    const projectId = ApplicationState.getCurrentProjectId();
    // The page asks at its beginning and at the end of its transition. One run serves both.
    if (!this.isShown || !projectId || (this.isLoading && projectId === this.refreshedId)) return;
    this.refreshedId = projectId;
    const isNewest = this.refreshes.next();
    runInAction(() => {
      this.isLoading = true;
      if (projectId === this.projectId) return;
      // The numbers of the former project would stand below this one's name, and stay there if its own chart failed.
      this.chartUrl = '';
      this.projectId = undefined;
    });
    try {
      const token = await this.token.get();
      if (token && isNewest() && !this.dashboards.length) await this.loadDashboards(token, isNewest);
      // A frame loads again whenever its page is shown again, and the server would refuse it the former token.
      const isOutdated = this.chartUrl && token !== this.chartToken;
      if (!isNewest() || (projectId === this.projectId && !isOutdated)) return;
      this.projectId = projectId;
      await this.buildChart(false);
    } catch (failure) {
      logFailure('the charts could not be read', failure);
      const isLost = RequestUtils.isLostConnectionError(failure);
      if (isNewest()) this.show(isLost ? AnalyticsErrorMessage.NO_CONNECTION : AnalyticsErrorMessage.LOADING_ERROR);
    } finally {
      if (isNewest()) runInAction(() => (this.isLoading = false));
    }
  }

  private async loadDashboards(token: string, isNewest: () => boolean): Promise<void> {
    try {
      const dashboards = await this.service.getDashboards(token);
      if (!isNewest()) return;
      if (!dashboards.length) return this.show(AnalyticsErrorMessage.CHART_LIST_IS_EMPTY);
      runInAction(() => {
        this.dashboards = dashboards;
        this.groups = groupDashboards(dashboards);
        this.updateGroupsToShow();
      });
    } catch (failure) {
      logFailure('the list of charts could not be read', failure);
      if (isNewest()) this.show(AnalyticsErrorMessage.LOADING_ERROR);
    }
  }

  private updateGroupsToShow(): void {
    const matches = ObjectSearch.createFieldDataChecker(this.searchValue);
    this.groupsToShow = this.groups
      .map((group) => ({
        ...group,
        dashboards: group.dashboards.filter((each) => ObjectSearch.searchInObjectFieldsData(each, ['title'], matches)),
      }))
      .filter(({ dashboards }) => dashboards.length);
  }

  private async onOnline(): Promise<void> {
    runInAction(() => (this.message = undefined));
    await this.refreshAndBuild(false);
  }

  private async refreshAndBuild(opensOnPhone: boolean): Promise<void> {
    await this.refresh();
    await this.tryToBuildChart(opensOnPhone);
  }

  private showOffline(): void {
    this.chartUrl = '';
    this.message = AnalyticsErrorMessage.NO_CONNECTION;
  }

  private show(message: AnalyticsErrorMessage): void {
    runInAction(() => (this.message = message));
  }

  private async tryToBuildChart(opensOnPhone = true): Promise<void> {
    try {
      await this.buildChart(opensOnPhone);
    } catch (failure) {
      logFailure('a chart could not be opened', failure);
    }
  }

  /** Builds overlap only while the token is renewed. After that, all of them read the same state. */
  private async buildChart(opensOnPhone: boolean): Promise<void> {
    if (!OnlineCheck.isOnline()) return this.showOffline();
    const dashboard = this.currentDashboard;
    if (!dashboard) return;
    // A frame would run the address of a script as part of the app.
    if (!canFollow(dashboard.url)) return this.show(AnalyticsErrorMessage.LOADING_ERROR);
    const token = await this.token.get();
    if (!token || dashboard !== this.currentDashboard || !OnlineCheck.isOnline()) return;
    this.projectId = ApplicationState.getCurrentProjectId();
    this.chartToken = token;
    runInAction(() => {
      this.chartUrl = ChartService.createChartUrl(dashboard.url, this.projectId, token);
      this.message = undefined;
    });
    if (opensOnPhone && Helper.isNative) this.openOnPhone();
  }

  private openOnPhone(): void {
    const page = globalThis.phoneBridge?.inAppBrowser?.open(this.chartUrl, '_blank');
    page?.on('loadstop', () => page.insertStyles(IFRAME_STYLES));
  }
}
