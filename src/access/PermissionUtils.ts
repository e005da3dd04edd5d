import { ObjectType } from '~/vocabulary/ObjectType';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';

export const PermissionUtils = {
  /** The types of entity that the policies let the user read. */
  collectReadPermissionTypes(policies: Iterable<string>): string[] {
    const reading = [...policies].filter((policy) => policy.includes('read'));
    const types = new Set(reading.map((policy) => policy.split(POLICY_SEPARATOR)[0]!));
    // Sheets and their relations are parts of a plan.
    if (types.has(ObjectType.PLAN)) types.add(ObjectType.SHEET).add(ObjectType.SHEET_RELATION);
    return [...types];
  },
};
