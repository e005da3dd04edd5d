import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { RestService } from '~/server/rest/RestService';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Operators } from '~/data/core/specification/Operators';
import { ExtraInfoFieldToConvert } from '~/data/extra-info/ExtraInfoFieldToConvert';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoService, type LocalTables } from '~/data/extra-info/ExtraInfoService';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import type { Descendant } from '~/data/extra-info/SubExtraInfoCache';
import { RealmUtils } from '~/data/local-db/RealmUtils';
import { ContextMode } from '~/vocabulary/ContextMode';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { ProjectExtraInfoCache } from './ProjectExtraInfoCache';

const STATES = Object.values(TaskState);
const COUNTED_TYPES = [ObjectType.PROJECT, ObjectType.PLAN, ObjectType.TASK] as const;

/** Whether the phone's copy of the type is complete. */
const isOnPhone = (type: (typeof COUNTED_TYPES)[number]) =>
  DomainContextProvider.byType(type).mode === ContextMode.OFFLINE;

/** How many tasks a project has in each state, and whether it holds plans. */
export class ProjectExtraInfoService extends ExtraInfoService<'project'> {
  readonly type = ObjectType.PROJECT;
  protected readonly field = ExtraInfoFieldToConvert.PROJECT_ID;

  constructor(
    restService: Pick<RestService, 'get'>,
    database?: LocalTables,
    protected readonly cache = new ProjectExtraInfoCache(),
    isOnline?: () => boolean,
  ) {
    super(restService, database, isOnline);
  }

  /** The lists of tasks choose in the same way, and their lengths have to match these numbers. */
  protected override async findChanged(ids: readonly string[]): Promise<string[]> {
    if (!this.database) return [];
    const unsent = [...(await getUnsentEdits(ObjectType.TASK)), ...(await getUnsentCreations()).keys()];
    if (!unsent.length || !COUNTED_TYPES.every(isOnPhone)) return [];
    const tasks = await this.getEntitiesByIdsFromDatabase(unsent, ObjectType.TASK);
    return ids.filter((id) => tasks.some(({ ancestry }) => ancestry?.includes(`/${id}:`)));
  }

  protected async getExtraInfoFromDatabase(ids: readonly string[], includeChild: boolean): Promise<ProjectExtraInfo[]> {
    const infos: ProjectExtraInfo[] = [];
    for (const project of await this.getEntitiesByIdsFromDatabase(ids, ObjectType.PROJECT)) {
      const path = PathUtils.getEntityPath({ ...project, type: this.type });
      infos.push(
        (await this.countProject(project.id, path, includeChild)) ??
          (await this.readProject(project.id, path, includeChild)),
      );
    }
    return infos;
  }

  /** The database counts them: fifty thousand tasks take long to the page. Undefined if it cannot. */
  private async countProject(id: string, path: string, includeChild: boolean): Promise<ProjectExtraInfo | undefined> {
    const all = await this.countBelow([path]);
    if (!all) return undefined;
    const nested = includeChild ? [] : await this.findNested(id, path);
    const others = nested.length ? await this.countBelow(nested) : undefined;
    const [plans = 0, ...tasks] = all.map((count, index) => count - (others?.[index] ?? 0));
    const stateCounter = STATES.map((state, index) => ({ state, count: tasks[index]! }));
    return { id, projectId: id, hasDocumentation: plans > 0, stateCounter };
  }

  /** The numbers of the plans, and of the tasks in each state. */
  private async countBelow(paths: readonly string[]): Promise<number[] | undefined> {
    const below = RealmUtils.createQueryStartWithAnyAncestry(paths);
    const inState = (value: TaskState) => ({ operator: Operators.EQ.type!, property: 'state', value });
    const counts = await Promise.all([
      this.database?.countByQuery?.(ObjectType.PLAN, below),
      ...STATES.map((state) => this.database?.countByQuery?.(ObjectType.TASK, [...below, inState(state)])),
    ]);
    return counts.every((count) => count !== undefined) ? counts : undefined;
  }

  /** The paths of the topmost projects inside this one. */
  private async findNested(id: string, path: string): Promise<string[]> {
    const projects = await this.getEntitiesByAncestryFromDatabase(path, this.type);
    return projects
      .filter(({ ancestry }) => PathUtils.getLastIdByType(ancestry, this.type) === id)
      .map((project) => PathUtils.getEntityPath({ ...project, type: this.type }));
  }

  private async readProject(id: string, path: string, includeChild: boolean): Promise<ProjectExtraInfo> {
    const isCounted = (item: Descendant) => includeChild || PathUtils.getLastIdByType(item.ancestry, this.type) === id;
    const tasks = await this.getEntitiesByAncestryFromDatabase(path, ObjectType.TASK);
    this.cache.fillTaskCache(id, path, tasks);
    const plans = await this.getEntitiesByAncestryFromDatabase(path, ObjectType.PLAN);
    this.cache.fillPlanCache(id, path, plans);
    return {
      id,
      projectId: id,
      hasDocumentation: plans.some(isCounted),
      stateCounter: ExtraInfoUtils.getTaskStateCounterList(tasks.filter(isCounted)),
    };
  }
}
