import { ObjectType } from '~/vocabulary/ObjectType';
import { PLAN_PARTS } from '~/vocabulary/PLAN_PARTS';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';

export const PermissionUtils = {
  /** The types of entity that the policies let the user read. */
  collectReadPermissionTypes(policies: Iterable<string>): string[] {
    const reading = [...policies].filter((policy) => policy.includes('read'));
    const types = new Set(reading.map((policy) => policy.split(POLICY_SEPARATOR)[0]!));
    if (types.has(ObjectType.PLAN)) for (const part of PLAN_PARTS) types.add(part);
    return [...types];
  },
};
