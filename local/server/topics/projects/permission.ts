import { Hono, type Context } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { fieldsOf } from '../../state/Changes.ts';
import { entityPath } from '../../state/entityPath.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const order = shape.record({
  userId: shape.optional(shape.text),
  roleId: shape.optional(shape.text),
  projectId: shape.optional(shape.text),
  policy: shape.optional(shape.texts),
  userIds: shape.optional(shape.texts),
});

const ALREADY_IN_LIST = 156;

/** Sets the policies of a role, or of a user everywhere or on a project, or who holds a role on a project. */
const routes = new Hono<Env>().post('/', async (c) => {
  const { userId, roleId, projectId, policy = [], userIds = [] } = await jsonBody(c, order);
  if (projectId && roleId) setRoleUsers(c, projectId, roleId, userIds);
  else if (roleId) setRolePolicies(c, roleId, policy);
  else if (userId) {
    const project = projectId && c.var.space.items.get(ObjectType.PROJECT, projectId);
    setPolicies(c, { userId, path: project ? entityPath(project) : '/' }, policy);
  } else throw Refusal.badRequest();
  return c.json(true);
});

export const permission = new Topic({ main: { '/permission': routes } });

function setPolicies(
  c: Context<Env>,
  grant: { userId: string; path: string; roleId?: string },
  policy: string[],
): void {
  allow(c, grant.roleId ? 'group:permission:update' : 'user:permission:update');
  const { userId, path, roleId } = grant;
  const present = permissions(c).find((item) => item.userId === userId && item.path === path && item.roleId === roleId);
  if (!present) return void changesOf(c).create({ id: newId(), type: ObjectType.PERMISSION, ...grant, policy });
  const changed = { ...present, policy };
  c.var.space.items.put(changed);
  // The app replaces its record by the event's fields, so they have to be complete.
  changesOf(c).announce(EventType.UPDATE, changed, fieldsOf(changed));
}

function setRolePolicies(c: Context<Env>, roleId: string, policy: string[]): void {
  const role = c.var.space.items.get(ObjectType.ROLE, roleId);
  if (!role) throw Refusal.missing();
  allow(c, 'group:permission:update');
  changesOf(c).update(role, { ...role, policy });
  for (const { userId, path } of permissions(c).filter((item) => item.roleId === roleId)) {
    setPolicies(c, { userId: String(userId), path: String(path), roleId }, policy);
  }
}

function setRoleUsers(c: Context<Env>, projectId: string, roleId: string, userIds: string[]): void {
  const { items } = c.var.space;
  const project = items.get(ObjectType.PROJECT, projectId);
  const role = items.get(ObjectType.ROLE, roleId);
  if (!project || !role) throw Refusal.missing();
  if (!c.var.rights.has('group:users:update', project)) throw Refusal.forbidden();
  if (new Set(userIds).size < userIds.length) throw new Refusal(400, ALREADY_IN_LIST, 'User already exist');

  const path = entityPath(project);
  const changes = changesOf(c);
  const type = ObjectType.ASSIGNMENT;
  const assignment = items.get(type, roleId + path) ?? { id: roleId + path, type, path, roleId, userIds: [] };
  const before = assignment.userIds as string[];
  const addedUserIds = userIds.filter((id) => !before.includes(id));
  const removedUserIds = before.filter((id) => !userIds.includes(id));
  items.put({ ...assignment, userIds });
  for (const userId of addedUserIds) {
    changes.create({ id: newId(), type: ObjectType.PERMISSION, userId, path, roleId, policy: role.policy });
  }
  for (const item of permissions(c)) {
    const isRevoked = item.roleId === roleId && item.path === path && removedUserIds.includes(String(item.userId));
    if (isRevoked) changes.erase(item);
  }
  changes.announce(
    EventType.ASSIGNMENT,
    { id: newId(), type: ObjectType.PERMISSION, ancestry: path },
    { roleId, userIds, addedUserIds, removedUserIds },
  );
}

function permissions(c: Context<Env>): Item[] {
  return c.var.space.items.ofType(ObjectType.PERMISSION);
}

function allow(c: Context<Env>, policy: string): void {
  if (!c.var.rights.has(policy, { id: '', type: '', ancestry: '/' })) throw Refusal.forbidden();
}
