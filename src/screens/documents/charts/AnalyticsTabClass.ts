import { followEvents } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import type { Elements } from '~/page-framework/dom/dom';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { SectionTab } from '~/page-framework/project/ProjectSectionPageClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { AnalyticsScreenViewModel } from './AnalyticsScreenViewModel';

interface TabParams {
  /** Undefined means that the project has been deleted. */
  onLoaded: (place: TreeItem | undefined) => void;
}

/** The charts as a tab of a project. */
export class AnalyticsTabClass implements SectionTab {
  private readonly viewModel = new AnalyticsScreenViewModel();
  private readonly places = latestOnly();
  private onLoaded?: TabParams['onLoaded'];
  private endScreen?: Release;
  private readonly subscriptions = whileShown(() => [
    followEvents([ProjectEntriesEvents.onProjectUpdated], () => this.readPlace()),
  ]);

  init({ onLoaded }: TabParams): void {
    this.onLoaded = onLoaded;
  }

  getViewModel(): AnalyticsScreenViewModel {
    return this.viewModel;
  }

  prepareContent(container: Elements): void {
    this.endScreen?.();
    this.endScreen = this.viewModel.initList(container.find('.analytics-dashboard')[0]!);
  }

  onShow(): void {
    this.subscriptions.onShow();
    this.viewModel.onShow();
  }

  onHide(): void {
    this.subscriptions.onHide();
    this.places.drop();
    this.viewModel.onHide();
  }

  async updateList(): Promise<void> {
    this.viewModel.updateDashboards();
    await this.readPlace();
  }

  /** The header shows its name. */
  private async readPlace(): Promise<void> {
    const isNewest = this.places.next();
    try {
      await awaitRights();
      const place = await ProjectHelper._getCurrentParent();
      if (isNewest()) this.onLoaded?.(place);
    } catch (failure) {
      showLostConnection('the project of the charts could not be read', failure);
    }
  }
}
