import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { RestService } from '~/server/rest/RestService';
import { ExtraInfoFieldToConvert } from '~/data/extra-info/ExtraInfoFieldToConvert';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoService, type LocalTables } from '~/data/extra-info/ExtraInfoService';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import type { Descendant } from '~/data/extra-info/SubExtraInfoCache';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ProjectExtraInfoCache } from './ProjectExtraInfoCache';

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

  protected async getExtraInfoFromDatabase(ids: readonly string[], includeChild: boolean): Promise<ProjectExtraInfo[]> {
    const infos: ProjectExtraInfo[] = [];
    for (const project of await this.getEntitiesByIdsFromDatabase(ids, ObjectType.PROJECT)) {
      infos.push(
        await this.readProject(project.id, PathUtils.getEntityPath({ ...project, type: this.type }), includeChild),
      );
    }
    return infos;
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
