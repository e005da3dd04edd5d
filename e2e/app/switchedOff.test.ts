import { expect, test } from 'vitest';
import { localDeployment } from '../../src/kernel/config/localDeployment.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { press, rest, tap } from '../steps/olderPages.ts';
import { pageAddresses } from '../steps/pageAddresses.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { addressOf } from '../steps/projectPages.ts';

const { features } = localDeployment({ origin: '', hostname: '', pathname: '' }).config;
const ALL_OFF = Object.fromEntries(Object.keys(features).map((name) => [name, false]));

const ALWAYS = ['Projects', 'Favorites', 'Document Management', 'Help', 'Settings'];
const OF_PLATFORM = ['Schedule', 'Checkboard', 'Checklists', 'Forms'];

test.each([
  {
    without: 'a platform server',
    config: { server: { additionalServiceUrl: '', additionalWsStream: '' } },
    menu: [...ALWAYS, 'MS Project'],
  },
  { without: 'its optional features', config: { features: ALL_OFF }, menu: ALWAYS },
  {
    without: 'file storage',
    phone: true,
    config: { fileApi: { enable: false } },
    menu: [...ALWAYS, 'MS Project', ...OF_PLATFORM],
  },
])('without $without the app leads only to what works', async ({ config, phone, menu }) => {
  const { page, errors } = await openApp({ as: 'orlova', at: '#/view-list', phone, stored: { scc: { def: config } } });
  await page.locator('.page-dashboard-projects .project-row').first().waitFor();
  await rest(page);
  await tap(page.locator('[data-ui-test=headerMenu]'));
  const entries = page.getByRole('dialog', { name: 'Menu' }).getByRole('listitem');
  await expect.poll(async () => (await entries.allTextContents()).toSorted()).toEqual(menu.toSorted());
  await press(page, 'Escape');

  await goTo(page, addressOf('project-psd', projects.sectionA));
  await page.getByText('АР — архитектурные решения').waitFor();
  await expect.poll(() => page.locator('.all-psd').isVisible()).toBe(false);
  await goTo(page, pageAddresses.editor);
  await awaitSheet(page);
  await goTo(page, pageAddresses['edit-task']);
  await page.getByRole('dialog').locator('textarea').first().waitFor();
  await waitUntilQuiet(page);
  expect(errors).toEqual([]);
});
