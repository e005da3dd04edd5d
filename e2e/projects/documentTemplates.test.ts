/*
 * Checks how a document is ordered from a template: the form opens from a page's menu, and its
 * data goes to the server with the filters of that page. The first test follows one order through
 * validation, a double click and the finished Word file, in two languages and widths. The second
 * opens the form, follows a link away and stays, to prove that the form and its filters survive. A
 * filter has to be set first in the view, as the menu item is disabled without one.
 */
import { strFromU8, unzipSync } from 'fflate';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const AT = `#/view/view-id=${idOf('view remarks')}`;
const GENERATE = 'POST /platform/report-templates/generateReport';

const SCREENS = [
  { locale: 'ru', width: 390, open: 'Сформировать документ', generate: 'Сформировать', cancel: 'Отменить' },
  { locale: 'en', width: 1440, open: 'Generate document', generate: 'Generate', cancel: 'Cancel' },
] as const;

test.each(SCREENS)(
  "a document is made of a template's form and the filters of a view: $locale, $width px",
  async ({ open, generate, cancel, ...screen }) => {
    // The button names are taken out of the row, and what remains, the locale and the width, goes
    // to the app as options.
    const { page, space } = await openApp({ as: 'orlova', at: AT, ...screen });
    const dialog = page.getByRole('dialog');
    const button = (name: string) => dialog.getByRole('button', { name, exact: true });
    const urgent = dialog.getByRole('checkbox', { name: 'Срочно' });
    const recipient = dialog.getByRole('textbox', { name: 'Кому' });
    const reason = dialog.getByRole('textbox', { name: 'Причина срочности' });
    const order = page.getByRole('button', { name: open });
    await page.locator('[data-ui-test=viewItem]').first().waitFor();
    await rest(page);
    await page.locator('[data-ui-test=moreButton]').click();
    // A document of everything would be too long.
    await expect.poll(() => order.getAttribute('aria-disabled')).toBe('true');
    await page.keyboard.press('Escape');
    await dialog.waitFor({ state: 'detached' });
    await page.locator('[data-ui-test=filterButton]').click();
    await dialog.getByRole('checkbox', { name: 'Только открытые' }).click();
    await page.locator('[data-ui-test=applyButton]').click();
    await page.locator('[data-ui-test=filterChip]').waitFor();
    await rest(page);
    await page.locator('[data-ui-test=moreButton]').click();
    await order.click();
    await dialog.getByText('Письмо с перечнем').click();
    // This text must be forgotten: after the form is cancelled and the template is chosen again,
    // the field has to be empty.
    await recipient.fill('Забудут');
    await button(cancel).click();
    await page.locator('[data-ui-test=resetButton]').click();
    await dialog.getByText('Письмо с перечнем').click();
    await expect.poll(() => recipient.inputValue()).toBe('');
    await button(cancel).click();
    await dialog.getByText('Письмо с перечнем').click();

    // The form slides in, and takes no click before it stands.
    await rest(page);
    // Sent with the required recipient still empty, so the field has to be marked as invalid.
    await button(generate).click();
    await expect.poll(() => recipient.getAttribute('aria-invalid')).toBe('true');
    await recipient.fill('A & B <c>');
    await expect.poll(() => reason.count()).toBe(0);
    // The reason is asked for just when the box is ticked: the field is absent before, and
    // required after.
    await urgent.check();
    await reason.waitFor();
    expect(await findSerious(page, '[role=dialog]')).toEqual([]);
    await button(generate).click();
    await notice(page, 'Укажите причину срочности.').waitFor();
    // Neither of the two refused attempts may have reached the server.
    await expect.poll(() => space.requests(GENERATE)).toEqual([]);

    await reason.fill('Кровля открыта');
    // The delay keeps the first request unanswered while the second click lands, and the check
    // below allows one request in all.
    await space.setFaults({ match: GENERATE, delay: 500 });
    await button(generate).dblclick();
    await notice(page, /Идет формирование документа|The document is being formed/).waitFor();
    await dialog.waitFor({ state: 'detached' });

    const [sent, ...others] = await space.requests(GENERATE);
    expect(others).toEqual([]);
    expect(sent!.body).toMatchObject({
      formData: { recipient: 'A & B <c>', isUrgent: true, signedBy: 'Марина Орлова' },
      filters: {
        data: { status: ['opened'] },
        currentUser: { name: 'Марина Орлова', accessToken: { userId: expect.anything() } },
      },
    });
    // The filters carry an accessToken object with the user's id, but the real token from the
    // request's header must not be in the body.
    expect(JSON.stringify(sent!.body)).not.toContain(sent!.headers['x-auth-token']);

    const orlova = await connect(space.url, 'orlova');
    const [report] = await orlova.read('/report?sort=createdDate:cba&limit=1');
    const file = await fetch(`${space.url}/storage/${String(report!.url)}`);
    // A Word file is a ZIP archive whose text is in word/document.xml. As this is XML, the typed A
    // & B <c> has to appear there in its escaped form.
    const text = strFromU8(unzipSync(new Uint8Array(await file.arrayBuffer()))['word/document.xml']!);
    for (const part of ['A &amp; B &lt;c&gt;', 'Марина Орлова', 'opened']) expect(text).toContain(part);
    expect(text).not.toContain('accessToken');

    await goTo(page, '#/report-list');
    // After the reload the list has to come from the server, so the document is shown to be stored
    // and not just remembered by the page.
    await page.reload();
    await page.locator('.page-report-list').getByText('Письмо с перечнем').waitFor();
  },
);

test.each([
  {
    from: 'a view to another',
    at: AT,
    link: `#/view/view-id=${idOf('view permits')}`,
    filters: { data: { status: ['opened'] } },
    // Each case sets its filter in its own way, and the request sent at the end has to carry that
    // same filter.
    filter: async (page: Page) => {
      await page.locator('[data-ui-test=filterButton]').click();
      await page.getByRole('checkbox', { name: 'Только открытые' }).click();
      await page.locator('[data-ui-test=applyButton]').click();
    },
  },
  {
    from: 'the inspections to another page',
    at: '#/schedule',
    link: '#/report-list',
    filters: { title: 'пола' },
    filter: async (page: Page) => {
      await page.locator('[data-ui-test=searchButton]').click();
      await page.getByRole('searchbox').fill('пола');
      await page.keyboard.press('Enter');
    },
  },
])('a link that leads from $from asks before the form of a document goes', async ({ at, link, filters, filter }) => {
  const { page, space } = await openApp({ as: 'orlova', at, plain: { isOpenOnboardingSchedule: 'false' } });
  const dialog = page.getByRole('dialog');
  await page.locator('[data-ui-test=moreButton]').waitFor();
  await rest(page);
  await filter(page);
  await page.locator('[data-ui-test=filterChip]').waitFor();
  await rest(page);
  await page.locator('[data-ui-test=moreButton]').click();
  await page.getByRole('button', { name: 'Generate document' }).click();
  await dialog.getByText('Письмо с перечнем').click();
  await dialog.getByRole('textbox', { name: 'Кому' }).fill('A');
  // The link is followed with the form open and filled in, which has to bring up a question
  // instead of the next page.
  await goTo(page, link);
  await page.locator('[data-ui-test=cancelButton]').waitFor();
  // People read the question first. Until the next page has its whole address, the dialog may ask again.
  await rest(page);
  await page.locator('[data-ui-test=cancelButton]').click();
  await rest(page);

  await dialog.getByRole('button', { name: 'Generate', exact: true }).click();
  await dialog.waitFor({ state: 'detached' });
  const [sent] = await space.requests(GENERATE);
  // Having stayed, the user still gets the recipient he typed and the filters of the page where
  // the form was opened, not those of the link's target.
  expect(sent!.body).toMatchObject({ formData: { recipient: 'A' }, filters });
});
