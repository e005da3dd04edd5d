import type { Page } from 'playwright-core';
import { organizations } from '../../local/server/sample/people.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const ROLES = 20;
const PEOPLE = 50;
const MOST_REQUESTS = 6;

const { browser, url, admin } = await startApp();

async function create(type: string, fields: object): Promise<string> {
  return ((await admin.send('POST', `/nrs/${type}`, fields)).body as { id: string }).id;
}

const appoint = (roleId: string, userIds: readonly string[]) =>
  admin.send('POST', '/nrs/permission', { projectId: projects.parking.id, roleId, userIds });

const userIds = await Promise.all(
  Array.from({ length: PEOPLE }, (_, index) => {
    const { id: organizationId, name: organization } = organizations[index % organizations.length]!;
    const fields = { position: 'Монтажник', phone: `+7 000 000-${index}`, organizationId, organization };
    return create('user', { name: `Рабочий ${index}`, email: `worker${index}@site.example`, ...fields });
  }),
);
const roleIds = await Promise.all(
  Array.from({ length: ROLES }, (_, index) => create('role', { name: `Бригада ${index}`, policy: ['project:read'] })),
);
for (const id of roleIds) await appoint(id, userIds);

async function openSettings(): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/#/project-settings/pj=${projects.parking.id}`);
  await logIn(page);
  await page.locator('.page-project-settings').waitFor();
  return page;
}

const page = await openSettings();

/** The time from the change of the address until that many people stand in the list. */
async function open({ id }: { id: string }, people: number): Promise<number> {
  await page.evaluate((projectId) => void (location.hash = `#/project-settings/pj=${projectId}`), id);
  await page.waitForFunction(() => !document.querySelector('.kv-slide, .page-project-ic.kv-shown'));
  await page.waitForLoadState('networkidle');
  const requests: string[] = [];
  page.on('request', (request) => {
    if (request.resourceType() !== 'image') requests.push(request.url());
  });
  const elapsedMs = await page.evaluate(
    async ([projectId, wanted]) => {
      const startedAt = performance.now();
      location.hash = `#/project-ic/pj=${projectId}`;
      while (document.querySelectorAll('.item-ic .is-user').length < wanted) await new Promise(requestAnimationFrame);
      return performance.now() - startedAt;
    },
    [id, people] as const,
  );
  await page.waitForLoadState('networkidle');
  page.removeAllListeners('request');
  if (requests.length > MOST_REQUESTS) throw new Error(`too many requests:\n${requests.join('\n')}`);
  return elapsedMs;
}

export const members: Bench = {
  name: `${ROLES} roles with ${ROLES * PEOPLE} people, with the slide of the page`,
  unit: 'ms',
  limit: 500,
  run: () => open(projects.parking, ROLES * PEOPLE),
  baseline: { name: 'a project with four people', run: () => open(projects.floors, 4) },
};

/** Appoints one more, or takes him away again, while the list is scrolled down. */
async function change(isMember: boolean): Promise<number> {
  await open(projects.parking, ROLES * PEOPLE);
  const seen = page.locator('.group-node', { hasText: 'Бригада 15' }).getByText('Рабочий 25');
  await seen.scrollIntoViewIfNeeded();
  const before = (await seen.boundingBox())!.y;
  const count = await page.locator('.item-ic .is-user').count();
  const startedAt = performance.now();
  await appoint(roleIds[0]!, isMember ? [...userIds, admin.userId] : userIds);
  await page.waitForFunction((former) => document.querySelectorAll('.item-ic .is-user').length !== former, count);
  const elapsedMs = performance.now() - startedAt;
  const movedBy = (await seen.boundingBox())!.y - before;
  if (Math.abs(movedBy) > 1) throw new Error(`the list has moved by ${movedBy} px`);
  return elapsedMs;
}

export const oneMore: Bench = {
  name: 'one more appears among them, and nothing moves',
  unit: 'ms',
  run: () => change(true),
  baseline: { name: 'he leaves again', run: () => change(false) },
};
