import { expect, test } from 'vitest';
import { filterUsers, tasksToFilter, taskFilterCases } from '~/screens/tasks/filters/taskFilterCases.testing';
import type { Item } from './state/Item.ts';
import { ItemStore } from './state/ItemStore.ts';
import { findItems } from './http/resource.ts';
import { taskType } from './taskType.ts';

const items = new ItemStore([...filterUsers, ...tasksToFilter] as unknown as Item[]);

test.each(taskFilterCases)('the filters %j, sent as %j, find %j', (_, query, passed) => {
  const params = Object.entries(query).map(([name, value]) => [name, [String(value)]]);
  expect(findItems(items, taskType, Object.fromEntries(params), true).map(({ id }) => id)).toEqual(passed);
});
