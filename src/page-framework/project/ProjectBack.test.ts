import { expect, test, vi } from 'vitest';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { BasePageClass } from '../pages/BasePageClass';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { Route } from '../router/Route';
import { type BackRequest, ProjectBack } from './ProjectBack';
import { project, setPlaces } from './testPlaces.testing';

const site = project('site');
const work = project('work', site);
const SITE = PathUtils.getEntityPath(site);
const plan = (ancestry: string) => ({
  id: 'plan',
  type: 'plan' as const,
  ancestry,
  parentId: 'some',
  parentType: 'folder',
});

test.each<[string, Partial<BackRequest>, string]>([
  ['a work', { item: work }, '/project-psd/pj=site'],
  ['a plan in a folder', { item: plan(`${SITE}/a:FOLDER/b:FOLDER`) }, '/project-psd/pj=site/fd=b'],
  ['a plan in a project', { item: plan(SITE) }, '/project-psd/pj=site'],
  ['a section that is closed above', { item: work, returnPage: 'project-settings' }, '/project-works/pj=site'],
  ['a topmost project', { item: site }, '/dashboard-projects'],
  ['a work of a project that is not his', { item: project('work', project('other')) }, '/dashboard-projects'],
  ['a work whose parent is gone', { item: work, hasAccess: async () => false }, '/dashboard-projects'],
  ['nothing', {}, '/dashboard-projects'],
])('back from %s', async (_, request, address) => {
  setPlaces({ [SITE]: ['project:read', 'page:dcd'] });
  vi.spyOn(PageInstanceStorage, 'getPageById').mockReturnValue({} as BasePageClass);
  expect(await ProjectBack.getBackPath({ item: null, returnPage: 'project-psd', ...request })).toBe(address);
});

test.each([
  ['opens the parent', '/work', '/dashboard-projects'],
  ['leaves a page alone that was opened since', '/tasks', '/tasks'],
])('back from a work whose parent is known late %s', async (_, visited, expected) => {
  setPlaces({ [SITE]: ['project:read'] });
  Route.pushState('/work');
  let answer!: (hasParent: boolean) => void;
  const isBack = ProjectBack.processBackAction('project-works', work, () => new Promise((done) => (answer = done)));
  Route.pushState(visited);
  answer(false);
  await isBack;
  expect(Route.location()).toBe(expected);
});
