import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PolicyType } from '~/vocabulary/PolicyType';
import { AssignmentUtils } from './AssignmentUtils';

/** The ids of all who hold the policy through a role on the project: read once, not for each of thousands of users. */
export async function readPolicyHolders(
  projectId: string | null | undefined,
  policy: PolicyType,
): Promise<Set<string>> {
  if (!projectId) return new Set();
  await AssignmentUtils.initAssignments();
  if (!AssignmentUtils.isLoaded()) throw new Error('the assignments are not known');
  const assignments = await AssignmentUtils.getProjectAssignments(projectId);
  const roleIds = new Set(assignments.flatMap(({ roleId }) => roleId ?? []));
  const roles = await DomainContextProvider.queryByType(ObjectType.ROLE).getByIds([...roleIds]);
  const granting = roles.filter((role) => role.policy?.includes(policy));
  const granted = assignments.filter(({ roleId }) => granting.some(({ id }) => id === roleId));
  return new Set(granted.flatMap(({ userIds }) => userIds ?? []));
}
