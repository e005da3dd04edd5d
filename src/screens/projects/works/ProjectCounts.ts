import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { RequestUtils } from '~/server/rest/RequestUtils';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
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

/** The last known numbers of projects, which a row shows while newer ones are on their way. */
export class ProjectCountsClass {
  private readonly known = new Map<string, { counts: Counts; read: number }>();
  private reads = 0;

  constructor(private readonly includeChild: boolean) {}

  install(bus = Broadcast): void {
    bus.on(CalverinEvents.onLogout, () => this.known.clear());
  }

  /** Zeros, until there are numbers. */
  get(id: string | undefined): Counts & { isCounted: boolean } {
    const counts = this.known.get(id ?? '')?.counts;
    return { ...(counts ?? NONE), isCounted: Boolean(counts) };
  }

  /** Never rejects: after a failure the former numbers stay. */
  async update(projects: Projects): Promise<void> {
    const read = ++this.reads;
    try {
      const infos = await ExtraInfoUtils.getExtraInfoAsMap(projects, ObjectType.PROJECT, this.includeChild);
      for (const { id } of projects) {
        if ((this.known.get(id)?.read ?? 0) < read) this.known.set(id, { counts: toCounts(infos.get(id)), read });
      }
    } catch (failure) {
      CommonLogger.error('the tasks of projects could not be counted', failure);
      RequestUtils.showRequestError(failure);
    }
  }
}

/** Of all that lies below a project. */
export const ProjectCounts = new ProjectCountsClass(true);
/** Of what lies in a project itself, without its works. */
export const LevelCounts = new ProjectCountsClass(false);
