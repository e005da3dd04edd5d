import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass, type PageOptions } from '~/page-framework/pages/BasePageClass';

export interface ProjectsStore {
  isLoaded(): boolean;
  reloadProjects(): Promise<unknown>;
}

const ID = 'project-no-data';
const WEIGHT = 200;
/** Lets the button change its look first. */
const RELOAD_AFTER_MS = 200;

/** Stands in for all others while the projects cannot be loaded. */
export class ProjectNoDataPageClass extends BasePageClass<PageOptions & { store: ProjectsStore }> {
  private readonly header = new MenuHelperClass('no-data');
  private isReloading = false;

  constructor(
    store: ProjectsStore,
    private readonly leave = () => Calverin.processBackClick(ID),
  ) {
    super({ id: ID, weight: WEIGHT, store });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'noData.title' });
    onTap(content, 'reload-data-btn', () => void this.reload());
  }

  override hasAccess(): boolean {
    return !this.options.store.isLoaded();
  }

  private async reload(): Promise<void> {
    if (this.isReloading) return;
    this.isReloading = true;
    this.content?.addClass('processing');
    await new Promise((resolve) => setTimeout(resolve, RELOAD_AFTER_MS));
    const isLoaded = await this.options.store.reloadProjects().then(
      () => true,
      () => false,
    );
    this.isReloading = false;
    this.content?.removeClass('processing');
    if (isLoaded) this.leave();
  }
}
