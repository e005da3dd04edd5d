import { describe, expect, test } from 'vitest';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Entity } from './Entity';
import { entityClass } from './entityClass';
import { EntityMapper } from './EntityMapper';
import { columnOnly, list, record, text, time } from './fields';

class Task extends entityClass(ObjectType.TASK, Entity, {
  name: text,
  dueDate: time,
  assignUsers: list(),
  data: record(),
  projectId: columnOnly(text),
}) {}

const plain = {
  id: 't1',
  type: 'task',
  name: 'Roof',
  assignUsers: ['u1'],
  data: { floor: { number: 2 } },
  ancestry: '/o1:ORGANIZATION/p1:PROJECT/p2:PROJECT/f1:FOLDER',
};

describe('mapping', () => {
  test('keeps what the class declares, and shares nothing with the record', () => {
    const task = EntityMapper.toDomainEntity(Task, { ...plain, projectId: 'p2', unknown: 1 });
    expect(EntityMapper.toPlainObject(task)).toEqual(plain);
    expect(JSON.parse(JSON.stringify(task))).toEqual(plain);
    task.assignUsers!.push('u2');
    task.data!.floor = 3;
    expect(plain).toMatchObject({ assignUsers: ['u1'], data: { floor: { number: 2 } } });
    expect(task).toBeInstanceOf(Entity);
  });

  test('takes the empty text of the database for a list that was never set', () => {
    const task = EntityMapper.toDomainEntity(Task, { id: 't1', assignUsers: '', data: '', name: '' });
    expect(EntityMapper.toPlainObject(task)).toEqual({ id: 't1', type: 'task', name: '' });
  });

  test.each([
    [
      { name: 101, dueDate: '1798452000000' },
      { name: '101', dueDate: 1798452000000 },
    ],
    [
      { name: '007', dueDate: '2026-12-28T10:00:00Z' },
      { name: '007', dueDate: 1798452000000 },
    ],
    [{ name: 'Roof', dueDate: '05.12.2026' }, { name: 'Roof' }],
    [{ name: { en: 'Roof' }, dueDate: 5 }, { dueDate: 5 }],
    [{ dueDate: [2026, 12, 28, 10, 0] }, {}],
    [{ dueDate: 638_000_000_000_000_000 }, {}],
    [{ data: [] }, {}],
  ])('reads what another program has stored as another kind of value: %o', (stored, expected) => {
    const task = EntityMapper.toDomainEntity(Task, { id: 't1', ...stored });
    expect(EntityMapper.toPlainObject(task)).toEqual({ id: 't1', type: 'task', ...expected });
  });

  test.each([
    [plain.ancestry, 'f1', 'folder', { organization: 'o1', project: 'p2', folder: 'f1' }],
    ['/', undefined, undefined, {}],
    [undefined, undefined, undefined, {}],
  ])('finds the parents in %s', (ancestry, parentId, parentType, ancestryParents) => {
    const task = EntityMapper.toDomainEntity(Task, plain);
    expect(task.parentId).toBe('f1');
    task.ancestry = ancestry;
    expect(task).toMatchObject({ parentId, parentType, ancestryParents });
  });

  test('a change replaces and empties, but a missing value changes nothing', () => {
    const task = EntityMapper.toDomainEntity(Task, { ...plain, dueDate: 5 });
    const changes = { type: 'plan', name: undefined, dueDate: null, ancestry: '/p9:PROJECT' };
    const changed = EntityMapper.cloneEntity(EntityMapper.updateFields(task, changes));
    expect(changed).toMatchObject({ type: 'task', name: 'Roof', dueDate: null, parentId: 'p9' });
  });
});
