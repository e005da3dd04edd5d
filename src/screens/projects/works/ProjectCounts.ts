import { observable, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';

export interface Counts {
  opened: number;
  completed: number;
  verified: number;
  hasDocuments: boolean;
}

type Projects = readonly { id: string }[];

const NONE: Readonly<Counts> = { opened: 0, completed: 0, verified: 0, hasDocuments: false };

function toCounts(info?: ProjectExtraInfo): Counts {
  if (!info) return NONE;
  const count = (state: TaskState) => ExtraInfoUtils.getTaskStateCount(info.stateCounter, state);
  return {
    opened: count(TaskState.OPENED),
    completed: count(TaskState.COMPLETED),
    verified: count(TaskState.VERIFIED),
    hasDocuments: info.hasDocumentation,
  };
}

/** An observable cache of the projects' task counts. Rows show the cached counts while newer ones are loading. */
export class ProjectCountsClass {
  private readonly known = observable.map<string, { counts: Counts; request: number }>([], { deep: false });
  /** Numbers the requests, so that a late answer does not replace a newer one. */
  private requests = 0;

  constructor(private readonly includeChild: boolean) {}

  install(bus = Broadcast): void {
    bus.on(CalverinEvents.onLogout, () => runInAction(() => this.known.clear()));
  }

  /** Returns zeros until the project's counts have arrived. */
  get(id: string | undefined): Counts & { isCounted: boolean } {
    const counts = this.known.get(id ?? '')?.counts;
    return { ...(counts ?? NONE), isCounted: Boolean(counts) };
  }

  /** Never rejects: after a failure the former numbers stay. */
  async update(projects: Projects): Promise<void> {
    const request = ++this.requests;
    const isOnline = OnlineCheck.isOnline();
    try {
      const infos = await ExtraInfoUtils.getExtraInfoAsMap(projects, ObjectType.PROJECT, this.includeChild);
      // Without a connection, a browser has no answer for any project, which does not mean that they are empty.
      const answered = isOnline ? projects : projects.filter(({ id }) => infos.has(id));
      const outdated = answered.filter(({ id }) => (this.known.get(id)?.request ?? 0) < request);
      runInAction(() => {
        for (const { id } of outdated) this.known.set(id, { counts: toCounts(infos.get(id)), request });
      });
    } catch (failure) {
      showLostConnection('the tasks of projects could not be counted', failure);
    }
  }
}

/** Counts the tasks of a project and of all its works. */
export const ProjectCounts = new ProjectCountsClass(true);
/** Counts the tasks of a project itself, without its works. */
export const LevelCounts = new ProjectCountsClass(false);
