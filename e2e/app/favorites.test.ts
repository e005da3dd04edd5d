import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { hashOf, goTo } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

const AT = '#/favorite';

const rows = (page: Page) => page.locator('.kv-container:not(.kv-slide) .page-favorite .def-item');
const TITLE = '[data-ui-test$=Title]';
const row = (page: Page, title: string) => rows(page).filter({ has: page.locator(TITLE, { hasText: title }) });
const titles = (page: Page) => expect.poll(() => page.locator(`.page-favorite ${TITLE}`).allInnerTexts());

async function openMenu(of: Locator): Promise<void> {
  await tap(of.locator('.context-menu-btn'));
}

test('what is starred can be opened from the favourites, and leaves them again', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, locale: 'ru', width: 390, touch: true });
  await titles(page).toEqual(['План 1 этажа', 'Трещина в штукатурке у лифтового холла', 'Секция А', 'ЖК «Речной»']);
  await row(page, 'План 1 этажа').getByText('ЖК «Речной» / Корпус 1 / Секция А / АР — архитектурные решения').waitFor();
  await row(page, 'Секция А').getByText('ЖК «Речной» / Корпус 1').waitFor();
  await rest(page);
  expect([...(await findSerious(page, '.page-favorite')), ...(await findHardToHit(page, '.page-favorite'))]).toEqual(
    [],
  );

  // A colleague's changes reach the rows.
  const admin = await connect(space.url, 'admin');
  await admin.send('PATCH', '/nrs/project', {
    ids: [projects.sectionA.id],
    patch: [{ op: 'replace', path: '/name', value: '<i>Секция А & Б' }],
  });
  await row(page, '<i>Секция А & Б').waitFor();
  const opened = async () => Number(await row(page, '<i>Секция А & Б').locator('.n-opened').textContent());
  await expect.poll(opened).toBeGreaterThan(0);
  const before = await opened();
  await admin.send('POST', '/nrs/task', { parentId: projects.sectionA.id, parentType: 'project' });
  await expect.poll(opened).toBe(before + 1);

  await tap(row(page, 'Трещина'));
  await page.getByRole('dialog').locator('textarea', { hasText: 'Трещина' }).first().waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => hashOf(page)).toContain('favorite');
  await rest(page);
  for (const [name, address] of [
    ['План 1 этажа', 'editor/pl='],
    ['Секция А', 'project-works/pj='],
    ['ЖК «Речной»', 'project-works/pj='],
  ] as const) {
    await tap(row(page, name));
    await expect.poll(() => hashOf(page)).toContain(address);
    await page.locator('.kv-container:not(.kv-slide) .page-favorite').waitFor({ state: 'detached' });
    await rest(page);
    await tap(
      page.locator('.kv-container:not(.kv-slide)').locator('.back-action, .tq-close').filter({ visible: true }),
    );
    await row(page, name).waitFor();
    await rest(page);
  }

  // The star of a page header adds a row.
  await page.goto(`${space.url}/${addressOf('project-works', projects.house1)}`);
  await page.getByText('Секция Б').waitFor();
  await waitUntilQuiet(page);
  await tap(page.locator('.menu-favorite:visible'));
  await page.locator('.in-favorite').waitFor();
  await page.goto(`${space.url}/${AT}`);
  await row(page, 'Корпус 1').waitFor();
  await rest(page);

  await openMenu(row(page, 'План 1 этажа'));
  const download = page.waitForEvent('popup');
  await tap(page.locator('[data-action=download]'));
  await download;
  await openMenu(row(page, 'Корпус 1'));
  await tap(page.locator('[data-action=archive]'));
  await tap(page.getByRole('dialog').getByRole('button', { name: 'Архивировать' }));
  await row(page, 'Корпус 1').waitFor({ state: 'detached' });
  // What lay in it is archived too.
  await titles(page).toEqual(['ЖК «Речной»']);
  await openMenu(row(page, 'ЖК «Речной»'));
  await expect.poll(() => page.locator('.context-menu-option').allInnerTexts()).toEqual(['Убрать из избранного']);
  await tap(page.locator('[data-action=removeFromFavorite]'));
  await page.getByText('Здесь появятся').waitFor();
});

test('favourites that cannot be read or changed say so', async () => {
  const { page, space } = await openApp({ as: 'admin', locale: 'en', width: 1440 });
  await page.locator('.project-row').first().waitFor();
  await waitUntilQuiet(page);
  await space.setFaults({ match: 'GET /nrs/favorite', from: 1, to: 12, status: 500 });
  await goTo(page, AT);
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  await tap(page.getByRole('button', { name: 'Try again' }));
  await titles(page).toHaveLength(4);

  const plan = row(page, 'Lighting, floor 3');
  const question = answer(page);
  await space.setFaults({ match: '*/archive*', nth: 1, refuse: 129 }, { match: 'DELETE /nrs/*', refuse: 129 });
  await rest(page);
  await openMenu(plan);
  await tap(page.locator('[data-action=archive]'));
  expect(await question).toContain('document');
  await notice(page, "You don't have access").waitFor();
  await openMenu(plan);
  await tap(page.locator('[data-action=removeFromFavorite]'));
  await notice(page, "You don't have access").waitFor();
  await plan.waitFor();
});
