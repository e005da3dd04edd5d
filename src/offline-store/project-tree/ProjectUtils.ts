import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Folder } from '~/entities/folder/Folder';
import type { Plan } from '~/entities/plan/Plan';
import type { Project } from '~/entities/project/Project';
import { ObjectType } from '~/vocabulary/ObjectType';

const TYPES = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN] as const;

/** Lookups in the project tree through the entity contexts. */
export const ProjectUtils = {
  /** The outermost project of the path. */
  getProjectIdByAncestry: (ancestry: string | null = ''): string | undefined =>
    PathUtils.parsePathByTypes(ancestry).project?.[0],

  /** For an id whose type is not known. */
  async getById(id: string): Promise<Project | Folder | Plan | undefined> {
    for (const type of TYPES) {
      const found = await DomainContextProvider.queryByType(type).getById(id);
      if (found) return found;
    }
    return undefined;
  },

  isParentExist: async (id: string): Promise<boolean> => Boolean(await ProjectUtils.getById(id)),
};
