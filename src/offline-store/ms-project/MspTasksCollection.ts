import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { Helper } from '~/kernel/Helper';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { localStore } from '~/kernel/storage/localStore';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { debounce } from '~/kernel/values/debounce';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { onRightsChanged } from '~/access/onRightsChanged';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TaskState } from '~/vocabulary/TaskState';
import { AbstractCollection } from '../collections/AbstractCollection';
import { ProjectTasks } from '../collections/ProjectTasks';
import { ProjectEntries } from '../project-tree/ProjectEntries';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import type { PullData } from '../store/pulls/PullData';
import { MspTaskCommandChannel } from './MspTaskCommandChannel';
import { findState, makeMspTask, type MspTask, toStoredMspTask } from './MspTask';
import { ScheduleRights } from './ScheduleRights';

/** The tasks of all MS Project schedules that the user may read. */
export class MspTasksCollectionClass extends AbstractCollection<MspTask> {
  /** Recounts the tasks below each MS Project task, once for a burst of changes. */
  readonly updateTaskCounters = debounce(() => this.countTasks());
  /** The tasks that have others below them. There are few of these. */
  private counted: MspTask[] = [];
  /** New tasks that the server's stream has yet to bring, as when this device is offline. */
  private readonly created = new Map<string, StoreItem>();
  /** The tasks whose latest change by this device has come back from the server. */
  private readonly confirmed = new Set<string>();
  /** A phone starts with the schedules that it has stored. Each tab of a browser loads its own. */
  private readonly outdated = new LsStorage<boolean>(
    'schedules-outdated',
    platform.isNative ? localStore : sessionStore,
  );

  constructor() {
    super({
      name: 'mspTasks',
      kind: ObjectType.MSP_TASK,
      load: 'mspTasks',
      priority: 14,
      createStructure: (record) => makeMspTask(record, MspTasksCollection.getItemById(record.id)),
      itemSerializer: toStoredMspTask,
      alwaysCreateStruct: true,
      onUpdated: MspTasksEvents.onUpdated,
      onDeleted: MspTasksEvents.onDeleted,
    });
  }

  override install(): void {
    super.install();
    const { onCreated, onUpdated, onDeleted, onLocalCreated } = ProjectTaskEvents;
    const recount = () => this.updateTaskCounters();
    Broadcast.on(onCreated, (task) => this.addCreated(task));
    Broadcast.on(onUpdated, (changes) => {
      const task = this.created.get(changes.id);
      if (task) this.created.set(task.id, withParent({ ...task, ...changes }));
    });
    Broadcast.on(ProjectsLoadEvents._onLoaded, () => void this.addUnsent());
    Broadcast.on(onDeleted, (ids) => Object.keys(ids).forEach((id) => this.created.delete(id)));
    Helper.onStart(recount);
    Broadcast.on([onCreated, onUpdated, onDeleted, onLocalCreated, ProjectsLoadEvents._onLoaded], recount);
    onRightsChanged(ProjectEntries.makePruning(() => this.removeUnreadable()));
    Broadcast.on(StreamEvents.onCmdPublishDone, (item) => {
      const update = MspTaskCommandChannel.findUpdate(item);
      if (update) this.settle(update.id);
    });
    Broadcast.on(MspTasksEvents.onOutdated, () => this.outdated.save(true));
  }

  /** Whether the server has schedules or values that only a load of all data can bring. */
  isOutdated(): boolean {
    return Boolean(this.outdated.read());
  }

  override setNewList(records: readonly StoreItem[]): void {
    this.outdated.clear();
    super.setNewList(records);
  }

  override clearCollection(): void {
    this.outdated.clear();
    this.confirmed.clear();
    this.created.clear();
    this.counted = [];
    super.clearCollection();
  }

  /** Call it before states are shown: the app may run for days, and tasks become overdue meanwhile. */
  updateStates(): void {
    for (const task of this.items) task.state = findState(task);
  }

  /** Applies a change of this device. The task counts as changed here until the server has sent it back. */
  changeLocally(changes: StoreItem, time: number): void {
    this.confirmed.delete(changes.id);
    this.updateItem({ ...changes, modifiedByClientDate: time });
    this.trigUpdated({ [changes.id]: 2 });
  }

  override processData(record: PullData): void {
    const changed = record.indexes.filter((id) => record.update[id]?.modifiedDate);
    super.processData(record);
    for (const id of changed) {
      this.confirmed.add(id);
      const unsent = MspTaskCommandChannel.findUnsent(id);
      // The server may have answered an earlier change of the user, who has gone on meanwhile.
      if (unsent) this.updateItem(unsent);
      else this.settle(id);
    }
  }

  /** With a device clock that runs ahead, a change would otherwise count as unsent after it has arrived. */
  private settle(id: string): void {
    const task = this.getItemById(id);
    if (!task || !this.confirmed.has(id) || MspTaskCommandChannel.findUnsent(id)) return;
    const { modifiedDate = 0, modifiedByClientDate = 0 } = task;
    if (modifiedByClientDate <= modifiedDate) return;
    this.updateItem({ id, modifiedByClientDate: modifiedDate });
    this.trigUpdated({ [id]: 2 });
  }

  private addCreated(task: StoreItem): void {
    if (ProjectTasks.isExist(task.id)) return;
    this.created.set(task.id, withParent(task));
    Broadcast.trig(ProjectTaskEvents.onLocalCreated);
  }

  /** Adds the tasks that an earlier run of the app has created and not sent yet. */
  private async addUnsent(): Promise<void> {
    await awaitStartContexts();
    for (const creation of (await getUnsentCreations()).values()) if (creation) this.addCreated({ ...creation });
  }

  private removeUnreadable(): void {
    const rights = new ScheduleRights('mspTask.read');
    this.removeItems([...this.items].filter((task) => !rights.check(task)).map(({ id }) => id));
  }

  private countTasks(): void {
    for (const task of this.counted) task.openedTasks = task.completedTasks = task.verifiedTasks = 0;
    this.counted = [];
    for (const id of this.created.keys()) if (ProjectTasks.isExist(id)) this.created.delete(id);
    // A walk through all tasks would halt the page at every event of a large organisation.
    for (const { state, tasks } of ProjectTasks.bySchedule) {
      for (const id of tasks.keys()) this.countTasksOf(id, state, tasks.count(id));
      for (const task of this.created.values()) this.countTasksOf(tasks.keyOf(task), state, 1);
    }
    Broadcast.trig(MspTasksEvents.onTaskCountersUpdate);
  }

  private countTasksOf(id: StoreItem['parentId'], state: TaskState, count: number): void {
    const task = this.getItemById(id);
    if (!task) return;
    task[`${state}Tasks`] += count;
    this.counted.push(task);
  }
}

export const MspTasksCollection = new MspTasksCollectionClass();
