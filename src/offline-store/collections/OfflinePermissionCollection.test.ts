import { expect, test } from 'vitest';
import { OfflinePermissionCollectionClass } from './OfflinePermissionCollection';

test('rights are added and removed by name, and hold below their place', () => {
  const rights = new OfflinePermissionCollectionClass();
  const allowed = (path: string) => rights.getPermissionsByPath(path).map((policy) => [...policy]);
  rights.setNewList([{ id: 'all', path: '/', policy: ['project:read'] }, { id: 'nowhere' }]);
  rights.addActions('own', { path: '/p:PROJECT' }, ['task:read', 'task:create']);
  rights.addActions('own', {}, ['task:read', 'plan:read']);
  rights.removeActions('own', ['task:create']);
  rights.removeActions('unknown', ['task:create']);
  expect(rights.count).toBe(2);
  expect(allowed('/p:PROJECT/f:FOLDER')).toEqual([['project:read'], ['task:read', 'plan:read']]);
  expect(allowed('/q:PROJECT')).toEqual([['project:read']]);
  rights.clearActions('own');
  expect([rights.have('own', 'task:read'), rights.have('all', 'project:read')]).toEqual([false, true]);
});
