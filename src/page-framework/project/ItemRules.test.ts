import { expect, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Project } from '~/entities/project/Project';
import { ApplicationState } from '~/access/ApplicationState';
import { ItemRules } from './ItemRules';
import { project, setPlaces } from './testPlaces.testing';

const ARCHIVED = { archivedDate: 1 };
const site = project('site');
const closed = project('closed', undefined, ARCHIVED);
const live = project('live', site);
const gone = project('gone', site, ARCHIVED);
const mine = project('mine', site, { ...ARCHIVED, owner: 'me' });

function grant(...policies: string[]): void {
  setPlaces({ '/': policies }, [site, closed]);
  vi.spyOn(CurrentUser, 'itsMe').mockImplementation((id) => id === 'me');
}

test.each<[string, Project[], string]>([
  ['project:restore', [], 'restore.work.emptySelection'],
  ['project:restore', [project('child', closed)], 'restore.work.archivedParent'],
  ['project:restoreOwn', [mine, gone], 'restore.work.someNoAccess'],
  ['project:restore', [gone, live], 'restore.work.someNotArchived'],
  ['project:restoreOwn', [mine], ''],
])('restoring with %s, case %#', async (policy, items, refusal) => {
  grant(policy);
  expect(await ItemRules.asyncRestoreError(items, 'work')).toBe(refusal);
});

test.each<[string, Project[], string]>([
  ['/', [], 'erase.psd.emptySelection'],
  ['/o:ORGANIZATION', [gone], 'erase.psd.someNoAccess'],
  ['/', [gone, live], 'erase.psd.someNotArchived'],
  ['/', [gone], ''],
])('erasing with the right at %s, case %#', (path, items, refusal) => {
  setPlaces({ [path]: ['trash:erase'] });
  expect(ItemRules.checkEraseError(items, 'psd')).toBe(refusal);
});

test.each<[string, Project[], boolean, boolean]>([
  ['project:deleteOwn', [mine], false, true],
  ['project:deleteOwn', [mine, live], false, false],
  ['project:deleteOwn', [mine, live], true, true],
  ['project:delete', [project('outside', site, { odataId: 'x' })], true, false],
])('archiving with %s, case %#', (policy, items, isOwnParent, isAllowed) => {
  grant(policy);
  expect(ItemRules.canArchiveAllItems(items, isOwnParent)).toBe(isAllowed);
});

const TO_COPY = ['project', 'folder', 'plan'].flatMap((type) => [`${type}:create`, `${type}:updateOwn`]);

test.each(['', ...TO_COPY])('a copy needs every one of six rights: without "%s"', (missing) => {
  grant(...TO_COPY.filter((policy) => policy !== missing));
  expect(ItemRules.canDuplicateWorks([live])).toBe(!missing);
});

test('works are copied with the rights in the project that is open, although the former one is still in memory', () => {
  setPlaces({ '/o:ORGANIZATION/site:PROJECT': TO_COPY }, [site, closed]);
  vi.spyOn(ApplicationState, 'currentProject', 'get').mockReturnValue(site);
  const openId = vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('site');
  expect(ItemRules.canDuplicateWorks([live])).toBe(true);
  openId.mockReturnValue('closed');
  expect(ItemRules.canDuplicateWorks([live])).toBe(false);
});
