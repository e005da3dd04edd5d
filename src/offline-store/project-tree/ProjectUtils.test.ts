/*
 * Checks that the outermost project is read from a path and that an id of unknown type is looked
 * up type by type.
 */
import { expect, test, vi } from 'vitest';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectUtils } from './ProjectUtils';

test.each([
  ['/org:ORGANIZATION/outer:PROJECT/inner:PROJECT/x:PLAN', 'outer'],
  ['/', undefined],
  [undefined, undefined],
])('the project of %s', (ancestry, id) => {
  expect(ProjectUtils.getProjectIdByAncestry(ancestry)).toBe(id);
});

test('an id is tried as a project, a folder and a plan, and no further than needed', async () => {
  const asked: string[] = [];
  // Each fake context knows only the id that equals its type, so 'folder' misses as a project,
  // hits as a folder, and plans are not asked.
  const queryOf = (type: string) => ({ getById: async (id: string) => (asked.push(type), id === type && { id }) });
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation(queryOf as never);
  expect([await ProjectUtils.getById('folder'), asked]).toEqual([{ id: 'folder' }, ['project', 'folder']]);
  expect([await ProjectUtils.isParentExist('plan'), await ProjectUtils.isParentExist('task')]).toEqual([true, false]);
});
