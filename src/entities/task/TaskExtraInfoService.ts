import { AppConfig } from '~/kernel/config/AppConfig';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { RestService } from '~/server/rest/RestService';
import { type Operator, Operators } from '~/data/core/specification/Operators';
import { ExtraInfoFieldToConvert } from '~/data/extra-info/ExtraInfoFieldToConvert';
import type { TaskExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoService, type LocalTables } from '~/data/extra-info/ExtraInfoService';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskExtraInfoCache } from './TaskExtraInfoCache';

/** Whether a task has images, precepts and comments. */
export class TaskExtraInfoService extends ExtraInfoService<'task'> {
  readonly type = ObjectType.TASK;
  protected readonly field = ExtraInfoFieldToConvert.TASK_ID;

  constructor(
    restService: Pick<RestService, 'get'>,
    database?: LocalTables,
    protected readonly cache = new TaskExtraInfoCache(),
    isOnline?: () => boolean,
  ) {
    super(restService, database, isOnline);
  }

  override canGetExtraInfo(): boolean {
    return !AppConfig.features?.disableTaskExtraInfo;
  }

  protected async getExtraInfoFromDatabase(ids: readonly string[], includeChild: boolean): Promise<TaskExtraInfo[]> {
    const operator = includeChild ? Operators.STARTS_WITH : Operators.EQ;
    const infos: TaskExtraInfo[] = [];
    for (const task of await this.getEntitiesByIdsFromDatabase(ids, ObjectType.TASK)) {
      infos.push(await this.readTask(task.id, PathUtils.getEntityPath({ ...task, type: this.type }), operator));
    }
    return infos;
  }

  private async readTask(id: string, path: string, operator: Operator): Promise<TaskExtraInfo> {
    const attachments = await this.getEntitiesByAncestryFromDatabase(path, ObjectType.ATTACHMENT, operator);
    this.cache.fillAttachmentCache(id, path, attachments);
    const comments = await this.getEntitiesByAncestryFromDatabase(path, ObjectType.COMMENT, operator);
    this.cache.fillCommentCache(id, path, comments);
    return this.cache.createExtraInfo(id);
  }
}
