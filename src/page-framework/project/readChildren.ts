import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type ListedTypes, listedTypes } from './listedTypes';
import type { TreeItem } from './TreeItem';

/** Reads the direct children of a project or folder. With `isTop`, the projects are the user's root projects. */
export async function readChildren(types: ListedTypes, parent?: TreeItem, isTop = !parent): Promise<TreeItem[]> {
  const path = PathUtils.getEntityPath(parent);
  const read = (type: ObjectType): Promise<TreeItem[]> =>
    isTop && type === ObjectType.PROJECT
      ? DomainContextProvider.queryByType(ObjectType.PROJECT).getRootProjects()
      : DomainContextProvider.queryByType(type).getSelectionByAncestry(path).limit().getItems();
  return (await Promise.all(listedTypes(types).map(read))).flat();
}
