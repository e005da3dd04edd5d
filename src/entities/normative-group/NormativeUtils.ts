import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { NormativeGroup } from './NormativeGroup';

export const NormativeUtils = {
  /** The ancestry of the normatives and groups inside `group`; "/" without a group. */
  createNormativeAncestry: (group?: Pick<NormativeGroup, 'id' | 'ancestry'> | null): string =>
    PathUtils.getEntityPath(group && { id: group.id, ancestry: group.ancestry, type: ObjectType.NORMATIVE_GROUP }),
};
