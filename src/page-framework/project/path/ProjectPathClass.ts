import { CommonLogger } from '~/kernel/base/CommonLogger';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import type { Elements } from '../../dom/dom';
import { onTap } from '../../dom/onTap';
import type { ScopeWatcher } from '../../dom/ScopeWatcher';
import { watchScope } from '../../dom/watchScope';
import { onEnter } from '../../lists/search/onEnter';
import { ProjectBack } from '../ProjectBack';
import type { TreeItem } from '../TreeItem';
import { ProjectPathHelper } from './ProjectPathHelper';

interface PathElement {
  id: string;
  name: EscapedHtml;
  separator: string;
  clickable: boolean;
  /** Only links take the focus. */
  tabIndex: 0 | null;
  role: 'link' | null;
}

const LINK = { tabIndex: 0, role: 'link' } as const;
const NO_LINK = { tabIndex: null, role: null } as const;
const TOP_ID = 'path-top';
const GAP_ID = 'path-gap';

/** The breadcrumb of the older pages: a link for each level, beginning with the list of projects. */
export class ProjectPathClass {
  private readonly scope = { projectPath: [] as PathElement[] };
  private readonly loads = latestOnly();
  private items: TreeItem[] = [];
  private watcher?: ScopeWatcher;

  constructor(private readonly options: { includeFolders?: boolean } = {}) {}

  /** How many of the last levels are shown. The others are collapsed into "…" until that is tapped. */
  protected get shownLevels(): number {
    return Infinity;
  }

  prepareContent(content: Elements): void {
    const line = content.find('.project-path');
    this.watcher?.destroy();
    this.watcher = watchScope(line, this.scope);
    onTap(line, 'work-path-item', (link) => this.open(link.attr('id')));
    onEnter(line, 'work-path-item', (link) => this.open(link.attr('id')));
  }

  async updatePath(place: TreeItem | undefined): Promise<void> {
    const isNewest = this.loads.next();
    let items = place ? [place] : [];
    try {
      if (place) items = await ProjectPathHelper.getItemsDownTo(place, this.options.includeFolders);
    } catch (failure) {
      CommonLogger.error('the path could not be read', failure);
    }
    if (!isNewest()) return;
    this.items = items;
    this.draw(this.shownLevels);
  }

  private draw(levels: number): void {
    const unreadable = ProjectPathHelper.nameUnreadable(this.items);
    const items = [...unreadable, ...this.items];
    // A single level is not collapsed: "…" would take as much room.
    const shown = items.length > levels + 1 ? [{ id: GAP_ID, name: '…' }, ...items.slice(-levels)] : items;
    const all = [{ id: TOP_ID, name: translate.getTranslate('dash-projects.title') }, ...shown];
    this.scope.projectPath = all.map(({ id, name = '' }, index): PathElement => {
      const clickable = !index || (index < all.length - 1 && id !== unreadable[0]?.id);
      const separator = index < all.length - 1 ? '/' : '';
      return { id, name: escapeHtml(name), clickable, separator, ...(clickable ? LINK : NO_LINK) };
    });
  }

  private open(id?: string): void {
    const item = this.items.find((each) => each.id === id);
    if (item) ProjectPathHelper.switchToProject(item);
    else if (id === GAP_ID) this.draw(Infinity);
    else ProjectBack.goToDashboard();
  }
}
