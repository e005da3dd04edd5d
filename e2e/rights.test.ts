import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../local/server/connect.ts';
import { entityPath } from '../local/server/entityPath.ts';
import { projects } from '../local/server/sample/places.ts';
import { openApp } from './journey.ts';
import { tap } from './olderPages.ts';
import { enter, names, press, rename, row } from './plainRows.ts';
import { addressOf, notice } from './projectPages.ts';

const CRACK = 'Трещина в штукатурке у лифтового холла';

const allowed = (page: Page) => expect.poll(() => page.locator('[data-allowed=true]').allTextContents());

test('one user renames and moves a project, changes a task and takes a right away; another follows', async () => {
  const { page: admin, space } = await openApp({ as: 'admin', at: '#gallery/places' });
  const { page: inspector } = await openApp({ as: 'clarke', at: '#gallery/places', space });
  const show = (section: string, ...pages: Page[]) =>
    Promise.all(pages.map((page) => page.evaluate((hash) => (location.hash = hash), `#gallery/${section}`)));
  let reloads = 0;
  inspector.on('load', () => reloads++);

  for (const page of [admin, inspector]) await enter(page, 'ЖК «Речной»');
  await row(inspector, 'Корпус 2').waitFor();
  await rename(admin, 'Корпус 2', 'Детский сад');
  await row(inspector, 'Детский сад').waitFor();

  await press(admin, 'Детский сад', 'Move');
  await enter(admin, 'Корпус 1');
  await admin.getByRole('button', { name: 'Move here' }).click();
  await expect.poll(() => names(inspector)).toEqual(['Корпус 1', 'Подземный паркинг', 'Генплан']);
  await enter(inspector, 'Корпус 1');
  await expect.poll(() => names(inspector)).toEqual(['Детский сад', 'Секция А', 'Секция Б']);

  await show('tasks', admin, inspector);
  await row(inspector, CRACK).waitFor();
  await rename(admin, CRACK, '1.10');
  await rename(inspector, '1.10', 'Трещина');
  await row(admin, 'Трещина').waitFor();

  await show('rights', admin);
  const right = admin.getByRole('region', { name: 'Inspectors' }).getByLabel('Change issues');
  await right.click();
  await expect.poll(() => right.isChecked()).toBe(false);
  await rename(inspector, 'Трещина', 'Всё в порядке');
  await notice(inspector, "You don't have access").waitFor();
  await show('tasks', admin);
  await row(admin, 'Трещина').waitFor();
  expect(reloads).toBe(0);
});

test('a personal right that is granted or taken away on the server counts at once', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: '#gallery/rights' });
  await allowed(page).toEqual(['See organisationsyes', 'See contractsyes', 'See categoriesyes']);

  const [admin, { userId }] = await Promise.all([connect(space.url, 'admin'), connect(space.url, 'petrov')]);
  await admin.send('POST', '/nrs/permission', { userId, policy: ['org:read', 'project:create'] });
  await allowed(page).toEqual(['Create projectsyes', 'See organisationsyes']);
});

test('who opens the app with a token that has run out finds his projects, and may open them', async () => {
  const { page, space } = await openApp({ as: 'petrov' });
  await page.locator('.project-row').first().waitFor();
  await space.expireTokens();
  // Everything that the start asks for is refused before the new token is there.
  await space.setFaults({ match: 'POST /nrs/login/refresh', delay: 1000 });
  await page.reload();
  await tap(page.locator('.project-row').getByText('Корпус 1'));
  await page.locator('.work-row').getByText('Секция А').waitFor();
});

test('when a project above the user is moved, he stays where he is and keeps his rights', async () => {
  const { house1, sectionA, towerA } = projects;
  const { page, space } = await openApp({ as: 'petrov', at: addressOf('project-works', sectionA) });
  await page.locator('.works-empty').waitFor();

  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'replace', path: '/ancestry', value: entityPath(towerA) }];
  await admin.send('PATCH', '/nrs/project', { ids: [house1.id], patch });
  await admin.send('POST', '/nrs/project', { name: 'Лобби', parentId: sectionA.id, parentType: 'project' });
  await page.locator('.work-row').filter({ hasText: 'Лобби' }).waitFor();
  expect(await page.getByRole('alert').allTextContents()).toEqual([]);
});
