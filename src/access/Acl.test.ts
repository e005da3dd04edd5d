import { expect, test } from 'vitest';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import type { Right } from '~/vocabulary/Right';
import { AclClass } from './Acl';

const PROJECT = '/p1:PROJECT';
const policies: Readonly<Record<string, string[]>> = {
  '/': ['project:read'],
  [PROJECT]: ['task:create', 'task:updateOwn', 'comment:createOwn', 'task:setCompletedAssign', 'plan:editor:tasks'],
};
const mine = { id: 't1', type: 'task', ancestry: PROJECT, owner: 'me' } as const;
const foreign = { id: 't2', type: 'task', ancestry: PROJECT, owner: 'other', assignUsers: ['me'] } as const;

const state = { currentProject: { id: 'p1', type: 'project' as const }, getCurrentProjectId: () => 'p1' };
const makeAcl = (place: ConstructorParameters<typeof AclClass>[1]) =>
  new AclClass(
    {
      getResultPolicyByPath: (path) =>
        new Set(Object.keys(policies).flatMap((granted) => (path.startsWith(granted) ? policies[granted]! : []))),
    },
    place,
    {
      isOwn: (entity) => Promise.resolve(entity?.owner === 'me'),
      isOwnEntity: (entity) => entity?.owner === 'me',
      isAssignEntity: (entity) => entity?.assignUsers?.[0] === 'me',
    },
  );
const acl = makeAcl(state);

test.each([
  ['task.create', `${PROJECT}/f1:FOLDER`, {}, true],
  ['task:create', '/p2:PROJECT', {}, false],
  ['task.create', '/', {}, false],
  ['plan.editor.tasks', PROJECT, {}, true],
  ['task.update', PROJECT, {}, false],
  ['task.update', PROJECT, { isOwn: true }, true],
  ['comment.create', PROJECT, { isOwn: true }, true],
  ['task.setCompleted', PROJECT, { isOwn: true }, false],
  ['task.setCompleted', PROJECT, { isAssign: true }, true],
  [undefined, PROJECT, { isOwn: true }, false],
] as const)('%s on %s with %j: %s', (action, path, options, expected) => {
  expect(acl.hasAccessByPath(action, path, options)).toBe(expected);
});

test('without an entity the current project counts', async () => {
  expect(acl.hasAccessByEntity('task.create')).toBe(true);
  expect(acl.hasAccessByEntity('task.create', null)).toBe(false);
  expect(acl.hasAccessByPersonalPermission('task.create')).toBe(false);
  expect(await acl.hasAccessWithOwnCheck('task.create')).toBe(true);
});

test.each([
  ['none', null, 'p1', true],
  ['one without the right', { id: 'p2', type: 'project' }, 'p1', true],
  ['one with the right', state.currentProject, 'p2', false],
  ['one with the right, and the tree lacks the new one', state.currentProject, 'p3', false],
] as const)(
  'a project that is still being read counts, where the former was %s',
  async (_, currentProject, id, expected) => {
    const restore = getKnownAncestors.fill((wanted, type) => (wanted === 'p3' ? [] : [{ id: wanted, type }]));
    const entering = makeAcl({ currentProject, getCurrentProjectId: () => id });
    const answers = [entering.hasAccessByEntity('task.create'), await entering.hasAccessWithOwnCheck('task.create')];
    restore();
    expect(answers).toEqual([expected, expected]);
  },
);

test.each([
  ['task.update', mine, false, true],
  ['task.update', foreign, false, false],
  ['task.delete', mine, false, false],
  ['comment.create', mine, false, false],
  ['task.setCompleted', foreign, true, true],
  [undefined, mine, true, false],
] as const)('with a look for the owner: %s of %o', async (action, entity, isAssign, expected) => {
  expect(await acl.hasAccessWithOwnCheck(action, entity, isAssign)).toBe(expected);
});

test('judges at once by what is in memory', () => {
  const restore = getKnownAncestors.fill((id) => [mine, foreign].filter((entity) => entity.id === id));
  const can = (action: Right, id?: string) => acl.hasAccess(action, id, 'task');
  expect([can('task.update', 't1'), can('task.update', 't2'), can('task.setCompleted', 't2')]).toEqual([
    true,
    false,
    true,
  ]);
  expect([can('project.read', 'unknown'), can('task.create', 'unknown'), acl.hasAccess('task.create')]).toEqual([
    true,
    false,
    false,
  ]);
  restore();
});
