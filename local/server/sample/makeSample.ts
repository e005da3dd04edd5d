import type { Item } from '../Item.ts';
import type { SpaceData } from '../Space.ts';
import { accounts } from './accounts.ts';
import { idOf } from './idOf.ts';

export function makeSample(): SpaceData {
  const users: Item[] = accounts.map(({ id, email }) => ({ id, type: 'user', email, lang: 'ru', settings: {} }));
  const project: Item = { id: idOf('project riverside'), type: 'project', ancestry: '/', name: 'ЖК «Речной»' };
  const permissions: Item[] = accounts.map(({ id }) => ({
    id: idOf(`permission ${id}`),
    type: 'permission',
    userId: id,
    path: '/',
    policy: [
      'project:read',
      'project:create',
      'folder:read',
      'folder:create',
      'task:read',
      'task:create',
      'task:update',
    ],
  }));
  return { items: [...users, project, ...permissions] };
}
