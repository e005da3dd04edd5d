import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { PermissionCollection } from '~/access/PermissionCollection';

/**
 * Resolves when entities can be read and the user's rights are known, or could not be loaded. Before, a phone finds no
 * project.
 */
export async function awaitRights(): Promise<void> {
  await awaitStartContexts();
  await new Promise((settled) => PermissionCollection.waitLoadPermissions(settled));
}
