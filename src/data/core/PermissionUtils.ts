import { ObjectType } from '~/vocabulary/ObjectType';
import { PLAN_PARTS } from '~/vocabulary/PLAN_PARTS';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';

export const PermissionUtils = {
  /** The types of entity that the policies let the user read. */
  collectReadPermissionTypes(policies: readonly string[]): string[] {
    const reading = policies.filter((policy) => policy.includes('read'));
    const types = new Set(reading.map((policy) => policy.split(POLICY_SEPARATOR)[0]!));
    return [...types, ...(types.has(ObjectType.PLAN) ? PLAN_PARTS : [])];
  },
};
