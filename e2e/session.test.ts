import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

const projectsOf = (page: Page) => page.getByRole('region', { name: 'Projects' }).getByRole('listitem');
const reload = (page: Page) => page.getByRole('button', { name: 'Reload' }).click();

test('a token that has run out is renewed once, and the work goes on', async () => {
  const { page, space } = await openApp({ as: 'admin', at: '#/gallery' });
  await projectsOf(page).first().waitFor();

  await space.expireTokens();
  await Promise.all([reload(page), reload(page), reload(page)]);
  const renewals = () => space.requests('POST /nrs/login/refresh');
  await expect.poll(renewals).toHaveLength(1);
  const lastStatus = async () => {
    await reload(page);
    return (await space.requests('GET /nrs/project')).at(-1)?.status;
  };
  await expect.poll(lastStatus).toBe(200);

  await page.reload();
  await projectsOf(page).first().waitFor();
  expect(await renewals()).toHaveLength(1);
});

test('the windows of a browser share a renewed token and the logout', async () => {
  const { page, space } = await openApp({ as: 'admin', at: '#/gallery' });
  await projectsOf(page).first().waitFor();
  const other = await page.context().newPage();
  await other.goto(page.url());
  await projectsOf(other).first().waitFor();
  const storedUser = () => page.evaluate(() => localStorage.getItem('kv-user'));
  const former = await storedUser();

  await space.expireTokens();
  await reload(other);
  await expect.poll(storedUser).not.toBe(former);
  await page.bringToFront();
  await reload(page);
  await expect.poll(async () => (await space.requests('GET /nrs/project')).at(-1)?.status).toBe(200);
  expect(await space.requests('POST /nrs/login/refresh')).toHaveLength(1);

  await page.getByRole('button', { name: 'Log out' }).click();
  await other.getByRole('button', { name: 'Log me in' }).waitFor();
});

test('a session that the server has ended is ended here', async () => {
  const { page, space } = await openApp({ as: 'admin', at: '#/gallery' });
  await projectsOf(page).first().waitFor();
  const body = { status: 401, message: JSON.stringify({ code: 202 }) };
  await space.setFaults({ match: 'GET /nrs/project', status: 401, body });
  await reload(page);
  await page.getByRole('button', { name: 'Log me in' }).waitFor();
  await page.getByRole('alert').filter({ hasText: 'session' }).waitFor();
  expect(await page.evaluate(() => localStorage.getItem('kv-user'))).toBeNull();
});

test('when the server is gone the app notices, and when it is back it goes on by itself', async () => {
  const { page, space } = await openApp({ as: 'admin', at: '#/gallery' });
  await page.getByText('Online').waitFor();
  await space.setFaults({ match: '*', drop: true });
  await reload(page);
  await page.getByText('Offline').waitFor();

  await space.clearFaults();
  await page.getByText('Online').waitFor();
  await expect.poll(() => space.requests('GET /nrs/project')).toHaveLength(1);
});
