import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { IncompleteListClass, type IncompleteListParams } from '~/page-framework/lists/IncompleteListClass';
import type { ListItem } from '~/page-framework/lists/ItemStrategy';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** This CSS class shows the template "project/load-failure" and hides the elements after it. */
const FAILED = 'has-load-failed';

/** The base of the older lists of what belongs to one task, or to all tasks of a project. */
export abstract class TaskTabListClass<
  Item extends ListItem,
  Row extends ListItem,
  Params extends IncompleteListParams<Item> = IncompleteListParams<Item>,
> extends IncompleteListClass<Item, Row, Params> {
  /** At most one of the two is set. */
  protected task?: EntityRef;
  protected project?: EntityRef;
  /** `loading` is true until the first rows of a task or project are there. */
  protected readonly progress = Object.assign(this.scope, { loading: false });
  /** Resolves when the newest read has ended, also if it has failed. */
  protected lastRead?: Promise<void>;
  private readonly reads = latestOnly();
  private readAgain?: () => void;
  private readonly subscriptions = whileShown(() => this.subscribe());

  protected abstract getByTask(task: EntityRef): Promise<Item[]>;
  protected abstract getByProject(project: EntityRef): Promise<Item[]>;
  /** Runs at each `onShow`. What it returns is released when the list is hidden or the user logs out. */
  protected abstract subscribe(): Release[];

  override init(): void {
    super.init();
    Broadcast.on(CalverinEvents.onLogout, () => this.forgetUser());
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    onTap(content, 'do-load-again', () => {
      if (this.task || this.project) this.updateItemList();
      else this.readAgain?.();
    });
  }

  watchTask(task: EntityRef): void {
    this.watch(task);
  }

  watchProject(project: EntityRef): void {
    this.watch(undefined, project);
  }

  /** The task or project itself could not be read. If it is the one that is watched, its rows stay. */
  showFailure(id: string | null, readAgain: () => void): void {
    if (id && id === (this.task ?? this.project)?.id) return;
    this.watch();
    this.readAgain = readAgain;
    this.content?.addClass(FAILED);
  }

  override onShow(): void {
    super.onShow();
    this.subscriptions.onShow();
    this.updateItemList(true);
  }

  override onHide(): void {
    super.onHide();
    this.subscriptions.onHide();
  }

  override getItems(callback: (items: Item[]) => void): void {
    const isNewest = this.reads.next();
    this.lastRead = this.read()
      .then((items) => {
        if (!items || !isNewest()) return;
        this.content?.removeClass(FAILED);
        callback(items);
        this.progress.loading = false;
      })
      .catch((failure: unknown) => {
        if (!isNewest()) return logFailure('an outdated read of a list failed', failure);
        showLostConnection('a list could not be read', failure);
        this.progress.loading = false;
        // Rows that are there are better than none.
        this.content?.toggleClass(FAILED, !this.scope.items.length);
      });
  }

  protected hasFailed(): boolean {
    return Boolean(this.content?.hasClass(FAILED));
  }

  /** Runs at logout, also while the list is hidden. */
  protected forgetUser(): void {
    this.watch();
  }

  private watch(task?: EntityRef, project?: EntityRef): void {
    const isSame = task?.id === this.task?.id && project?.id === this.project?.id;
    this.task = task;
    this.project = project;
    if (isSame) return;
    this.reads.drop();
    this.clearItems();
    this.content?.removeClass(FAILED);
    this.progress.loading = Boolean(task ?? project);
    this.updateItemList(true);
  }

  private async read(): Promise<Item[] | undefined> {
    const { task, project } = this;
    if (!task && !project) return undefined;
    await awaitStartContexts();
    return task ? this.getByTask(task) : this.getByProject(project!);
  }
}
