import isEqual from 'fast-deep-equal';
import { makeObservable, observableRef, runInAction } from 'mobx';
import { nextTask } from '~/kernel/async/nextTask';
import { oneAtATime } from '~/kernel/async/oneAtATime';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { TaskExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import type { Task } from '~/entities/task/Task';
import { UserUtils } from '~/entities/user/UserUtils';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A project, folder, plan or organisation. */
interface Related {
  id: string;
  name?: string;
  owner?: string;
  archivedDate?: number;
}

const PARENT_TYPES = EntityUtils.getIncludesParents(ObjectType.TASK);
const ARCHIVED_TOO = { includeArchived: true };

const present = (ids: readonly (string | null | undefined)[]) =>
  [...new Set(ids)].filter((id) => Boolean(id)) as string[];

/**
 * What the cards of tasks show beside the tasks' own fields. Cards keep what is known while newer details are loading.
 */
export class TaskDetails {
  private extraInfos: ReadonlyMap<string, TaskExtraInfo> = new Map();
  private related: ReadonlyMap<string, Related> = new Map();
  /** What is known above a task, by its path: most tasks of a list share a few paths. */
  private parents = new Map<string, Related[]>();
  private readonly due = new Map<string, Task>();

  /** Never rejects. A type that cannot be read leaves the others as they are. */
  private readonly readDue = oneAtATime(async () => {
    // The cards come first.
    await nextTask();
    const tasks = [...this.due.values()];
    this.due.clear();
    try {
      await Promise.all([this.readExtraInfos(tasks), this.readRelated(tasks)]);
    } catch (failure) {
      showLostConnection('the details of tasks could not be read', failure);
    }
  });

  constructor() {
    makeObservable<this, 'extraInfos' | 'related' | 'parents'>(this, {
      extraInfos: observableRef,
      related: observableRef,
      parents: observableRef,
    });
  }

  /** Reads each type once, whatever the number of tasks. */
  update(tasks: readonly Task[]): Promise<void> {
    for (const task of tasks) this.due.set(task.id, task);
    return this.due.size ? this.readDue() : Promise.resolve();
  }

  forget(): void {
    this.due.clear();
    runInAction(() => {
      this.extraInfos = new Map();
      this.setRelated(new Map());
    });
  }

  getExtraInfo(taskId: string): TaskExtraInfo | undefined {
    return this.extraInfos.get(taskId);
  }

  getRelated(id: string | undefined): Related | undefined {
    return this.related.get(id ?? '');
  }

  /** Whether the user created the task or something above it, as far as that is known. */
  isOwn(task: Task): boolean {
    const path = task.ancestry ?? '';
    let parents = this.parents.get(path);
    if (!parents) this.parents.set(path, (parents = this.listParents(path)));
    return EntityUtils.isOwnWithParents(task, parents);
  }

  private setRelated(related: ReadonlyMap<string, Related>): void {
    this.related = related;
    this.parents = new Map();
  }

  private listParents(path: string | undefined): Related[] {
    const ids = PathUtils.parsePathByTypes(path);
    return PARENT_TYPES.flatMap((type) => ids[type] ?? []).flatMap((id) => this.getRelated(id) ?? []);
  }

  private async readExtraInfos(tasks: readonly Task[]): Promise<void> {
    const read = await ExtraInfoUtils.getExtraInfoAsMap(tasks, ObjectType.TASK);
    if (hasNews(this.extraInfos, read)) runInAction(() => (this.extraInfos = new Map([...this.extraInfos, ...read])));
  }

  private async readRelated(tasks: readonly Task[]): Promise<void> {
    const userIds = present(tasks.flatMap(({ assignUsers, archiveInitiator }) => [assignUsers?.[0], archiveInitiator]));
    const users = await UserUtils.getUsersByIds(userIds, ARCHIVED_TOO);
    const paths = present(tasks.map(({ ancestry }) => ancestry)).map((path) => PathUtils.parsePathByTypes(path));
    const idsOf = (type: ObjectType) => [
      ...paths.flatMap((ids) => ids[type] ?? []),
      ...(type === ObjectType.ORGANIZATION ? users.map(({ organizationId }) => organizationId) : []),
    ];
    const read = await Promise.all(PARENT_TYPES.map((type) => readByIds(type, present(idsOf(type)))));
    // Users too, though cards take them from `UserUtils`: until now it may not have known them.
    const items = [...users, ...read.flatMap((each) => each ?? [])];
    const found = new Map(items.map((item) => [item.id, toRelated(item)]));
    const areProjectsRead = Boolean(read[PARENT_TYPES.indexOf(ObjectType.PROJECT)]);
    // Without a heading, the tasks of a project that the user may not read would seem to belong to the one above.
    for (const id of areProjectsRead ? idsOf(ObjectType.PROJECT) : []) {
      if (id && !found.has(id) && !this.related.has(id)) found.set(id, toRelated({ id }));
    }
    if (hasNews(this.related, found)) runInAction(() => this.setRelated(new Map([...this.related, ...found])));
  }
}

/** Most events change no details, and new ones make all cards anew. */
const hasNews = <Value>(known: ReadonlyMap<string, Value>, read: ReadonlyMap<string, Value>): boolean =>
  [...read].some(([id, value]) => !isEqual(known.get(id), value));

const toRelated = ({ id, name, owner, archivedDate }: Related): Related => ({ id, name, owner, archivedDate });

/** Undefined after a failure. */
async function readByIds(type: ObjectType, ids: readonly string[]): Promise<Related[] | undefined> {
  if (!ids.length) return [];
  try {
    return await DomainContextProvider.queryByType(type).getByIds(ids, ARCHIVED_TOO);
  } catch (failure) {
    showLostConnection(`what lies above the tasks could not be read: ${type}`, failure);
    return undefined;
  }
}
