import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { assignRole } from '../steps/assignRole.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { rest, tap, tapDimmed } from '../steps/olderPages.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

const MARKUP = '<b>A & B</b>';
const MEMBERS = ['brooks@northquay', 'evans@northquay', 'hughes@northquay', 'patel@northquay'];

const role = (page: Page, name: string): Locator => page.locator('.group-node', { hasText: name });
const row = (group: Locator, name: string): Locator => group.locator('.def-item', { hasText: name });
const popup = (page: Page, name: string): Locator => page.locator(`.page-${name}:visible`);
const namesIn = (group: Locator) =>
  expect.poll(() => group.locator('.is-user:not(.is-collapsed) .def-title-sub-t').allInnerTexts());

async function readMembers(space: Space, key: string, project: { id: string }): Promise<unknown> {
  const admin = await connect(space.url, 'admin');
  const assignments = await admin.read('/assignment');
  const path = entityPath(project as Parameters<typeof entityPath>[0]);
  return assignments.find((each) => each.roleId === idOf(`role ${key}`) && each.path === path)?.userIds;
}

async function rename(space: Space, type: string, id: string, name: string): Promise<void> {
  const admin = await connect(space.url, 'admin');
  await admin.send('PATCH', `/nrs/${type}`, { ids: [id], patch: [{ op: 'replace', path: '/name', value: name }] });
}

test.each([
  { locale: 'ru', width: 390, touch: true },
  { locale: 'en', width: 1440, touch: false },
] as const)('people get a role and lose it, each with a tap: $locale, $width px', async ({ locale, width, touch }) => {
  const at = addressOf('project-ic', projects.floors);
  const { page, space } = await openApp({ as: 'admin', at, locale, width, touch });
  const { page: colleague } = await openApp({ as: 'guest', space });
  await colleague.locator('.project-row').first().waitFor();

  const workers = role(page, 'Мастера и рабочие');
  await namesIn(workers).toEqual(['Anil Patel', 'Daniel Brooks', 'Megan Evans', 'Owen Hughes']);
  await rest(page);
  expect([
    ...(await findSerious(page, '.page-project-ic')),
    ...(await findHardToHit(page, '.page-project-ic')),
  ]).toEqual([]);

  const electrical = row(workers, 'North Quay Electrical');
  await tap(electrical.locator('.do-expand-collapse'));
  await namesIn(workers).toEqual([]);

  await tap(workers.locator('.add-new-ic'));
  await tap(popup(page, 'organization-popup').getByText('СтройГрад', { exact: true }));
  const choice = popup(page, 'organization-users-popup');
  await choice.getByText('guest@stroygrad.example').waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-organization-users-popup')).toEqual([]);
  await space.setFaults({ match: 'POST /nrs/permission', delay: 2000 });
  // As quickly as a finger can, so not by `tap`.
  for (const name of ['Олег Смирнов', 'Ольга Белова', 'Павел Ильин']) {
    await (touch ? choice.getByText(name).tap() : choice.getByText(name).click());
  }
  await expect.poll(() => choice.locator('[aria-checked=true]').count()).toBe(3);

  const added = ['guest@stroygrad', 'belova@stroygrad', 'ilyin@stroygrad'];
  const ids = [...MEMBERS, ...added].map((email) => idOf(`${email}.example`));
  await expect.poll(() => readMembers(space, 'workers', projects.floors)).toEqual(ids);
  await colleague.locator('.project-row', { hasText: 'Floors 1–10' }).waitFor();
  await space.clearFaults();

  await tap(choice.locator('.back-action'));
  await tap(popup(page, 'organization-popup').locator('.btn-close'));
  // The organisation that was folded is still folded, although the list has been reloaded.
  await namesIn(workers).toEqual(['Олег Смирнов', 'Ольга Белова', 'Павел Ильин']);

  await rename(space, 'organization', idOf('organization stroygrad'), MARKUP);
  await rename(space, 'user', idOf('belova@stroygrad.example'), MARKUP);
  const renamed = row(workers, MARKUP);
  await expect.poll(() => renamed.count()).toBe(2);
  await tap(workers.locator('.add-new-ic'));
  await tap(popup(page, 'organization-popup').getByText(MARKUP, { exact: true }));
  await choice.getByText(MARKUP, { exact: true }).waitFor();
  await rest(page);
  await tap(choice.locator('.btn-close'));
  await tap(renamed.first().locator('.do-show-info'));
  await popup(page, 'org-info').getByText(MARKUP, { exact: true }).waitFor();
  await tap(popup(page, 'org-info').locator('.btn-close'));

  await tap(workers.locator('.edit-list'));
  const question = answer(page);
  await tap(row(workers, 'Олег Смирнов').locator('.btn-delete:visible'));
  expect(await question).toMatch(/user|пользователя/);
  await namesIn(workers).toEqual([MARKUP, 'Павел Ильин']);
  void answer(page);
  await tap(renamed.first().locator('.btn-delete:visible'));
  await expect.poll(() => renamed.count()).toBe(0);
  await expect.poll(() => readMembers(space, 'workers', projects.floors)).toEqual(ids.slice(0, 4));
});

test('who holds a role above the project keeps it, and loses the one that he holds here', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-ic', projects.house1), locale: 'en' });
  const [workers, designers] = [role(page, 'Мастера и рабочие'), role(page, 'Авторский надзор')];
  await row(designers, 'Михаил Алексеев').waitFor();
  await row(workers, 'Михаил Алексеев (appointed as above)').waitFor();

  // A role without people has no delete mode, which would hide the button to add somebody.
  const safety = role(page, 'Охрана труда');
  await safety.locator('.n-empty-list').waitFor();
  expect(await safety.locator('.edit-list').isVisible()).toBe(false);
  await assignRole(space, 'Охрана труда', projects.house1, ['guest']);
  await tap(safety.locator('.edit-list'));
  void answer(page);
  await tap(row(safety, 'Олег Смирнов').locator('.btn-delete:visible'));
  await safety.locator('.n-empty-list').waitFor();
  await safety.locator('.add-new-ic').waitFor();

  for (const group of [workers, designers]) await tap(group.locator('.edit-list'));
  await expect.poll(() => row(workers, 'Михаил Алексеев').locator('.btn-delete:visible').count()).toBe(0);
  void answer(page);
  await tap(row(designers, 'Михаил Алексеев').locator('.btn-delete:visible'));
  await row(designers, 'Михаил Алексеев').waitFor({ state: 'detached' });
  await expect.poll(() => row(workers, 'Михаил Алексеев').count()).toBe(1);

  // A refused removal is shown, and the row stays.
  await space.setFaults({ match: 'POST /nrs/permission', status: 500 });
  void answer(page);
  await tap(row(designers, 'Вера Власова').locator('.btn-delete:visible'));
  await page.getByRole('alert').first().waitFor();
  await row(designers, 'Вера Власова').locator('.btn-delete:visible').waitFor();
});

test('while the assignments cannot be read, nobody can lose a role; an inspector only reads', async () => {
  const { page, space } = await openApp({ as: 'clarke', locale: 'en' });
  await page.locator('.project-row').first().waitFor();
  await space.setFaults({ match: 'GET /nrs/assignment', status: 500 });
  await page.goto(`${space.url}/${addressOf('project-ic', projects.house1)}`);
  await page.reload();
  const again = page.locator('.page-project-ic .do-load-again:visible');
  await again.waitFor();
  await expect.poll(() => page.locator('.group-node').count()).toBe(0);
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  await tap(again);

  const designers = role(page, 'Авторский надзор');
  const opened = await page.evaluateHandle(() => {
    const addresses: unknown[] = [];
    window.open = (...address) => (addresses.push(address), null);
    return addresses;
  });
  await tap(row(designers, 'Вера Власова').locator('.do-phone'));
  await expect.poll(() => opened.jsonValue()).toEqual([['tel:+7 000 000-04-12', '_self']]);
  await tapDimmed(designers.locator('.add-new-ic'));
  await notice(page, "You don't have permission to assign to role").waitFor();
  await tapDimmed(designers.locator('.edit-list'));
  await notice(page, "You don't have permission to remove items").waitFor();
  await expect.poll(() => space.requests('POST /nrs/permission')).toEqual([]);
});

test('on a phone without an organisation, people are searched, added and invited', async () => {
  const at = addressOf('project-ic', projects.floors);
  const { page, space } = await openApp({ as: 'admin', phone: true, at });
  const id = idOf('hughes@northquay.example');
  await rename(space, 'user', idOf('tarasov@teplo.example'), 'Heat a&b');
  const workers = role(page, 'Мастера и рабочие');
  await row(workers, 'Megan Evans').waitFor();
  await awaitSync(page);
  await rest(page);
  await tap(workers.locator('.add-new-ic'));

  const search = page.locator('.page-select-users:visible');
  await search.locator('.autocomplete-list .user').first().waitFor();
  await expect.poll(() => search.locator(`.autocomplete-list [data-id="${id}"]`).count()).toBe(0);
  await rest(page);
  expect(await findSerious(page, '.page-select-users')).toEqual([]);

  const field = search.locator('.invite-field');
  await field.pressSequentially('a&b');
  const found = search.locator('.autocomplete-list .user');
  await expect
    .poll(() => found.allInnerTexts())
    .toEqual([expect.stringMatching(/^Heat a&b\s+tarasov@teplo.example, /)]);
  await tap(found);
  await found.locator('.x-icon-check:visible').waitFor();
  await expect.poll(() => readMembers(space, 'workers', projects.floors)).toHaveLength(5);

  const invite = search.locator('.invite-btn');
  await field.fill('X <x@z.ru>, Y <y@z.ru>');
  await expect
    .poll(async () => (await space.requests('GET /rs/user/find')).at(-1)!.query.text)
    .toEqual(['X <x@z.ru>, Y <y@z.ru>']);
  await search.locator('.loading-indicator:visible').waitFor({ state: 'detached' });
  await expect.poll(() => invite.isVisible()).toBe(false);
  // As a mail program copies it.
  await field.fill('New Foreman <new.foreman@teplo.example>;');
  await tap(invite);
  await search.locator('.selected-users').getByText('new.foreman@teplo.example').waitFor();
  await expect.poll(async () => (await space.mails()).map(({ to }) => to)).toEqual(['new.foreman@teplo.example']);
  await expect.poll(() => readMembers(space, 'workers', projects.floors)).toHaveLength(6);

  await tap(search.locator('.back-action'));
  await row(workers, 'Heat a&b').waitFor();
});
