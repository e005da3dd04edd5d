/*
 * Lets two people work on the same inspection request and checks that the edits of one reach the
 * other without destroying what is being typed. In the first test the author sits at a desk and
 * the inspector holds a phone, both in one space, and saves pass between their open dialogs until
 * acceptance locks the request. The second test has one page that switches between requests while
 * an answer is held back, and follows links while changes are unsaved. What matters throughout is
 * which version wins: the text on the screen, the stored one or one that arrives late.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { pressSave, saveButton } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { holdAnswer } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const SEEN = { isOpenOnboardingSchedule: 'false' };
const ANCHORS = 'Анкеровка выпусков колонн';

const card = (page: Page, title: string) => page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: title });
const field = (page: Page, name: string) => page.getByLabel(name, { exact: false });
const details = (page: Page) => field(page, 'Подробности');
const answer = (page: Page) => field(page, 'Ответ проверяющего');
const status = (page: Page) => page.locator('[data-ui-test=statusButton]');

/**
 * The menu is left to settle before the click, as an item still moving could be missed. The label
 * of the button then confirms the choice, so a save that follows includes it.
 */
async function chooseStatus(page: Page, name: string): Promise<void> {
  await status(page).click();
  await rest(page);
  await page.getByRole('menuitem', { name }).click();
  await expect.poll(() => status(page).getAttribute('aria-label')).toContain(name);
}

/**
 * The button goes away once there is nothing left to save, which marks the end of the saving.
 */
async function save(page: Page): Promise<void> {
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
}

/**
 * Reads the stored answers past both pages. It throws if no form has the title, so a poll on it
 * cannot pass on missing data.
 */
async function readAnswers(space: Space): Promise<Record<string, unknown>> {
  const { body } = await (await connect(space.url, 'admin')).send('GET', '/platform/form-instances');
  return (body as { title?: string; data: Record<string, unknown> }[]).find(({ title }) => title === ANCHORS)!.data;
}

test('the author and the inspector change one request at a time, and nobody loses anything', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: '#/schedule', width: 1440, plain: SEEN });
  await card(page, ANCHORS).click();
  await details(page).waitFor();
  // The address gets the request's id a little after the click; taken too early, the hash would
  // lead the inspector to the bare list.
  await expect.poll(() => page.url()).toContain('scheduleId=');
  const at = new URL(page.url()).hash;
  const phone = { width: 390, touch: true, locale: 'ru' } as const;
  const { page: inspector } = await openApp({ as: 'clarke', at, space, plain: SEEN, ...phone });
  await answer(inspector).waitFor();
  expect(await findSerious(inspector, '[role=dialog]')).toEqual([]);
  expect(await findHardToHit(inspector, '[role=dialog]')).toEqual([]);

  // He goes on in the middle of his text.
  await details(page).fill('Ряд, захватка 2');
  await details(page).press('Home');
  // Three steps from the beginning put the caret right behind the first word, before the comma.
  for (let moves = 0; moves < 'Ряд'.length; moves++) await page.keyboard.press('ArrowRight');
  await answer(inspector).fill('Приду в девять');
  await chooseStatus(inspector, 'Назначена');
  await save(inspector);
  await expect.poll(() => answer(page).inputValue()).toBe('Приду в девять');
  await expect.poll(() => status(page).textContent()).toBe('Назначена');
  // Typed without touching the field again, so it goes where the caret is. Had the inspector's
  // save moved the caret to the end, the text would read 'Ряд, захватка 2 Б'.
  await page.keyboard.type(' Б');
  await expect.poll(() => details(page).inputValue()).toBe('Ряд Б, захватка 2');

  await page.locator('[data-ui-test=participantsTabButton]').click();
  await page.getByRole('dialog').getByRole('list').getByText('James Clarke').waitFor();
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await save(page);
  await expect.poll(() => details(inspector).inputValue()).toBe('Ряд Б, захватка 2');
  // Both people's fields must be there: the author's save may not write back an older state of the
  // answer.
  await expect.poll(() => readAnswers(space)).toMatchObject({ details: 'Ряд Б, захватка 2', answer: 'Приду в девять' });
  await details(page).fill('');
  await save(page);
  await expect.poll(() => details(inspector).inputValue()).toBe('');
  await expect.poll(() => details(page).inputValue()).toBe('');
  // An emptied field is removed from the stored data, not kept as an empty text.
  await expect.poll(() => readAnswers(space)).not.toHaveProperty('details');

  await answer(inspector).fill('Не приду');
  await inspector.locator('[data-ui-test=comeBackButton]').click();
  await inspector.getByText('Закрыть её без сохранения?').waitFor();
  await inspector.locator('[data-ui-test=cancelButton]').click();
  await expect.poll(() => answer(inspector).inputValue()).toBe('Не приду');
  await answer(inspector).fill('Принято');
  await chooseStatus(inspector, 'Принята');
  await save(inspector);
  // An accepted request refuses changes, but this one was made before.
  await expect.poll(() => inspector.getByRole('alert').count()).toBe(0);
  await expect.poll(() => status(inspector).isDisabled()).toBe(true);
  await expect.poll(() => status(page).textContent()).toBe('Принята');
  await details(page).fill('Ещё ряд В');
  await notice(page, 'Заявка принята, изменить её нельзя.').waitFor();
  // The refused text is taken back, and the field shows the stored value again, which was emptied
  // earlier.
  await expect.poll(() => details(page).inputValue()).toBe('');
});

test('only the request that was opened last appears; an address without a request leaves the list usable', async () => {
  const { page } = await openApp({ as: 'petrov', at: '#/schedule/scheduleId=unknown', width: 1440, plain: SEEN });
  await notice(page, 'The request has been deleted').waitFor();
  // The unknown id has to leave the address too, or a reload would bring the same notice again.
  await expect.poll(() => page.url()).not.toContain('scheduleId');
  const late = await holdAnswer(page, /inspection-schedule-requests\?ids/);
  await card(page, ANCHORS).click();
  // The answer for the first request is now on its way but held, so the next click overtakes it.
  await expect.poll(() => late.count).toBe(1);
  const link = await hashOf(page);
  await card(page, 'Гидроизоляция приямка').click();
  await expect.poll(() => field(page, 'Что проверить').inputValue()).toBe('Гидроизоляция приямка');
  // The late answer arrives while the second request is open. The edit and the save that follow
  // give it time to do damage before the title is checked again.
  late.release();
  await details(page).fill('Три слоя');
  await save(page);
  await expect.poll(() => field(page, 'Что проверить').inputValue()).toBe('Гидроизоляция приямка');
  const former = await hashOf(page);
  await goTo(page, link);
  await expect.poll(() => field(page, 'Что проверить').inputValue()).toBe(ANCHORS);

  // With unsaved changes, the request that a link names waits for its turn.
  await details(page).fill('Ряд Г');
  await goTo(page, former);
  // Escape brings up the question about the unsaved text, and dropping the text lets the waiting
  // request open.
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=resetButton]').click();
  await expect.poll(() => field(page, 'Что проверить').inputValue()).toBe('Гидроизоляция приямка');
  await page.keyboard.press('Escape');
  await details(page).waitFor({ state: 'detached' });
  // The card still has its old details, which shows that the dropped text was not stored, while
  // the other card has its saved one.
  await card(page, ANCHORS).getByText('Захватка 2, ряд Б.').waitFor();
  await card(page, 'Гидроизоляция приямка').getByText('Три слоя').waitFor();
});
