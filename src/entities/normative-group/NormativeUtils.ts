import { PathUtils } from '~/kernel/values/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { NormativeGroup } from './NormativeGroup';

export const NormativeUtils = {
  /** The path below which the normatives and groups of a group lie; without one, the top. */
  createNormativeAncestry: (group?: Pick<NormativeGroup, 'id' | 'ancestry'> | null): string =>
    PathUtils.getEntityPath(group && { id: group.id, ancestry: group.ancestry, type: ObjectType.NORMATIVE_GROUP }),
};
