import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { holdBack } from '../steps/network.ts';
import { notice } from '../steps/projectPages.ts';
import { unpack } from '../steps/readOffice.ts';

interface Report {
  id: string;
  name: string;
  owner: string;
  reportDate: number;
}

const DAY_MS = 86_400_000;
const NO_ACCESS = 129;
const WANTED = 'SNAGGING';

const SCREENS = [
  {
    screen: { locale: 'en', width: 1440, timeZone: 'America/Los_Angeles' },
    ...{ search: 'Search for Document', all: 'Select All', remove: 'Delete', download: 'Download', filter: 'Filters' },
    ...{ start: 'Start', end: 'End', owner: 'Document Creator', apply: 'Apply', reset: 'Reset' },
    ...{ showSelected: 'Show selected', empty: 'No documents found after the filtration' },
  },
  {
    screen: { locale: 'ru', width: 390, touch: true, timeZone: 'Asia/Vladivostok' },
    ...{ search: 'Поиск по документам', all: 'Выбрать все', remove: 'Удалить', download: 'Скачать', filter: 'Фильтры' },
    ...{ start: 'Начало', end: 'Конец', owner: 'Создатель документа', apply: 'Применить', reset: 'Сбросить' },
    ...{ showSelected: 'Показать выбранные', empty: 'По данным фильтрам документов не найдено' },
  },
] as const;

const rows = (page: Page) => page.locator('.report-row');
const names = (page: Page) => page.locator('.report-row .report-name').allTextContents();
const count = (page: Page) => expect.poll(() => page.locator('.reports-count').textContent());
const tick = (page: Page, index: number) => rows(page).nth(index).getByRole('checkbox').click();
const act = (page: Page, name: string) => page.locator('.reports-header').getByRole('button', { name }).click();
const confirm = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name }).click();

test.each(SCREENS)('of all documents found, two are kept: $screen.locale', async (texts) => {
  const space = new Space({ isBusy: true });
  const admin = await connect(space.url, 'admin');
  const { page } = await openApp({ as: 'admin', space, at: '#/report-list', ...texts.screen });
  await expect.poll(() => rows(page).count()).toBe(50);
  await rows(page).last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows(page).count()).toBe(100);
  expect(await findSerious(page, 'html')).toEqual([]);

  await page.getByRole('searchbox', { name: texts.search }).fill(WANTED);
  await expect.poll(async () => (await names(page)).filter((name) => !/snagging/i.test(name))).toEqual([]);
  const found = await admin.read<string[]>(`/report/ids?name=${WANTED}`);
  const answer = await holdBack(page, '**/report/ids?*');
  await page.getByRole('checkbox', { name: texts.all }).click();
  await count(page).toMatch(/ 50$/);
  await tick(page, 3);
  await tick(page, 7);
  await count(page).toMatch(/ 48$/);
  answer.release();
  await count(page).toMatch(new RegExp(` ${found.length - 2}$`));

  await space.setFaults({ match: 'DELETE /nrs/report', nth: 2, refuse: NO_ACCESS });
  await act(page, texts.remove);
  await confirm(page, texts.remove);
  await notice(page, /You don't have access|У вас нет доступа/).waitFor();
  await count(page).toMatch(new RegExp(` ${found.length - 202}$`));
  await space.clearFaults();
  await act(page, texts.remove);
  await confirm(page, texts.remove);
  await expect.poll(() => rows(page).count()).toBe(2);
  await expect.poll(() => admin.read(`/report/ids?name=${WANTED}`)).toHaveLength(2);
  await expect.poll(() => page.locator('.reports-count').count()).toBe(0);
});

test.each(SCREENS)(
  'a period and an author choose the documents, which arrive packed: $screen.locale',
  async (texts) => {
    const { page, space } = await openApp({ as: 'orlova', at: '#/report-list', ...texts.screen });
    const server = await connect(space.url, 'orlova');
    const all = await server.read<Report[]>('/report?sort=createdDate:cba');
    const isNarrow = texts.screen.width < 960;
    const panel = isNarrow ? page.getByRole('dialog') : page.getByRole('complementary');
    const showPanel = async () => {
      if (isNarrow) await page.getByRole('button', { name: texts.filter }).click();
    };
    await rows(page).first().waitFor();

    const [first, last] = [all[30]!.reportDate, all[20]!.reportDate];
    const ofDay = (time: number) => new Date(time).toISOString().slice(0, 10).split('-').reverse().join('.');
    const within = all.filter(({ reportDate }) => reportDate >= first && reportDate < last + DAY_MS);
    await showPanel();
    await panel.getByRole('textbox', { name: texts.start }).fill(ofDay(first));
    await panel.getByRole('textbox', { name: texts.end }).fill(ofDay(last));
    expect(await findSerious(page, 'html')).toEqual([]);
    await panel.getByRole('button', { name: texts.apply }).click();
    await expect.poll(() => names(page)).toEqual(within.map(({ name }) => name));

    await showPanel();
    await panel.getByRole('combobox', { name: texts.owner }).fill('clark');
    await page.getByRole('option', { name: 'James Clarke' }).click();
    await panel.getByRole('button', { name: texts.apply }).click();
    const [clarke] = await server.read('/user?email=clarke@inspect.example');
    const ofClarke = within.filter(({ owner }) => owner === clarke!.id).map(({ name }) => name);
    await expect.poll(() => names(page)).toEqual(ofClarke);
    await page.getByRole('searchbox').fill('zzz');
    await page.getByText(texts.empty).waitFor();
    await page.getByRole('searchbox').fill('');
    await showPanel();
    const end = panel.getByRole('textbox', { name: texts.end });
    await end.fill('31.02.2026');
    await expect.poll(() => panel.getByRole('button', { name: texts.apply }).isDisabled()).toBe(true);
    await panel.getByRole('button', { name: texts.reset }).click();
    await expect.poll(() => end.inputValue()).toBe('');
    if (isNarrow) await page.keyboard.press('Escape');
    await expect.poll(() => rows(page).count()).toBe(50);

    // What is ticked stays while something else is searched for, and can be looked at before it is used.
    const [one, two] = await names(page);
    await tick(page, 0);
    await tick(page, 1);
    await page.getByRole('searchbox').fill('акт осмотра');
    await expect.poll(async () => (await names(page))[0]).toContain('Акт осмотра');
    const [three] = await names(page);
    await tick(page, 0);
    await act(page, texts.showSelected);
    await expect.poll(async () => (await names(page)).toSorted()).toEqual([one, two, three].toSorted());
    expect(await findSerious(page, 'html')).toEqual([]);
    await page.evaluate(() => (window.open = () => null));
    await act(page, texts.download);
    const link = notice(page, /Archive is ready|Архив готов/).getByRole('link');
    const files = await unpack((await link.getAttribute('href'))!);
    expect(Object.keys(files).toSorted()).toEqual([one, two, three].toSorted());
  },
);
