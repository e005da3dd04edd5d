import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { Colleague, pressSave, row, saveButton } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';

const AT = `#/formInstance-instances/form-id=${idOf('form floor-acceptance')}`;
const [WITH_MANY, WITH_FEW] = ['Корпус 1, 2 этаж', 'Корпус 1, 3 этаж'] as const;
const idWithMany = idOf('instance floor-acceptance 0');
const idWithFew = idOf('instance floor-acceptance 1');

interface Link {
  id: string;
  title?: string;
  data?: { status?: string };
}

const dialog = (page: Page) => page.getByRole('dialog').last();
const group = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const items = (place: Locator) => place.locator('[data-ui-test=viewItem]');
const press = (place: Locator, name: string) => place.getByRole('button', { name, exact: true }).click();

/** What the picker and the links have asked for. The view further down in the form reads on by itself. */
async function readQueries(space: Space): Promise<object[]> {
  const requests = await space.requests('GET /platform/query/execute');
  const filters = requests.map(({ query }) => JSON.parse(query.filters?.[0] ?? '{}') as object);
  return filters.filter((filter) => !('data' in filter));
}

/** Letter by letter, but within one moment, however busy the machine is. */
const typeQuickly = (input: Locator, text: string) =>
  input.evaluate((element, typed) => {
    const value = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
    for (let length = 1; length <= typed.length; length++) {
      value.set!.call(element, typed.slice(0, length));
      element.dispatchEvent(new Event('input', { bubbles: true }));
    }
  }, text);

const readLinks = async (space: Space, id: string): Promise<Link[]> =>
  (await new Colleague(space, 'clarke').read(id)).data.remarks as Link[];

test('items of views are picked, created, opened and unlinked in a form', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  await row(page, WITH_FEW).click();
  const remarks = group(page, 'Замечания');
  await expect.poll(() => items(remarks).count()).toBe(2);
  await rest(page);

  await space.clearFaults();
  await press(remarks, 'Select');
  await expect.poll(() => items(dialog(page)).count()).toBe(12);
  expect(await findSerious(page, '[role=dialog]:last-child')).toEqual([]);
  await typeQuickly(dialog(page).getByRole('searchbox'), 'кабель');
  await expect.poll(() => items(dialog(page)).count()).toBe(5);
  await items(dialog(page)).first().getByRole('checkbox').click();
  await press(dialog(page), 'Ready');
  await expect.poll(() => items(remarks).count()).toBe(3);
  await expect
    .poll(() => readQueries(space))
    .toEqual([{}, { title: 'кабель' }, { ids: [expect.any(String), expect.any(String), expect.any(String)] }]);

  await press(remarks, 'Create');
  await dialog(page).getByRole('textbox', { name: 'Что не так' }).fill('Отслоение штукатурки');
  await page.locator('[data-ui-test=applyCreateButton]').click();
  const created = items(remarks).filter({ hasText: 'Отслоение штукатурки' });
  await created.waitFor();
  await rest(page);
  await created.getByText('Отслоение штукатурки').click();
  const opened = page.getByRole('dialog', { name: 'Отслоение штукатурки' });
  await expect
    .poll(() => opened.getByRole('button', { name: 'Существенно' }).getAttribute('aria-pressed'))
    .toBe('true');
  await rest(page);
  await press(opened, 'Close');
  await opened.waitFor({ state: 'detached' });

  await press(items(remarks).filter({ hasText: 'Кабель' }), 'Delete');
  await expect.poll(() => items(remarks).count()).toBe(3);
  await expect.poll(() => space.requests('DELETE')).toEqual([]);

  await pressSave(page);
  await expect
    .poll(() => readLinks(space, idWithFew))
    .toContainEqual({ id: expect.any(String), title: 'Отслоение штукатурки', data: { status: 'opened' } });
});

test('two people add links to one form; a field can hold one link, and a view in a form follows its answers', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  await row(page, WITH_FEW).click();
  const remarks = group(page, 'Замечания');
  await expect.poll(() => items(remarks).count()).toBe(2);
  await press(remarks, 'Select');
  await items(dialog(page)).first().getByRole('checkbox').click();
  const [other] = await readLinks(space, idWithMany);
  const value = [...(await readLinks(space, idWithFew)), other];
  await new Colleague(space, 'clarke').change('/form-instances', idWithFew, { path: '/data/remarks', value });
  const below = page.getByRole('group', { name: 'Замечания', exact: true, includeHidden: true });
  await expect.poll(() => items(below).count()).toBe(3);
  await press(dialog(page), 'Ready');
  await expect.poll(() => items(remarks).count()).toBe(4);

  const permit = group(page, 'Наряд-допуск');
  await press(permit, 'Select');
  const ready = dialog(page).getByRole('button', { name: 'Ready' });
  // Only those for work at height.
  await expect.poll(() => items(dialog(page)).count()).toBe(2);
  for (const [title, isPicked] of [
    ['Glazing', true],
    ['Glazing', false],
    ['Glazing', true],
    ['Scaffold', true],
  ] as const) {
    await items(dialog(page)).getByText(title).click();
    await expect.poll(() => ready.isEnabled()).toBe(isPicked);
  }
  await ready.click();
  await expect.poll(() => items(permit).allInnerTexts()).toEqual([expect.stringContaining('Scaffold')]);
  await expect.poll(() => permit.getByRole('button', { name: 'Select' }).count()).toBe(0);
  await press(permit, 'Delete');
  await permit.getByRole('button', { name: 'Select' }).waitFor();

  const listed = group(page, 'Открытые замечания на объекте');
  await press(group(page, 'Показать открытые замечания'), 'Критичные');
  const titles = async () => (await items(listed).allInnerTexts()).map((text) => text.split('\n')[0]);
  await expect.poll(async () => [...new Set(await titles())]).toEqual(['Оголена арматура плиты']);
});

test('a form keeps all of its links when the first page of them is brought up to date', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 390, touch: true, locale: 'ru' });
  await row(page, WITH_MANY).waitFor();
  await rest(page);
  const colleague = new Colleague(space, 'clarke');
  const gone = [{ id: 'gone', title: 'Hot work, roof' }];
  await colleague.change('/form-instances', idWithMany, { op: 'add', path: '/data/permit', value: gone });
  const mirrored = { op: 'add', path: '/scheme/properties/opened/fields', value: ['title'] } as const;
  await colleague.change('/forms', idOf('form floor-acceptance'), mirrored);
  await space.setFaults({ match: 'GET /platform/views', refuse: 500 });
  await row(page, WITH_MANY).click();
  const remarks = group(page, 'Замечания');
  const again = page.getByRole('button', { name: 'Попробовать снова' });
  await expect.poll(() => again.count()).toBe(3);
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  // It is asked for as soon as the end of the first one comes near the screen.
  const nextPage = await holdBack(page, /offset=12/);
  await remarks.getByRole('button', { name: 'Попробовать снова' }).click();
  await expect.poll(() => items(remarks).count()).toBe(12);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  const permit = group(page, 'Наряд-допуск');
  for (let left = 2; left > 0; left--) {
    await again.first().click();
    await expect.poll(() => again.count()).toBe(left - 1);
  }
  await permit.getByText('Hot work, roof').waitFor();
  await rest(page);
  // The links and the copy of the view have been brought up to date, but nobody has edited anything.
  expect(await saveButton(page).count()).toBe(0);
  expect(await space.requests('PATCH /platform/form-instances')).toEqual([]);
  await press(permit, 'Удалить');
  await permit.getByRole('button', { name: 'Выбрать' }).waitFor();
  await page.getByRole('textbox', { name: 'Что принимается' }).fill('Корпус 1, 2 этаж, повторно');
  await pressSave(page);
  await expect
    .poll(async () => (await readLinks(space, idWithMany)).some(({ data }) => data?.status !== 'opened'))
    .toBe(true);
  await expect.poll(() => readLinks(space, idWithMany)).toHaveLength(20);
  const { data } = await colleague.read(idWithMany);
  expect(data).toMatchObject({ opened: expect.arrayContaining([{ title: expect.any(String) }]) });
  expect(data).not.toHaveProperty('permit');
  nextPage.release();
  await items(remarks).last().scrollIntoViewIfNeeded();
  await expect.poll(() => items(remarks).count()).toBe(20);
});

test('a phone has no views, and keeps the links of a form that it saves', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, locale: 'ru' });
  await awaitSync(page);
  const links = await readLinks(space, idWithMany);
  await goTo(page, AT);
  await row(page, WITH_MANY).click();
  await page.getByRole('textbox', { name: 'Что принимается' }).fill('Корпус 1, 2 этаж, повторно');
  await expect.poll(() => page.getByText('Замечания', { exact: true }).count()).toBe(0);
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  await expect
    .poll(async () => (await new Colleague(space, 'clarke').read(idWithMany)).data)
    .toMatchObject({ place: 'Корпус 1, 2 этаж, повторно', remarks: links });
});
