import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { roles } from '../../local/server/sample/people.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const CRACK = `#/edit-task/task-id=${idOf('task 0')}`;

const works = (page: Page) => expect.poll(() => page.locator('.work-name').allTextContents());

test('one user renames and moves a project, changes a task and takes a right away; another follows', async () => {
  const at = addressOf('project-works', projects.riverside);
  const { page: admin, space } = await openApp({ as: 'admin', at: addressOf('project-settings', projects.house2) });
  const { page: inspector } = await openApp({ as: 'clarke', at, space });
  let reloads = 0;
  inspector.on('load', () => reloads++);

  await works(inspector).toContain('Корпус 2');
  const name = admin.locator('.page-project-settings').getByRole('textbox').first();
  await expect.poll(() => name.inputValue()).toBe('Корпус 2');
  await name.fill('Детский сад');
  await name.blur();
  await works(inspector).toContain('Детский сад');

  await goTo(admin, at);
  await admin.locator('.work-row', { hasText: 'Детский сад' }).locator('.work-menu button').click();
  await rest(admin);
  await admin.getByRole('menuitem', { name: 'Move' }).click();
  for (const button of ['Корпус 1', 'Move']) {
    await admin.getByRole('dialog').getByRole('button', { name: button, exact: true }).click();
  }
  await works(inspector).toEqual(['Корпус 1', 'Подземный паркинг']);
  await inspector.locator('.work-name').getByText('Корпус 1').click();
  await works(inspector).toEqual(['Детский сад', 'Секция А', 'Секция Б']);

  const title = (page: Page) => page.getByRole('textbox', { name: 'Name', exact: true });
  const rename = async (page: Page, other: Page, text: string) => {
    await title(page).fill(text);
    await title(page).blur();
    await expect.poll(() => title(other).inputValue()).toBe(text);
  };
  for (const page of [admin, inspector]) await goTo(page, CRACK);
  await rename(admin, inspector, '1.10');
  await rename(inspector, admin, 'Трещина');

  const [, , { id: roleId, policy }] = roles;
  const others = (policy as string[]).filter((each) => each !== 'task:update');
  await (await connect(space.url, 'admin')).send('POST', '/nrs/permission', { roleId, policy: others });
  await expect.poll(() => title(inspector).isDisabled()).toBe(true);
  expect(reloads).toBe(0);
  // Only a phone keeps a copy.
  await expect.poll(() => inspector.evaluate(() => indexedDB.databases())).toEqual([]);
  await expect.poll(() => inspector.evaluate(() => localStorage.getItem('kv-syncService'))).toBeNull();
});

test('a personal right that is granted or taken away on the server counts at once', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: addressOf('project-works', projects.riverside) });
  const menu = page.locator('.work-row', { hasText: 'Корпус 2' }).locator('.work-menu button');
  const canMove = async () => {
    await menu.click();
    const isEnabled = await page.getByRole('menuitem', { name: 'Move' }).isEnabled();
    await page.keyboard.press('Escape');
    await page.getByRole('menu').waitFor({ state: 'detached' });
    return isEnabled;
  };
  await works(page).toContain('Корпус 2');
  await expect.poll(canMove).toBe(false);

  const [admin, { userId }] = await Promise.all([connect(space.url, 'admin'), connect(space.url, 'clarke')]);
  await admin.send('POST', '/nrs/permission', { userId, policy: ['ancestry:update'] });
  await expect.poll(canMove).toBe(true);
  await admin.send('POST', '/nrs/permission', { userId, policy: [] });
  await expect.poll(canMove).toBe(false);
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
  await expect.poll(() => page.getByRole('alert').allTextContents()).toEqual([]);
});
