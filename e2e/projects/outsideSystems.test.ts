import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const ARCHITECTURE = 'АР — архитектурные решения';
const FOLDER = addressOf('project-psd', projects.sectionA, ARCHITECTURE);
const OTHER_PROJECT = addressOf('project-psd', projects.house2);
const DOCUMENTS = '.page-project-psd';
const POPUP = '.page-psd-create-popup .outside-documents';

const titles = (page: Page, within = POPUP) =>
  expect.poll(() => page.locator(`${within} [data-ui-test=documentRowTitle]:visible`).allTextContents());
const row = (page: Page, name: string, within = POPUP) =>
  page.locator(`${within} .psd-item:visible`).filter({ has: page.getByText(name, { exact: true }) });

async function open(page: Page, system: string, ...folders: string[]): Promise<void> {
  await tap(page.locator('.page-project-psd .big-blue-btn'));
  await tap(page.locator(`.link-to-upload-${system}`));
  for (const folder of folders) await tap(row(page, folder));
}

test.each([
  { locale: 'en', width: 1440, added: 'Document was added', failed: 'Error adding document' },
  { locale: 'ru', phone: true, added: 'Документ добавлен', failed: 'Ошибка при добавлении документа' },
] as const)('documents of outside systems become plans where the user is: $locale', async (texts) => {
  const { added, failed, ...how } = texts;
  const { page, space, errors } = await openApp({ ...how, as: 'orlova', at: FOLDER });
  const close = () => tap(page.locator('.page-psd-create-popup .btn-close'));

  await open(page, 'pilotice');
  await titles(page).toEqual(['Корпус 1', 'Корпус 2']);
  await tap(row(page, 'Корпус 1'));
  await titles(page).toEqual(['../Корпус 1', 'Архитектурные решения', 'Аннулированные', 'A & <b>.pdf']);
  await tap(row(page, 'Аннулированные'));
  await titles(page).toEqual(['../Аннулированные']);
  await tap(row(page, '../Аннулированные'));
  // Two taps make one plan.
  const uploads = await holdBack(page, /pilotice\/upload/);
  await row(page, 'A & <b>.pdf').click();
  await rest(page);
  await row(page, 'A & <b>.pdf').click();
  await rest(page);
  uploads.release();
  await row(page, 'A & <b>.pdf').getByText(added).waitFor();
  await expect.poll(() => space.requests('POST /rs/pdm/pilotice/upload')).toHaveLength(1);
  await tap(row(page, 'Архитектурные решения'));
  await tap(row(page, 'Кровля.dwg'));
  await row(page, 'Кровля.dwg').getByText(failed).waitFor();
  await close();
  await row(page, 'A & <b>', DOCUMENTS).waitFor();

  await goTo(page, OTHER_PROJECT);
  await page.locator(`${DOCUMENTS} .n-empty-list`).waitFor();
  await rest(page);
  await open(page, 'vault', 'Корпус 2');
  await tap(row(page, 'Фасады.dwg'));
  await row(page, 'Фасады.dwg').getByText(added).waitFor();
  await close();
  await row(page, 'Фасады', DOCUMENTS).waitFor();
  const [vault] = await space.requests('POST /rs/pdm/vault/upload');
  expect(vault!.body).toEqual({ fileId: 'd-3', parentId: projects.house2.id, fileName: 'Фасады.dwg' });
  // The document whose file is gone.
  expect(errors).toEqual([expect.stringContaining('an action failed')]);
});

test('in Lotsia a project is found by two labels, opened, left, and the search cleared', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: FOLDER, locale: 'ru', width: 390 });
  await space.setFaults({ match: 'GET /rs/pdm/lotsia/filials', nth: 1, status: 500 });
  await open(page, 'lotsia');
  await tap(page.locator(POPUP).getByRole('button', { name: 'Попробовать снова' }));
  await tap(row(page, 'Санкт-Петербург'));
  await titles(page).toEqual(['../Филиалы', 'Корпус 1', 'Корпус 2']);
  const search = page.locator(`${POPUP} .search-field`);
  await search.fill('Заказчик: Речной; ГИП: Юдина');
  await titles(page).toEqual(['Жилой дом, корпус 2']);
  const [request] = await space.requests('GET /rs/pdm/lotsia/search');
  expect(request!.query).toMatchObject({ customer: ['речной'], gip: ['юдина'], filialCode: ['СПБ/2'] });
  await tap(row(page, 'Жилой дом, корпус 2'));
  await titles(page).toEqual(['../Жилой дом, корпус 2', 'Фасады Версия: 1']);
  await tap(row(page, '../Жилой дом, корпус 2'));
  await titles(page).toEqual(['Жилой дом, корпус 2']);
  await tap(page.locator(`${POPUP} .btn-search-clean`));
  await titles(page).toEqual(['../Филиалы', 'Корпус 1', 'Корпус 2']);

  // A folder that cannot be read changes nothing; a late answer neither.
  await space.setFaults({ match: 'POST /rs/pdm/lotsia', nth: 1, status: 500 });
  await tap(row(page, 'Корпус 1'));
  await notice(page, /./).waitFor();
  await titles(page).toEqual(['../Филиалы', 'Корпус 1', 'Корпус 2']);
});

test('Loodsman has a page of its own, from which documents come into the folder; switched off, it is gone', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: FOLDER, width: 1440 });
  await tap(page.locator('.page-project-psd .big-blue-btn'));
  await tap(page.locator('.extra-source', { hasText: 'Loodsman' }));
  const rows = page.locator('.page-loodsman .loodsman-row');
  const tapRow = (name: string) => tap(rows.filter({ hasText: name }));
  for (const name of ['Корпус 1', 'Архитектурные решения', '3 этаж', 'Планировка 3 этажа']) await tapRow(name);
  await page.locator('.loodsman-row.state-normal').waitFor();
  await tapRow('Планировка');
  await expect.poll(() => space.requests('POST /rs/loodsman/plan')).toHaveLength(1);
  await tapRow('..');
  await expect
    .poll(() => rows.locator('.def-title').allTextContents())
    .toEqual(['..', '3 этаж', 'Поэтажные планы.pdf', 'Кровля.dwg']);
  await tap(page.locator('.page-loodsman .back-action'));
  await row(page, 'Планировка 3 этажа', DOCUMENTS).waitFor();

  const stored = { scc: { def: { features: { loodsman: false, lotsia: false } } } };
  const { page: other } = await openApp({ as: 'orlova', at: FOLDER, width: 1440, space, stored });
  await tap(other.locator('.page-project-psd .big-blue-btn'));
  await other.locator('.link-to-upload-vault').waitFor();
  await expect.poll(() => other.locator('.extra-source, .link-to-upload-lotsia:visible').count()).toBe(0);
  await goTo(other, `#/loodsman/pj=${projects.sectionA.id}`);
  await rest(other);
  await expect.poll(() => other.locator('.page-loodsman').count()).toBe(0);
});
