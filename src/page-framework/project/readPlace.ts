import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Folder } from '~/entities/folder/Folder';
import type { Project } from '~/entities/project/Project';
import { ApplicationState } from '~/access/ApplicationState';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The project with that id, or else the folder. */
export async function readPlace(id: string | null | undefined): Promise<Project | Folder | undefined> {
  if (!id) return undefined;
  const isFolder = id === ApplicationState.getCurrentFolderId();
  const project = isFolder ? undefined : await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
  return project ?? DomainContextProvider.queryByType(ObjectType.FOLDER).getById(id);
}
