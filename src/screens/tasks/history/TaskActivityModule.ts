import { action, makeObservable, observable, observableRef } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { readOwners } from '../rows/owners';
import type { TaskTab } from '../TaskTab';
import { ActivityApiService } from './ActivityApiService';
import { ActivityMapper } from './ActivityMapper';
import { ActivityUtils } from './ActivityUtils';
import type { ActivityView } from './ActivityView';
import { CATEGORY_FIELDS, type CategoryNames, USER_FIELDS } from './fieldProcessors';

/** Read after a change. A longer burst has the whole history read again. */
const NEWEST = { limit: 50, sort: 'createDate:cba' };

const byDate = (a: { createDate: number }, b: { createDate: number }) => a.createDate - b.createDate;

const logger = makeLogger('task-activity');

/** Other programs write to the same log: one null in it would hide the whole history. */
const withoutNulls = (events: readonly (ServerEvent | null)[]): ServerEvent[] =>
  events.filter((event) => event !== null).map((event) => ({ ...event, changes: event.changes?.filter(Boolean) }));

function idsIn(events: readonly ServerEvent[], fields: readonly string[]): string[] {
  const changes = events.flatMap((event) => event.changes ?? []).filter(({ field }) => fields.includes(field));
  return [...new Set(changes.flatMap(({ value }) => ActivityUtils.getChangesIds(value)))];
}

async function readCategoryNames(events: readonly ServerEvent[]): Promise<CategoryNames> {
  const ids = idsIn(events, CATEGORY_FIELDS);
  if (!ids.length) return new Map();
  try {
    const query = DomainContextProvider.queryByType(ObjectType.CATEGORY);
    const categories = await query.getByIds(ids, { includeArchived: true });
    return new Map(categories.map(({ id, name }) => [id, name]));
  } catch (failure) {
    logFailure('the categories of a history could not be read', failure);
    return new Map();
  }
}

/** The names that entries need are read for all of them at once. */
async function toActivities(events: readonly ServerEvent[]): Promise<ActivityView[]> {
  const users = [...events.map(({ initiator }) => initiator), ...idsIn(events, USER_FIELDS)];
  const [categories] = await Promise.all([readCategoryNames(events), readOwners(users)]);
  return events.flatMap((event) => {
    try {
      return ActivityMapper.parseEvent(event, categories) ?? [];
    } catch (failure) {
      // One unreadable event must not hide the others.
      logger.error('an event could not be read', event.id, failure);
      return [];
    }
  });
}

/** What has happened to a task, its comments and its files, oldest first. It is kept on the server only. */
export class TaskActivityModule implements TaskTab {
  activities: readonly ActivityView[] = [];
  isLoading = false;
  hasFailed = false;
  private task: EntityRef | null = null;
  private readonly loads = latestOnly();
  private loading: Promise<void> = Promise.resolve();
  private stopFollowing: Release = () => {};

  constructor(private readonly service: Pick<ActivityApiService, 'getActivities'> = new ActivityApiService()) {
    makeObservable<this, 'setState'>(this, {
      activities: observableRef,
      isLoading: observable,
      hasFailed: observable,
      setState: action,
    });
  }

  open(task: EntityRef): void {
    this.close();
    this.task = task;
    void this.load();
    const isOfTask = (item: { id: string; ancestry?: string }) => this.isOfTask(item);
    this.stopFollowing = followEvents(
      [
        onlyIf(ProjectTaskEvents.onUpdated, ({ id }) => id === this.task?.id),
        onlyIf(CommentEvents.onUpdated, isOfTask),
        onlyIf([AttachmentEvents.onCreated, AttachmentEvents.onUpdated], isOfTask),
        onlyIf([CommentEvents.onDeleted, AttachmentEvents.onDeleted], (ids) =>
          Object.keys(ids).some((id) => isOfTask({ id })),
        ),
        OnlineCheckEvents.online,
      ],
      () => (this.hasFailed ? this.load() : this.readNews()),
    );
  }

  setTask(task: EntityRef | null): void {
    this.task = task;
  }

  close(): void {
    this.stopFollowing();
    this.loads.drop();
    this.task = null;
    this.setState({ activities: [], isLoading: false, hasFailed: false });
  }

  /** Reads the whole history. */
  load(): Promise<void> {
    return (this.loading = this.readAll());
  }

  private async readAll(): Promise<void> {
    const isNewest = this.loads.next();
    this.setState({ isLoading: true, hasFailed: false });
    try {
      const activities = await this.read();
      if (isNewest()) this.setState({ activities, isLoading: false });
    } catch (failure) {
      logFailure('the history of a task could not be read', failure);
      if (isNewest()) this.setState({ isLoading: false, hasFailed: true });
    }
  }

  /** Adds what is not listed yet: a burst of events may bring the same ones several times. */
  private async readNews(): Promise<void> {
    const { loading } = this;
    await loading;
    // A load that has begun since then brings the news too. It may also be that of the next task.
    if (loading !== this.loading) return;
    const isNewest = this.loads.next();
    let newest: ActivityView[];
    try {
      newest = await this.read(NEWEST);
    } catch (failure) {
      logFailure('the news of a task could not be read', failure);
      // The next event has the whole history read again.
      if (isNewest()) this.setState({ hasFailed: true });
      return;
    }
    if (!isNewest()) return;
    const listed = new Set(this.activities.map(({ id }) => id));
    const news = newest.filter(({ id }) => !listed.has(id));
    if (news.length >= NEWEST.limit) return this.load();
    if (news.length) this.setState({ activities: [...this.activities, ...news].toSorted(byDate) });
  }

  private async read(query: QueryParams = {}): Promise<ActivityView[]> {
    const { task } = this;
    if (!task) return [];
    await awaitStartContexts();
    const [own, ofChildren] = await Promise.all([
      this.service.getActivities({ objectId: task.id, ...query }),
      this.service.getActivities({ ancestry: PathUtils.getEntityPath(task), ...query }),
    ]);
    return toActivities(withoutNulls([...own, ...ofChildren]).toSorted(byDate));
  }

  /** A change names the place of a new item only; the others are in the history already. */
  private isOfTask({ id, ancestry }: { id: string; ancestry?: string }): boolean {
    if (ancestry) return ancestry === PathUtils.getEntityPath(this.task);
    return this.activities.some(({ entityId }) => entityId === id);
  }

  private setState(state: Partial<Pick<TaskActivityModule, 'activities' | 'isLoading' | 'hasFailed'>>): void {
    Object.assign(this, state);
  }
}
