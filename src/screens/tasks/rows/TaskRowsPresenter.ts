import { action, makeObservable, observable, observableRef } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import type { Entity } from '~/data/core/entity/Entity';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { onRightsChanged } from '~/access/onRightsChanged';
import type { UserSelectionItem } from '~/entities/user/UserMapper';
import { AppStore } from '~/offline-store/store/AppStore';
import { FlatSelectionPresenter } from '~/components/selection/FlatSelectionPresenter';
import type { SelectionParams } from '~/components/selection/SelectionPresenter';
import type { ViewRecord } from '~/components/selection/ViewRecord';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { ItemChanges } from '~/vocabulary/payloads';
import type { TaskTab } from '../TaskTab';
import { followOwners } from './owners';

interface TaskRow extends ViewRecord {
  readonly owner: UserSelectionItem;
  readonly createdAt: number;
}

const RELOAD_DELAY_MS = 1000;

/** A tab that lists all items of one kind below a task, and follows their events while the dialog is open. */
export abstract class TaskRowsPresenter<Item extends Entity, Row extends TaskRow>
  extends FlatSelectionPresenter<Item, Row>
  implements TaskTab
{
  /** An empty list must then not be drawn as "nothing yet". */
  hasFailed = false;
  protected canAdd = false;
  protected task: EntityRef | null = null;
  private readonly loads = latestOnly();
  private loading: Promise<void> = Promise.resolve();
  private readonly loadSoon = debounce(() => this.load(), RELOAD_DELAY_MS);

  constructor(params: SelectionParams<Item, Row>) {
    super(params);
    makeObservable<this, 'canAdd' | 'task' | 'setHasFailed'>(this, {
      hasFailed: observable,
      canAdd: observable,
      task: observableRef,
      setTask: action,
      setHasFailed: action,
      updateAcl: action,
    });
  }

  protected abstract readonly itemType: ObjectType;

  /** Oldest first. */
  protected abstract readItems(task: EntityRef): Promise<readonly Item[]>;

  protected abstract readItem(id: string): Promise<Item | undefined>;

  protected abstract hasRightToAdd(task: EntityRef): boolean;

  open(task: EntityRef): void {
    this.close();
    this.setTask(task);
    this.onOpen();
    void this.load();
  }

  close(): void {
    this.loads.drop();
    this.onClose();
    this.setIsLoading(false);
    this.setHasFailed(false);
  }

  setTask(task: EntityRef | null): void {
    this.task = task;
    this.updateAcl();
    // By now the dialog has faded out with its rows, which `close` leaves to be drawn.
    if (!task) this.updateList();
  }

  /** Checks the user's rights again. */
  updateAcl(): void {
    this.canAdd = AppStore.isMainMode() && this.task !== null && this.hasRightToAdd(this.task);
  }

  load(): Promise<void> {
    return (this.loading = this.readRows());
  }

  protected isOfTask({ parentId }: Pick<Item, 'parentId'>): boolean {
    return Boolean(parentId) && parentId === this.task?.id;
  }

  /** Passes an item of the shown task on, after a load under way: its answer may be older than the event. */
  protected async followItem({ id, ancestry }: ItemChanges<ObjectType>, show: (item: Item) => void): Promise<void> {
    try {
      await this.loading;
      const item = await this.readItem(id);
      if (item && this.isOpen && this.isOfTask(item)) show(item);
      // The server answers again.
      if (this.hasFailed) this.loadSoon();
    } catch (failure) {
      logFailure('an item of a task could not be read', failure);
      // Nobody announces the item again. The path, which comes with a new one, tells whether it is of another task.
      if (this.isOpen && (!ancestry || ancestry.includes(this.task!.id))) this.loadSoon();
    }
  }

  protected async removeRows(ids: object): Promise<void> {
    await this.loading;
    this.deleteItems(Object.keys(ids));
  }

  /** Oldest first, in whatever order the answers arrive. */
  protected override setRecords(rows: readonly Row[]): void {
    super.setRecords(rows.toSorted((a, b) => a.createdAt - b.createdAt));
  }

  protected override startWatching(): (() => void)[] {
    return [
      ...super.startWatching(),
      onRightsChanged(() => this.updateAcl()),
      // Archived items are listed in one mode only.
      onEvents(AppStoreModeEvents.onSet, () => {
        this.updateAcl();
        void this.load();
      }),
      // A short gap closes only the sockets.
      onEvents([OnlineCheckEvents.online, WebsocketEvents.onSocketOpen], () => this.hasFailed && this.load()),
      // What a phone downloads after a restoration or with a new right is announced by its type alone. The task may be
      // there long before.
      onEvents(SyncServiceEvents.parentWasMoved, (types) => types.includes(this.itemType) && this.loadSoon()),
      () => this.loadSoon.stop(),
      followOwners(
        () => this.items,
        (rows) => this.setRecords(rows),
      ),
    ];
  }

  private async readRows(): Promise<void> {
    const { task } = this;
    if (!task) return;
    const isNewest = this.loads.next();
    this.setIsLoading(true);
    try {
      await awaitStartContexts();
      const items = await this.readItems(task);
      if (!isNewest()) return;
      this.setHasFailed(false);
      this.setItems(items);
    } catch (failure) {
      (isNewest() ? showLostConnection : logFailure)('the items of a task could not be read', failure);
      if (isNewest()) this.setHasFailed(true);
    } finally {
      if (isNewest()) this.setIsLoading(false);
    }
  }

  private setHasFailed(hasFailed: boolean): void {
    this.hasFailed = hasFailed;
  }
}
