/** Stands between the entity, the action and the sub-part of a policy name. */
export const POLICY_SEPARATOR = ':';
