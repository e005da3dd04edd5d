import { randomUUID } from 'node:crypto';
import { type Browser, chromium, type Page } from 'playwright-core';
import { accounts } from '../../local/server/sample/accounts.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { openOften, WITHOUT_COMPILERS } from '../openOften.ts';
import { startApp } from '../startApp.ts';

const INSTANCES = 500;
const EVENTS = 50;
const MOST_READS = 2;
const QUIET_MS = 3000;
const OPENINGS = 50;

const HOOKS = {
  onChange: '({ item }) => ({ ...item, title: item.title.trim() })',
  canChange: '({ changes }) => ({ value: !!changes })',
  canDelete: '({ item, user }) => item.owner === user.id',
  viewUpdate: '({ form }) => form',
};
const answers = Object.fromEntries(
  Array.from({ length: 40 }, (_, index) => [`field-${index}`, `An answer of site ${index}`]),
);

const { browser, url, admin } = await startApp();

async function create(path: string, body: object): Promise<string> {
  return ((await admin.send('POST', `/platform${path}`, body)).body as { id: string }).id;
}

/** Returns the ids of the instances after that of the form. */
async function createForm(hooks: Readonly<Record<string, string>>): Promise<string[]> {
  const form = await create('/forms', { title: 'Site diary', scheme: { properties: {} } });
  for (const [hookType, text] of Object.entries(hooks)) await create('/hooks', { form, hookType, function: text });
  const ids = [form];
  for (let made = 0; made < INSTANCES; made++) {
    ids.push(await create('/form-instances', { formId: form, title: `${form}, day ${made}`, data: answers }));
  }
  return ids;
}

const [scripted, plain] = [await createForm(HOOKS), await createForm({})];
const TYPES = '#/formInstance-types';
const addressOf = ([form]: string[]) => `#/formInstance-instances/form-id=${form}`;

async function openPage(opener: Browser): Promise<Page> {
  const page = await (await opener.newContext()).newPage();
  const { email, password } = accounts[0]!;
  const user = await admin.send('POST', '/nrs/login', { email, password });
  await page.addInitScript((val) => localStorage.setItem('kv-user', JSON.stringify({ val })), user.body);
  await page.goto(`${url}/${TYPES}`);
  await page.locator('[data-ui-test=formType]').first().waitFor();
  return page;
}

const page = await openPage(browser);

async function closeList(): Promise<void> {
  await page.evaluate((hash) => void (location.hash = hash), TYPES);
  await page.locator('[data-ui-test=formType]').first().waitFor();
}

/** The time from the change of the address until the newest instances are drawn; all are read by then. */
async function list(ids: string[]): Promise<number> {
  await closeList();
  return page.evaluate(
    ([hash, form]) =>
      new Promise<number>((resolve) => {
        const startedAt = performance.now();
        new MutationObserver((_, observer) => {
          if (!document.querySelector('[data-ui-test=formInstance]')?.textContent?.includes(form)) return;
          observer.disconnect();
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - startedAt)));
        }).observe(document, { childList: true, subtree: true, characterData: true });
        location.hash = hash;
      }),
    [addressOf(ids), ids[0]!] as const,
  );
}

export const hooks: Bench = {
  name: `a list of ${INSTANCES} filled forms with four hooks`,
  unit: 'ms',
  limit: 1000,
  run: () => list(scripted),
  baseline: { name: 'the same without hooks', run: () => list(plain) },
};

/** Changes instances behind the user's back. Returns how often his list was read again. */
async function countReads(events: number): Promise<number> {
  await list(scripted);
  let reads = 0;
  const onRequest = (request: { url(): string }) => {
    if (new URL(request.url()).pathname.endsWith('/form-instances/search')) reads++;
  };
  page.on('request', onRequest);
  const patch = [{ op: 'replace', path: '/data/field-0', value: randomUUID() }];
  const change = (id: string) => admin.send('PATCH', '/platform/form-instances', { ids: [id], patch });
  await Promise.all(scripted.slice(1, events + 1).map(change));
  await page.waitForTimeout(QUIET_MS);
  page.off('request', onRequest);
  return reads;
}

export const burst: Bench = {
  name: `how often ${EVENTS} events at once reload that list`,
  unit: 'reads',
  limit: MOST_READS + 1,
  run: () => countReads(EVENTS),
  baseline: { name: 'after one event', run: () => countReads(1) },
};

/** The sample's form with every type of field and every hook. */
async function openForms() {
  const own = await openPage(await chromium.launch({ executablePath: findChromium(), args: [WITHOUT_COMPILERS] }));
  await own.evaluate((hash) => void (location.hash = hash), addressOf([idOf('form concrete-pour')]));
  const form = own.getByLabel('Конструкция');
  return openOften(own, OPENINGS, async () => {
    await own.locator('[data-ui-test=formInstance]').last().click();
    await form.waitFor();
    await own.keyboard.press('Escape');
    await form.waitFor({ state: 'detached' });
  });
}

let measured: ReturnType<typeof openForms> | undefined;

export const memoryOfForm: Bench = {
  name: `memory after ${OPENINGS} openings of a filled form`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await (measured ??= openForms())).last,
  baseline: { name: 'after the first ones', run: async () => (await (measured ??= openForms())).first },
};
