import type { AxiosRequestConfig } from 'axios';
import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { createPatch } from '~/server/rest/createPatch';
import { tellIfCreated } from '~/server/rest/failures/tellIfCreated';
import { tryAction } from '~/server/rest/failures/tryAction';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { Update } from '~/data/core/CRUDRepository';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { sendPatch } from '~/data/rest/sendPatch';
import { ApplicationState } from '~/access/ApplicationState';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { ObjectType } from '~/vocabulary/ObjectType';
import { checkMoveError } from './checkMoveError';
import type { Project } from './Project';
import type { ProjectApiService } from './ProjectApiService';

type OnProgress = AxiosRequestConfig['onUploadProgress'];
type Items = readonly { id: string }[];

/** Changes projects, always on the server at once. A method that does not say otherwise rejects on a failure. */
export class ProjectController {
  private readonly service;
  private readonly repository;
  private readonly api;

  constructor({
    service,
    repository,
    api,
  }: Pick<ContextParts<Project, ProjectApiService, unknown>, 'service' | 'repository' | 'api'>) {
    this.service = service;
    this.repository = repository;
    this.api = api;
  }

  /** Creates a project below the current one. */
  createItem(name: string): Promise<Project> {
    const parentId = ApplicationState.getCurrentProjectId() ?? '';
    return this.service.create({ name, parentId, parentType: ObjectType.PROJECT });
  }

  update(id: string, changes: Update<Project>): Promise<Project> {
    return this.service.update({ ...changes, id });
  }

  /** Without a target, moves the items to the top level. Shows a notice if the move is not allowed. */
  async moveItems(items: Items, target?: EntityRef | null): Promise<void> {
    const refusal = checkMoveError(items, 'work');
    if (refusal) return notify('error', refusal);
    const patch = createPatch({ ancestry: '' }, { ancestry: PathUtils.getEntityPath(target) });
    const ids = EntityUtils.getEntityIds(items);
    await this.repository.inOrder(ids, () => sendPatch(this.api, ids, patch).asPromise());
  }

  /** Shows its failure and returns false. The copies arrive with the server's event. */
  async cloneItems(ids?: readonly string[] | null, withDocuments = false): Promise<boolean> {
    if (!ids) return false;
    if (!OnlineCheck.isOnline()) {
      this.showOfflineErrorMessage();
      return false;
    }
    return tryAction(() => tellIfCreated(() => this.api.cloneProjects(ids, withDocuments)));
  }

  archiveItems(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }

  eraseItems(items: Items): Promise<unknown> {
    return this.service.erase(EntityUtils.getEntityIds(items));
  }

  restoreItems(items: Items): Promise<unknown> {
    return this.restoreProject(EntityUtils.getEntityIds(items));
  }

  restoreProject(ids: readonly string[]): Promise<unknown> {
    return this.service.restore(ids);
  }

  /** Makes projects of an MS Project schedule. */
  importMpp(projectId: string, file: Blob, onProgress?: OnProgress): Promise<unknown> {
    return tellIfCreated(() => this.api.importMpp(projectId, { data: file, onUploadProgress: onProgress }));
  }

  importXml(projectId: string, file: Blob, onProgress?: OnProgress): Promise<unknown> {
    return tellIfCreated(() => this.api.importXml(projectId, { data: file, onUploadProgress: onProgress }));
  }

  showOfflineErrorMessage(): void {
    notify('error', 'system.checkServConn');
  }
}
