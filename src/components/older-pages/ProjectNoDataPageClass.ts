import { Broadcast } from '~/kernel/base/Broadcast';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { Route } from '~/page-framework/router/Route';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';

const ID = 'project-no-data';
/** Lets the button change its look first. */
const RELOAD_AFTER_MS = 200;

/** The page shown instead of all others while the projects cannot be loaded. */
export class ProjectNoDataPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass('no-data');
  private isReloading = false;

  constructor() {
    super({ id: ID, weight: 200 });
    Broadcast.on(ProjectsLoadEvents._onLoadError, () => this.openAfterFailure());
    // The load may have failed before the app had a page.
    Broadcast.one(NavigationEvents.onChanged, () => this.openAfterFailure());
    // May happen without a tap on the button: the store retries when the connection is back.
    Broadcast.on(ProjectsLoadEvents._onLoaded, () => {
      if (Navigation.getCurrentPage() === this) Calverin.processBackClick(ID);
    });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'noData.title' });
    onTap(content, 'reload-data-btn', () => void this.reload());
  }

  override hasAccess(): boolean {
    return !ProjectsLoading.isLoaded();
  }

  /** Uses `Route.pushState`, because `switchPage` is refused while a page slides. */
  private openAfterFailure(): void {
    if (ProjectsLoading.hasFailed() && Navigation.getCurrentPage()) Route.pushState(`/${ID}`);
  }

  private async reload(): Promise<void> {
    if (this.isReloading) return;
    this.isReloading = true;
    this.content?.addClass('processing');
    await new Promise((resolve) => setTimeout(resolve, RELOAD_AFTER_MS));
    await new Promise((resolve) => ProjectsLoading.reloadProjects(() => ProjectsLoading.waitProjectsLoad(resolve)));
    this.isReloading = false;
    this.content?.removeClass('processing');
  }
}
