import type { RestService } from '~/server/rest/RestService';
import type { PolicyType } from '~/vocabulary/PolicyType';

/** Grants and revokes rights. The server works out what follows for each user. */
export class PermissionController {
  private readonly restService: RestService;

  constructor({ restService }: { restService: RestService }) {
    this.restService = restService;
  }

  updateUserPermissions(userId: string, policy: readonly PolicyType[]): Promise<unknown> {
    return this.updatePermissions({ userId, policy });
  }

  updateRolePermissions(roleId: string, policy: readonly PolicyType[]): Promise<unknown> {
    return this.updatePermissions({ roleId, policy });
  }

  /** Sets who holds the role on the project: the complete list, not only who is new. */
  updateRoleUsers(projectId: string, roleId: string, userIds: readonly string[]): Promise<unknown> {
    return this.updatePermissions({ projectId, roleId, userIds });
  }

  private updatePermissions(data: object): Promise<unknown> {
    return this.restService.post('/permission', { data, isRepeatable: true }).asPromise();
  }
}
