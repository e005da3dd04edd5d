import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { addressOf, notice } from '../steps/projectPages.ts';
import { readOffice, unpack } from '../steps/readOffice.ts';

const CRACK = idOf('task 0');
const COMPLETED = idOf('task 2');
const TITLE = '=1+1 & B <c>';
const PRECEPT = 'Предписание об устранении';
/** A number may hold what a file's name may not. */
const FILE = `${PRECEPT} 7-2.docx`;
const NOTICE = 'Уведомление о недостатках';
const at = (id: string) => `#/edit-task/task-id=${id}`;

/** Half past eleven at night on 5 March, east and west of UTC. */
const SCREENS = [
  {
    screen: { locale: 'en', width: 1440, timeZone: 'America/New_York' },
    reportDate: Date.UTC(2027, 2, 6, 4, 30),
    ...{ document: 'Create document', precept: 'Precept', act: 'Act', report: 'Report', back: 'Back', apply: 'Apply' },
    ...{ number: 'Document number', date: 'Date in document', documents: 'Documents', generate: 'Generate document' },
  },
  {
    screen: { locale: 'ru', width: 390, touch: true, timeZone: 'Asia/Vladivostok' },
    reportDate: Date.UTC(2027, 2, 5, 13, 30),
    ...{ document: 'Документ', precept: 'Предписание', act: 'Акт', report: 'Отчет', back: 'Назад' },
    ...{ apply: 'Применить', number: 'Номер документа', date: 'Дата в документе', documents: 'Документы' },
    generate: 'Сформировать документ',
  },
] as const;

const creator = (page: Page) => page.getByRole('dialog').last();
const choose = (page: Page, name: string) => creator(page).getByRole('button', { name, exact: true }).first().click();
const field = (page: Page, label: string) => creator(page).getByRole('textbox', { name: label, exact: true });

test.each(SCREENS)('a task gets its precept and later its act: $screen.locale', async (texts) => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const patch = Object.entries({ title: TITLE, reportDate: texts.reportDate }).map(([name, value]) => ({
    ...{ op: 'add', path: `/${name}`, value },
  }));
  await admin.send('PATCH', '/nrs/task', { ids: [CRACK], patch });
  const { page } = await openApp({ as: 'orlova', space, at: at(CRACK), ...texts.screen });
  await page.getByRole('button', { name: texts.document, exact: true }).click();
  expect(await findSerious(page, '[role=dialog]:last-of-type')).toEqual([]);
  await choose(page, texts.precept);
  await choose(page, PRECEPT);
  await expect.poll(() => field(page, texts.number).inputValue()).toBe('PR-15');
  await choose(page, texts.back);
  await choose(page, NOTICE);
  await expect.poll(() => field(page, texts.number).inputValue()).toBe('УВ-9');
  await field(page, texts.number).fill('Typed');
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=cancelButton]').click();
  expect(await field(page, texts.number).inputValue()).toBe('Typed');
  await choose(page, texts.back);
  await page.locator('[data-ui-test=resetButton]').click();
  await choose(page, PRECEPT);

  const apply = creator(page).getByRole('button', { name: texts.apply });
  await expect.poll(() => field(page, texts.date).inputValue()).toBe('05.03.2027');
  await field(page, texts.number).fill('');
  await expect.poll(() => apply.isDisabled()).toBe(true);
  await field(page, texts.number).fill('7/2');
  await field(page, texts.date).fill('31.02.2027');
  await expect.poll(() => apply.isDisabled()).toBe(true);
  await field(page, texts.date).fill('05.03.2027');
  expect(await findSerious(page, '[role=dialog]:last-of-type')).toEqual([]);
  await apply.click();
  await notice(page, /Precept will be added|Предписание формируется/).waitFor();
  await openTaskTab(page, texts.documents);
  await page.getByText(FILE).waitFor();

  const [sent] = await space.requests('POST /nrs/report');
  expect(sent!.body).toMatchObject({ reportDate: Date.UTC(2027, 2, 5), attachToTasks: [CRACK], notifyByEmail: false });
  const [file] = await admin.read<{ urlToFile: string }[]>(`/attachment?originalName=${encodeURIComponent(FILE)}`);
  const words = readOffice(await unpack(`${space.url}/storage/${file!.urlToFile}`));
  expect(words.slice(0, 2)).toEqual([PRECEPT, '№ 7/2 от 05.03.2027']);
  expect(words.filter((word) => [TITLE, 'Не выставлены маяки в осях 3–5'].includes(word))).toEqual([TITLE]);

  await page.keyboard.press('Escape');
  await goTo(page, at(COMPLETED));
  await page.getByRole('button', { name: texts.document, exact: true }).click();
  await creator(page).getByRole('button', { name: texts.act, exact: true }).waitFor();
  await expect.poll(() => creator(page).getByRole('button', { name: texts.precept, exact: true }).count()).toBe(0);
  await choose(page, texts.act);
  await choose(page, 'Акт осмотра');
  await creator(page).getByRole('button', { name: texts.apply }).click();
  await notice(page, /Act will be added|Акт формируется/).waitFor();
});

test('a task that has just been completed gets an act, also before the server has answered', async () => {
  const { page } = await openApp({ as: 'orlova', at: at(CRACK) });
  await page.getByRole('button', { name: 'Complete', exact: true }).waitFor();
  const held = await holdBack(page, '**/nrs/task');
  await page.getByRole('button', { name: 'Complete', exact: true }).click();
  await expect.poll(() => held.count).toBe(1);
  await page.getByRole('button', { name: 'Create document', exact: true }).click();
  await creator(page).getByRole('button', { name: 'Act', exact: true }).waitFor();
  held.release();
});

test.each(SCREENS)('a filtered list of tasks becomes a spreadsheet: $screen.locale', async (texts) => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  await admin.send('PATCH', '/nrs/task', { ids: [CRACK], patch: [{ op: 'replace', path: '/title', value: TITLE }] });
  const { page } = await openApp({
    as: 'orlova',
    space,
    at: addressOf('project-remarks', projects.house1),
    ...texts.screen,
  });
  await page.locator('.task-card', { hasText: TITLE }).waitFor();
  await page.evaluate(() => (window.open = () => null));
  const generate = page.getByRole('button', { name: texts.generate });
  const open = async (kind: string = texts.report, template = 'Сводка замечаний') => {
    await rest(page);
    await tap(generate);
    await choose(page, kind);
    await choose(page, template);
    await creator(page).getByRole('button', { name: texts.apply }).click();
  };
  const readFile = async () => {
    const link = notice(page, /report is ready|Отчёт готов/).getByRole('link');
    const address = (await link.getAttribute('href'))!;
    await notice(page, /report is ready|Отчёт готов/)
      .locator('button')
      .dispatchEvent('click');
    await link.waitFor({ state: 'detached' });
    return readOffice(await unpack(address));
  };

  const tasks = await admin.read<{ title: string; state: string; ancestry: string }[]>('/task');
  const titles = tasks.flatMap(({ title }) => title || []);
  const isListed = ({ state, ancestry }: (typeof tasks)[0]) =>
    state === 'opened' && ancestry.includes(projects.house1.id);
  const listed = tasks.filter(isListed).flatMap(({ title }) => title || []);
  await open();
  await expect
    .poll(async () => (await readFile()).filter((word) => titles.includes(word)).toSorted())
    .toEqual(listed.toSorted());

  await page.locator('.search-field:visible').fill(TITLE);
  await expect.poll(() => page.locator('.task-card').count()).toBe(1);
  await open();
  await expect.poll(async () => (await readFile()).filter((word) => titles.includes(word))).toEqual([TITLE]);

  await open(texts.precept, PRECEPT);
  await notice(page, /sent to your email|отправлено вам на почту/).waitFor();
  const [mail] = await space.mails();
  await expect.poll(async () => readOffice(await unpack(mail!.link))).toContain(TITLE);

  await space.setFaults({ match: 'POST /nrs/report', nth: 1, refuse: 185 });
  await open();
  await notice(page, /Report generating|формируется/).waitFor();
  await expect.poll(() => generate.getAttribute('class')).not.toContain('progress');
  await page.context().setOffline(true);
  await expect.poll(() => generate.getAttribute('aria-disabled')).toBe('true');
});
