import type { ObjectType } from '~/vocabulary/ObjectType';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';
import { PolicyType } from '~/vocabulary/PolicyType';

type Verb = 'create' | 'read' | 'update' | 'delete' | 'restore';

const POLICIES = new Map<string, PolicyType>(Object.values(PolicyType).map((policy) => [policy, policy]));

/**
 * The right to act on items of a type that is known only at run time. Returns undefined when there is no such policy;
 * `Acl` then refuses and logs a warning.
 */
export const rightOf = (type: ObjectType, verb: Verb): PolicyType | undefined =>
  POLICIES.get(`${type}${POLICY_SEPARATOR}${verb}`);
