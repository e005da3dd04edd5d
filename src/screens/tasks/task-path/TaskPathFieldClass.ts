import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { TopDomElements } from '~/page-framework/core/TopDomElements';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { onEnter } from '~/page-framework/lists/search/onEnter';
import { ProjectPathHelper } from '~/page-framework/project/path/ProjectPathHelper';
import type { TaskPathItem } from '~/page-framework/project/path/TaskPathItem';

interface PathOwner {
  id?: string;
  ancestry?: string | null;
}

/**
 * Where a task lies, over the template "project/task-path". A path that is too long is shortened until the user unfolds
 * it.
 */
export class TaskPathFieldClass {
  private readonly scope = { projectPath: [] as TaskPathItem[], showChangePathTypeButton: false };
  private readonly reads = latestOnly();
  private watcher?: ScopeWatcher;
  private line?: Elements;
  private toggle?: Elements;
  private task?: PathOwner;
  private isShort = true;
  private readonly refresh = () => void this.updatePathField().catch(showFailure);
  private readonly onResize = debounce(() => this.refresh());

  prepareContent(element: Elements): void {
    const block = element.find('.project-path');
    this.watcher?.destroy();
    this.watcher = watchScope(block, this.scope);
    this.line = block.find('.n-text-work-path');
    this.toggle = block.find('.change-path-type');
    this.setShort(true);
    const open = (name: Elements) => void this.open(name.attr('id')).catch(showFailure);
    onTap(this.line, 'work-path-item', open);
    onEnter(this.line, 'work-path-item', open);
    onTap(block, 'change-path-type', () => {
      this.setShort(!this.isShort);
      this.refresh();
    });
    TopDomElements.getWindow().off('resize', this.onResize).on('resize', this.onResize);
  }

  updatePath(task: PathOwner | null | undefined): void {
    if (!task?.id) return;
    this.task = task;
    this.setShort(true);
    this.refresh();
  }

  async updatePathField(): Promise<void> {
    const { task, line } = this;
    if (!task || !line?.length) return;
    const isNewest = this.reads.next();
    const items = await ProjectPathHelper.getTaskPathItems(task.ancestry);
    if (isNewest()) this.scope.projectPath = this.isShort ? this.fit(items, line[0]!) : items;
  }

  private fit(items: TaskPathItem[], line: HTMLElement): TaskPathItem[] {
    const { scope } = this;
    const { font } = getComputedStyle(line);
    scope.showChangePathTypeButton = false;
    if (ProjectPathHelper.isPathInBounds(line.clientWidth, items, font)) return items;
    // The button takes room from the line.
    scope.showChangePathTypeButton = true;
    return ProjectPathHelper.createShortPath(line.clientWidth, items, font);
  }

  private setShort(isShort: boolean): void {
    this.isShort = isShort;
    this.line?.toggleClass('n-text-no-wrap', isShort);
    this.toggle?.toggleClass('non-rotated', isShort).toggleClass('rotated', !isShort);
    this.toggle?.attr('aria-expanded', String(!isShort));
  }

  private async open(id?: string): Promise<void> {
    if (id) await ProjectPathHelper.switchFromTaskToProject(id);
  }
}
