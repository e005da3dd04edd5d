import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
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
  /** A tap on the tab of the open page. */
  onActionClick?(): void;
}

/** The frame of a project's pages: header, tabs, path and the banner of a removed place around one list tab. */
export class ProjectSectionPageClass<Tab extends SectionTab = SectionTab> extends BasePageClass {
  tabItems?: Elements;
  protected readonly header = new MenuHelperClass(this.id);

  /** The subclass initialises the tab, and has it call `showPlace` after each load. */
  constructor(
    options: PageOptions,
    protected readonly tab: Tab,
    private readonly path: ProjectPathClass,
  ) {
    super(options);
    ProjectHelper.registerRouteCmd(tab, this.id, () => this.shown && this.showKnownPlace());
    onRightsChanged(() => this.updateTabs());
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, {
      title: 'project.title',
      onBackClick: () => this.goBack(),
      ...this.getHeaderParams(),
    });
    this.path.prepareContent(content);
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

  /** Buttons of the header beyond the usual ones. */
  protected getHeaderParams(): HeaderParams {
    return {};
  }

  protected goBack(): Promise<void> {
    return ProjectHelper.processBackAction(this.id, this.getKnownPlace());
  }

  /** Shows the project or folder that the tab has loaded; none is one that is gone. */
  protected showPlace(place: TreeItem | undefined): void {
    // While the page slides out, the address names another place, or none.
    if (Navigation.getCurrentPage() !== this) return;
    this.header.setTitle(place?.name ?? '');
    void this.path.updatePath(place);
    ProjectHelper.updateRemovedItem(this.content, place, ApplicationState.getCurrentProjectId());
    this.updateTabs();
  }

  /** The place of the address. Until that has been read the app's state holds the former one, but the tree knows it. */
  protected getKnownPlace(): TreeItem | undefined {
    const id = ApplicationState.getCurrentParentId();
    const read = [ApplicationState.currentFolder, ApplicationState.currentProject].find((place) => place?.id === id);
    return read ?? (ProjectsCollection.canRead(id) ? (ProjectsCollection.getItemById(id) as TreeItem) : undefined);
  }

  /** Doesn't wait for the server: what stands there speaks of another place. */
  private showKnownPlace(): void {
    const place = this.getKnownPlace();
    this.content?.removeClass('show-item-removed');
    this.header.setTitle(place?.name ?? '');
    void this.path.updatePath(place);
    this.updateTabs();
  }

  private updateTabs(): void {
    if (this.shown) void ProjectHelper.updateShowTabs.call(this);
  }
}
