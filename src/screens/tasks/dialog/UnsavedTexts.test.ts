import { expect, test } from 'vitest';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { UnsavedTexts } from './UnsavedTexts';

const taskWith = (fields: object) => EntityMapper.toDomainEntity(Task, { id: 'a', title: 'old', ...fields });

test.each<[string, object, object, object]>([
  ['a text comes back', { title: 'new' }, {}, { title: 'new' }],
  ['a text in a field that was empty comes back', { location: 'hall' }, {}, { location: 'hall' }],
  ['a text comes back over an earlier one of the same user', { title: 'new' }, { title: 'own' }, { title: 'new' }],
  ['a text that a colleague has replaced does not', { title: 'new' }, { title: 'theirs' }, {}],
])('%s', (_, changes, since, expected) => {
  const unsaved = new UnsavedTexts();
  for (const typed of [{ title: 'own' }, changes]) unsaved.replace('a', typed);
  unsaved.keep({ former: taskWith({}), changes });
  expect(unsaved.take(taskWith({ id: 'b' }))).toEqual({});
  expect(unsaved.take(taskWith(since))).toEqual(expected);
  expect(unsaved.take(taskWith(since))).toEqual({});
});
