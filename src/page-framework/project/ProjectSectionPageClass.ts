import { Broadcast } from '~/kernel/base/Broadcast';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Elements } from '../dom/dom';
import { type HeaderParams, MenuHelperClass } from '../header/MenuHelperClass';
import { BasePageClass, type PageOptions } from '../pages/BasePageClass';
import { Navigation } from '../pages/Navigation';
import type { ProjectPathClass } from './path/ProjectPathClass';
import { ProjectHelper } from './ProjectHelper';
import { projectTabs } from './projectTabs';
import type { RoutedTab } from './TabRegistry';
import type { TreeItem } from './TreeItem';

export interface SectionTab extends RoutedTab {
  prepareContent(content: Elements): unknown;
  onShow(): void;
  onHide(): void;
  /** Called when the user taps the tab of the page that is already open. */
  onActionClick?(): void;
}

/** The base of a project's pages: header, tab strip, breadcrumb if there is a path, "removed" banner, and one tab. */
export class ProjectSectionPageClass<Tab extends SectionTab = SectionTab> extends BasePageClass {
  tabItems?: Elements;
  protected readonly header = new MenuHelperClass(this.id);

  /** The subclass must call the tab's `init`, with an `onLoaded` that calls `showPlace`. */
  constructor(
    options: PageOptions,
    protected readonly tab: Tab,
    private readonly path?: ProjectPathClass,
  ) {
    super(options);
    ProjectHelper.registerRouteCmd(tab, this.id, () => this.shown && this.showKnownPlace());
    onRightsChanged(() => this.updateTabs());
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.header.setTitle('');
      void this.path?.updatePath(undefined);
      this.forgetUser();
    });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, {
      title: 'project.title',
      onBackClick: () => this.goBack(),
      ...this.getHeaderParams(),
    });
    this.path?.prepareContent(content);
    const index = projectTabs.findIndex(({ pageId }) => pageId === this.id);
    ProjectHelper.initTabAcl.call(this, content);
    ProjectHelper.bindTabControl(content, this.id, index, this.tab);
    this.tab.prepareContent(content.find('.tab-content-item'));
  }

  override onShow(): void {
    this.showKnownPlace();
    this.tab.onShow();
  }

  override onHide(): void {
    this.tab.onHide();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (isIn) this.tab.updateList();
  }

  /** Runs at logout, also while the page is hidden. The tab forgets its own rows. */
  protected forgetUser(): void {}

  /** Buttons of the header beyond the usual ones. */
  protected getHeaderParams(): HeaderParams {
    return {};
  }

  protected goBack(): Promise<void> {
    return ProjectHelper.processBackAction(this.id, this.getKnownPlace());
  }

  /** Shows the project or folder that the tab has loaded. Undefined means that it has been deleted. */
  protected showPlace(place: TreeItem | undefined): void {
    // While the page slides out, the address already belongs to the next page.
    if (Navigation.getCurrentPage() !== this) return;
    this.header.setTitle(place?.name ?? '');
    void this.path?.updatePath(place);
    ProjectHelper.updateRemovedItem(this.content, place, ApplicationState.getCurrentProjectId());
    this.updateTabs();
  }

  /** The project or folder of the address: from `ApplicationState` once that has read it, until then from the tree. */
  protected getKnownPlace(): TreeItem | undefined {
    const id = ApplicationState.getCurrentParentId();
    const read = [ApplicationState.currentFolder, ApplicationState.currentProject].find((place) => place?.id === id);
    return read ?? (ProjectsCollection.canRead(id) ? (ProjectsCollection.getItemById(id) as TreeItem) : undefined);
  }

  /** Updates title, breadcrumb and tabs without a request: they still show the previous project or folder. */
  private showKnownPlace(): void {
    const place = this.getKnownPlace();
    this.content?.removeClass('show-item-removed');
    this.header.setTitle(place?.name ?? '');
    void this.path?.updatePath(place);
    this.updateTabs();
  }

  private updateTabs(): void {
    if (this.shown) void ProjectHelper.updateShowTabs.call(this);
  }
}
