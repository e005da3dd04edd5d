import type { StoreItem } from '../storage/StoreItem';

export interface OlderAssignment extends StoreItem {
  /** The path of the project, folder or plan on which the users have the role. */
  path: string;
  roleId: string;
  userIds: readonly string[];
}

export const AssignmentItem = {
  createNewItem({ id, path = '', roleId = '', userIds }: Partial<OlderAssignment>): OlderAssignment {
    return { id: id || path + roleId, path, roleId, userIds: userIds ?? [] };
  },
};
