import { connect } from '../../local/server/http/connect.ts';
import type { Space } from './journey.ts';

/** Gives a role on a project to these users, and to no others. */
export async function assignRole(
  space: Space,
  roleName: string,
  project: { id: string },
  names: string[],
): Promise<void> {
  const admin = await connect(space.url, 'admin');
  const [role] = await admin.read(`/role?name=${roleName}`);
  const userIds = await Promise.all(names.map(async (name) => (await connect(space.url, name)).userId));
  await admin.send('POST', '/nrs/permission', { projectId: project.id, roleId: role!.id, userIds });
}
