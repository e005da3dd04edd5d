import { expect, test } from 'vitest';

test('each event table has a group of its own', () => {
  const modules = import.meta.glob<Record<string, Record<string, string>>>('./**/*Events.ts', { eager: true });
  const groups = Object.values(modules).map((tables) => Object.values(Object.values(tables)[0]!)[0]!.split('#')[0]);
  expect(groups.filter((group, index) => groups.indexOf(group) !== index)).toEqual([]);
});
