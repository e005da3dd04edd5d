import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { type Connection, connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import type { Space } from './journey.ts';
import { BETWEEN_TAPS_MS, skipTime } from './olderPages.ts';

export type FormName =
  | 'concrete-pour'
  | 'delivery'
  | 'inspection-request'
  | 'permit-to-work'
  | 'safety-walk'
  | 'scaffold-check';

export const instanceId = (form: FormName, number: number): string => idOf(`instance ${form} ${number}`);
export const listOf = (form: FormName): string => `#/formInstance-instances/form-id=${idOf(`form ${form}`)}`;

export const row = (page: Page, title: string | RegExp): Locator =>
  page.locator('[data-ui-test=formInstance]').filter({ hasText: title });

export const saveButton = (page: Page): Locator => page.locator('[data-ui-test=applyChangeButton]');

/** Waits until the button has slid in. On a busy machine it moves away under a press that comes sooner. */
export async function pressSlidIn(button: Locator): Promise<void> {
  const isIn = () =>
    button.evaluate(
      (element) => getComputedStyle(element.closest('.floating-save, .bottom-bar')!).transform === 'none',
    );
  await expect.poll(isIn).toBe(true);
  const page = button.page();
  const hasTouch = await page.evaluate(() => navigator.maxTouchPoints > 0);
  // Where a dialog with such a button has just closed, the next tap would count as the second of a double tap.
  if (hasTouch) await skipTime(page, BETWEEN_TAPS_MS);
  await (hasTouch ? button.tap() : button.click());
}

export const pressSave = (page: Page): Promise<void> => pressSlidIn(saveButton(page));

interface Patch {
  path: string;
  op?: 'add' | 'remove' | 'replace';
  value?: unknown;
}

/** What somebody else does on the platform server meanwhile. */
export class Colleague {
  private readonly connection: Promise<Connection>;

  constructor(
    private readonly space: Space,
    name: string,
  ) {
    this.connection = connect(space.url, name);
  }

  async change(path: '/forms' | '/hooks' | '/form-instances', id: string, ...patch: Patch[]): Promise<void> {
    const operations = patch.map((operation) => ({ op: 'add', ...operation }));
    const { status } = await (
      await this.connection
    ).send('PATCH', `/platform${path}`, { ids: [id], patch: operations });
    if (status !== 200) throw new Error(`the server answered ${status}`);
  }

  setHook(form: FormName, type: string, text: string): Promise<void> {
    return this.change('/hooks', idOf(`hook ${form} ${type}`), { path: '/function', value: text });
  }

  async addHook(form: FormName, hookType: string, text: string): Promise<void> {
    const hook = { id: idOf(`new hook ${form} ${hookType}`), form: idOf(`form ${form}`), hookType, function: text };
    await (await this.connection).send('POST', '/platform/hooks', hook);
  }

  /** Ends the upload of a file for which a form already has the document's id. */
  async uploadDocument(id: string, url: string): Promise<void> {
    const connection = await this.connection;
    const body = new FormData();
    body.set('createDocument', JSON.stringify({ id, ancestry: '/', name: url }));
    body.set('fileUrl', JSON.stringify(url));
    const headers = { 'x-auth-token': connection.token };
    const { status } = await fetch(`${this.space.url}/nrs/attachment`, { method: 'POST', headers, body });
    if (status !== 200) throw new Error(`the server answered ${status}`);
  }

  async read(id: string): Promise<Record<string, unknown> & { data: Record<string, unknown> }> {
    const { body } = await (await this.connection).send('GET', `/platform/form-instances?ids=${id}`);
    return (body as never[])[0]!;
  }
}
