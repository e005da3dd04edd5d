import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { Colleague } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdAnswer, waitUntilQuiet } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';

const addressOf = (view: string) => `#/view/view-id=${idOf(`view ${view}`)}`;
const items = (page: Page) => page.locator('[data-ui-test=viewItem]');

test('the cards of a grid and their pictures follow the width', async () => {
  const { page, space } = await openApp({ as: 'orlova', width: 1440 });
  // The local server draws one picture after another, and a busy machine needs seconds for each.
  await page.route(/storage\/photos\/(?!door|bricks-1)/, (route) => route.abort());
  await goTo(page, addressOf('photos'));
  const isDrawn = (picture: Locator) =>
    expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0);
  const doors = items(page).filter({ hasText: 'Двери эвакуационных выходов' }).first();
  await doors.waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-view')).toEqual([]);

  await isDrawn(doors.locator('img').first());
  // Forms that were saved before their photos had reached the server, the second one without a connection.
  const photo = idOf('document parapet');
  const colleague = new Colleague(space, 'petrov');
  for (const [number, title, value] of [
    [27, 'Трещина у лифтовой шахты', { id: photo, url: '', name: '' }],
    [25, 'Ceramic floor', photo],
  ] as const) {
    await colleague.change('/form-instances', idOf(`diary ${number}`), { path: '/data/photos', value: [value] });
    const card = items(page).filter({ hasText: title }).first();
    await isDrawn(card.locator('img[src*="bricks-11"]'));
  }
  const late = idOf('document that is still uploading');
  await colleague.change('/form-instances', idOf('diary 25'), { path: '/data/photos', value: [late] });
  const readAsked = async () => (await space.requests('GET /nrs/document')).map(({ query }) => JSON.stringify(query));
  await expect.poll(async () => (await readAsked()).join()).toContain(late);
  await colleague.uploadDocument(late, 'photos/bricks-12.png');
  await isDrawn(items(page).locator('img[src*="bricks-12"]'));

  const countColumns = () =>
    items(page).evaluateAll((cards) => {
      const tops = cards.map((card) => card.getBoundingClientRect().top);
      return tops.filter((top) => top === tops[0]).length;
    });
  for (const [width, columns, hidden] of [
    [1600, 4, '+ 3'],
    [1440, 3, '+ 2'],
    [1000, 2, '+ 2'],
    [390, 1, '+ 3'],
  ] as const) {
    await page.setViewportSize({ width, height: 800 });
    await expect.poll(countColumns).toBe(columns);
    await doors.getByText(hidden, { exact: true }).waitFor();
  }

  await expect.poll(async () => (await items(page).last().scrollIntoViewIfNeeded(), items(page).count())).toBe(28);
  await rest(page);
  await doors.click();
  await expect.poll(() => page.getByLabel('Что снято').inputValue()).toBe('Двери эвакуационных выходов');
});

test('a tree reads its levels page by page, forgets the answer for a node that was closed, and opens items', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('building'), width: 1440 });
  const node = (name: string) =>
    page.locator('.MuiTreeItem-content').filter({ has: page.getByText(name, { exact: true }) });
  const arrow = (name: string) => node(name).locator('.MuiTreeItem-iconContainer');
  const names = async (start: string) => {
    const texts = await page.locator('.MuiTreeItem-content').allTextContents();
    return texts.filter((text) => text.startsWith(start));
  };
  await node('Корпус 1').waitFor();
  // The start reads the tree once more, which closes its nodes.
  await waitUntilQuiet(page);

  const late = await holdAnswer(page, /query\/execute.*parentId/);
  await arrow('Корпус 1').click();
  await expect.poll(() => late.count).toBe(1);
  await arrow('Корпус 1').click();
  await arrow('Корпус 2').click();
  await node('3 этаж').waitFor();
  late.release();
  await page.getByRole('treeitem', { name: '3 этаж', exact: true }).focus();
  await page.keyboard.press('ArrowRight');
  await node('Кабинет 301').waitFor();
  await expect.poll(() => names('1 этаж')).toHaveLength(1);
  expect(await findSerious(page, '.page-view')).toEqual([]);

  await expect.poll(async () => (await names('Кабинет')).length).toBeLessThan(40);
  await node('Кабинет 310').hover();
  await expect.poll(async () => (await page.mouse.wheel(0, 300), names('Кабинет 33'))).toHaveLength(10);
  await page.locator('[role=tree]').evaluate((tree) => {
    let place: Element | null = tree;
    while (place && place.scrollHeight <= place.clientHeight + 100) place = place.parentElement;
    place!.scrollTop = place!.scrollHeight;
  });
  await node('Кабинет 340').waitFor();
  const offices = await names('Кабинет');
  expect([offices.length, new Set(offices).size]).toEqual([40, 40]);

  await space.setFaults({ match: 'GET /platform/query/execute', nth: 1, refuse: 500 });
  await arrow('Корпус 1').click();
  await page.getByRole('alert').first().waitFor();
  await arrow('Корпус 1').click();
  await node('14 этаж').waitFor();

  await node('Кабинет 340').click();
  await expect.poll(() => page.getByLabel('Название').inputValue()).toBe('Кабинет 340');
});

/** Whether something red is drawn: each model of the sample has such a part, and nothing else on the page. */
async function hasRed(canvas: Locator): Promise<boolean> {
  const picture = (await canvas.screenshot()).toString('base64');
  return canvas.page().evaluate(async (content) => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${content}`)).blob());
    const { width, height } = bitmap;
    const context = new OffscreenCanvas(width, height).getContext('2d')!;
    context.drawImage(bitmap, 0, 0);
    const { data } = context.getImageData(0, 0, width, height);
    let red = 0;
    for (let at = 0; at < data.length; at += 4) red += Number(data[at]! > 1.5 * data[at + 2]!);
    return red > 200;
  }, picture);
}

test('a document is picked beside the view and shown by the viewer for its kind', async () => {
  const { page } = await openApp({ as: 'orlova', at: addressOf('documents'), width: 1440, locale: 'ru' });
  const sidebar = page.locator('[data-ui-test=filterSidebar]');
  await page.getByText('Документ не выбран').waitFor();
  await sidebar.getByText('Boiler room').waitFor();
  await rest(page);
  const edge = async () => (await sidebar.boundingBox())!.width;
  const from = await edge();
  await page.mouse.move(from, 400);
  await page.mouse.down();
  await page.mouse.move(from + 100, 400, { steps: 3 });
  await page.mouse.up();
  await expect.poll(edge).toBe(from + 100);

  await sidebar.getByText('фото').click();
  const picture = page.locator('.viewer-canvas img');
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBe(800);

  const canvas = page.locator('[data-ui-test=modelViewer] canvas');
  for (const name of ['Каркас корпуса 1', 'Boiler room']) {
    const model = page.waitForResponse((response) => response.url().includes(encodeURI(name)));
    await sidebar.getByText(name).click();
    await model;
    await canvas.waitFor();
    await expect.poll(() => hasRed(canvas)).toBe(true);
    await expect.poll(() => canvas.count()).toBe(1);
  }

  const pdf = page.waitForRequest((request) =>
    decodeURI(request.url()).endsWith('/storage/files/План 3 этажа & спецификация.pdf'),
  );
  await sidebar.getByText('План 3 этажа').click();
  await pdf;
  await sidebar.getByText('Ведомость материалов').click();
  await page.locator('iframe').contentFrame().getByText('Фундаментная плита').waitFor();
  await expect.poll(() => canvas.count()).toBe(0);
});
