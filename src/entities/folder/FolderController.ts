import { ClientException } from '~/kernel/base/ClientException';
import type { ContextParts } from '~/data/core/ContextDescription';
import { ApplicationState } from '~/access/ApplicationState';
import { renameItem } from '../renameItem';
import type { Folder } from './Folder';

/** Changes folders on the server at once. Failures reach the caller, who shows them. */
export class FolderController {
  private readonly service;
  private readonly repository;

  constructor({ service, repository }: Pick<ContextParts<Folder, unknown, unknown>, 'service' | 'repository'>) {
    this.service = service;
    this.repository = repository;
  }

  /** Creates a folder in the current folder or project. */
  async addNewFolder(name: string): Promise<Folder> {
    const parentId = ApplicationState.getCurrentParentId();
    const parentType = ApplicationState.getCurrentParentType();
    if (!parentId || !parentType) throw new ClientException("can't create folder in root level");
    return this.service.create({ name, parentId, parentType });
  }

  updateFolder(id: string, name: string): Promise<Folder> {
    return renameItem(this.repository, id, name);
  }

  removeFolder(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }

  eraseFolder(ids: readonly string[]): Promise<unknown> {
    return this.service.erase(ids);
  }

  restoreFolder(ids: readonly string[]): Promise<unknown> {
    return this.service.restore(ids);
  }
}
